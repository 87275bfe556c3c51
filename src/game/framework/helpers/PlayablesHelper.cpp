/*
 * Puts animations on a skeleton's numbered tracks, fades tracks out, and answers small questions
 * about bones and timing. Setting replaces what a track plays, while adding queues behind it; the
 * combined helpers are built from these two steps. Fading out means playing an empty animation,
 * with a mix time chosen in one place. The returned entries belong to the skeleton's tracks, so
 * callers adjust them in place.
 */
#include "game/framework/helpers/PlayablesHelper.h"

#include "game/enemies/EnemyController.h"

namespace KTV {

namespace {

float mixOf(const engine::Skeleton& skeleton, bool useDefaultMix, float mixDuration) {
  return useDefaultMix ? skeleton.rig().mix() : mixDuration;
}

}  // namespace

engine::TrackEntry& PlayablesHelper::KTV_SetAnimation(Skeleton& skeletonAnimation, int track,
                                                      std::string_view animationName, bool loop,
                                                      bool overrideMixDuration, float mixDuration) {
  TrackEntry& entry = skeletonAnimation.tracks().set(track, animationName, loop);
  // Without the override, `mixDuration` is ignored and the entry keeps the mix that the track gave
  // it.
  if (overrideMixDuration) entry.setMix(mixDuration);
  return entry;
}

engine::TrackEntry& PlayablesHelper::KTV_SetAnimationIfNotPlaying(Skeleton& skeletonAnimation, int track,
                                                                  std::string_view animationName, bool loop) {
  TrackEntry* current = skeletonAnimation.tracks().current(track);
  // The entry goes on from where it is, and `loop` is ignored, even if it was started with another
  // value. This makes the call fit for repeating every frame.
  if (current && current->name() == animationName) return *current;
  return KTV_SetAnimation(skeletonAnimation, track, animationName, loop);
}

engine::TrackEntry& PlayablesHelper::KTV_SetAnimationThenEmpty(Skeleton& skeletonAnimation, int track,
                                                               std::string_view animationName, bool useDefaultMix,
                                                               float mixDuration) {
  TrackEntry& entry = KTV_SetAnimation(skeletonAnimation, track, animationName, false);
  // The animation is set without looping so that the queued empty one gets its turn. The caller
  // receives the animation's entry, not the empty one.
  skeletonAnimation.tracks().queueEmpty(track, mixOf(skeletonAnimation, useDefaultMix, mixDuration));
  return entry;
}

engine::TrackEntry& PlayablesHelper::KTV_SetEmptyThenAnimation(Skeleton& skeletonAnimation, int track,
                                                               std::string_view animationName, bool loop,
                                                               bool useDefaultMix, float mixDuration) {
  // The order matters: emptying replaces whatever the track had, and the animation then queues
  // behind the empty one, blending in from nothing.
  KTV_CancelTrackAnimations(skeletonAnimation, track, useDefaultMix, mixDuration);
  return KTV_AddAnimation(skeletonAnimation, track, animationName, loop);
}

engine::TrackEntry& PlayablesHelper::KTV_AddAnimation(Skeleton& skeletonAnimation, int track,
                                                      std::string_view animationName, bool loop, float delay) {
  return skeletonAnimation.tracks().queue(track, animationName, loop, delay);
}

void PlayablesHelper::KTV_CancelTrackAnimations(Skeleton& skeletonAnimation, int track, bool useDefaultMix,
                                                float mixDuration) {
  skeletonAnimation.tracks().setEmpty(track, mixOf(skeletonAnimation, useDefaultMix, mixDuration));
}

void PlayablesHelper::KTV_CancelTrack(Skeleton& skeletonAnimation, int trackId, bool useDefaultMix, float mixDuration) {
  // Track numbers start at 0, so with 3 tracks the last is 2, and a `trackId` of 3 has nothing to
  // cancel.
  if (trackId >= skeletonAnimation.tracks().count()) return;
  KTV_CancelTrackAnimations(skeletonAnimation, trackId, useDefaultMix, mixDuration);
}

void PlayablesHelper::KTV_CancelAllTracksButOne(Skeleton& skeletonAnimation, int excludeTrack, bool useDefaultMix,
                                                float mixDuration) {
  for (int track = 0; track < skeletonAnimation.tracks().count(); ++track) {
    if (track == excludeTrack) continue;
    KTV_CancelTrackAnimations(skeletonAnimation, track, useDefaultMix, mixDuration);
  }
}

void PlayablesHelper::KTV_CancelAllTracks(Skeleton& skeletonAnimation, bool useDefaultMix, float mixDuration) {
  // The loop counts from 0, so -1 matches no track and none is spared.
  KTV_CancelAllTracksButOne(skeletonAnimation, -1, useDefaultMix, mixDuration);
}

void PlayablesHelper::KTV_SetSkin(Skeleton& skeletonAnimation, const std::string& skin) {
  skeletonAnimation.setSkin(skin);
  // Resetting comes after the change of skin, so that the slots are set up with the new skin and
  // not the old one.
  skeletonAnimation.resetSlots();
}

engine::Vec3 SkeletonExtensions::KTV_GetBonePosition(const engine::Bone& bone) { return bone.worldPosition(); }

engine::Quat SkeletonExtensions::KTV_GetBoneRotation(const engine::Bone& bone) {
  return engine::Quat::aroundZ(bone.worldAngle());
}

// Turns the x axis by the bone's rotation: a bone at a quarter turn gives (0, 1).
engine::Vec3 SkeletonExtensions::KTV_GetBoneDirection(const engine::Bone& bone) {
  return KTV_GetBoneRotation(bone) * engine::Vec3{1, 0};
}

void SkeletonExtensions::KTV_SetAlpha(engine::Skeleton& sg, float alpha) { sg.setColor(sg.color().withAlpha(alpha)); }

float SkeletonExtensions::KTV_GetAnimationEventTime(const engine::TrackEntry& entry, std::string_view eventName) {
  return entry.animation().eventTime(eventName);
}

// Converts animation time to real time: 1 second at a time scale of 2 passes in 0.5. The scale
// must not be 0, and the enemy must have its skeleton.
float SkeletonExtensions::KTV_TimeScaleAdjusted(const EnemyController& enemy, float time) {
  return time / enemy.SkeletonAnimation()->tracks().timeScale();
}

}  // namespace KTV
