/*
 * Declares the shared vocabulary for playing, queueing and clearing animations by track number,
 * plus queries on bones and entries. It's all static and keeps no state: what plays is held by the
 * skeleton passed in. Calls that start or queue an animation return its entry for further tuning,
 * while the cancelling ones return nothing.
 */
#pragma once

#include <string_view>

#include "engine/skeleton/Skeleton.h"
#include "game/framework/Types.h"

namespace KTV {

// How the game plays animations. `useDefaultMix`: the rig's own mix instead of `mixDuration`.
class PlayablesHelper {
 public:
  using Skeleton = engine::Skeleton;
  using TrackEntry = engine::TrackEntry;

  // `mixDuration` needs `overrideMixDuration` to have any effect; passing a time alone changes
  // nothing.
  static TrackEntry& KTV_SetAnimation(Skeleton& skeletonAnimation, int track, std::string_view animationName, bool loop,
                                      bool overrideMixDuration = false, float mixDuration = 0);
  static TrackEntry& KTV_SetAnimationIfNotPlaying(Skeleton& skeletonAnimation, int track,
                                                  std::string_view animationName, bool loop);
  // To choose the fade-out time, pass false for `useDefaultMix` as well; otherwise `mixDuration`
  // is ignored.
  static TrackEntry& KTV_SetAnimationThenEmpty(Skeleton& skeletonAnimation, int track, std::string_view animationName,
                                               bool useDefaultMix = true, float mixDuration = 0);
  // The entry returned is that of the queued animation, which starts after the empty one.
  static TrackEntry& KTV_SetEmptyThenAnimation(Skeleton& skeletonAnimation, int track, std::string_view animationName,
                                               bool loop, bool useDefaultMix = true, float mixDuration = 0);
  static TrackEntry& KTV_AddAnimation(Skeleton& skeletonAnimation, int track, std::string_view animationName, bool loop,
                                      float delay = 0);
  static void KTV_CancelTrackAnimations(Skeleton& skeletonAnimation, int track, bool useDefaultMix = true,
                                        float mixDuration = 0);
  // Unlike KTV_CancelTrackAnimations, this does nothing for a track number beyond those the
  // skeleton has.
  static void KTV_CancelTrack(Skeleton& skeletonAnimation, int trackId, bool useDefaultMix = true,
                              float mixDuration = 0);
  static void KTV_CancelAllTracksButOne(Skeleton& skeletonAnimation, int excludeTrack, bool useDefaultMix = true,
                                        float mixDuration = 0);
  static void KTV_CancelAllTracks(Skeleton& skeletonAnimation, bool useDefaultMix = true, float mixDuration = 0);
  static void KTV_SetSkin(Skeleton& skeletonAnimation, const std::string& skin);
};

// What the game asks of bones and animations.
class SkeletonExtensions {
 public:
  static engine::Vec3 KTV_GetBonePosition(const engine::Bone& bone);  // in the scene
  static engine::Quat KTV_GetBoneRotation(const engine::Bone& bone);
  static engine::Vec3 KTV_GetBoneDirection(const engine::Bone& bone);
  static void KTV_SetAlpha(engine::Skeleton& sg, float alpha);
  static float KTV_GetAnimationEventTime(const engine::TrackEntry& entry, std::string_view eventName);  // -1: none
  // Divides by the time scale of the enemy's tracks: the faster they run, the shorter the result.
  static float KTV_TimeScaleAdjusted(const EnemyController& enemy, float time);
};

}  // namespace KTV
