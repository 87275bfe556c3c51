#pragma once

#include <set>
#include <utility>
#include <vector>

#include "engine/core/Only.h"
#include "engine/core/Owner.h"
#include "engine/skeleton/RootMotion.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "game/enemies/looks/EnemyAnimationData.h"
#include "game/framework/Types.h"
#include "game/framework/effects/Dissolver.h"
#include "game/framework/helpers/Utils.h"

namespace engine {
class BoneFollower;
}

namespace KTV {

// Followers of bones that change sides when the enemy turns, in pairs.
struct BoneFollowerSwapper {
  std::vector<engine::BoneFollower*> leftBoneFollowers, rightBoneFollowers;
  std::vector<std::string> leftBoneNames, rightBoneNames;  // as they were at first
};
void describe(engine::Type<BoneFollowerSwapper>& type);

// Moves the figure of an enemy: plays its animations, turns it, pushes it back, slows it down and dissolves it.
class EnemyVisualComponent : public engine::Component {
 public:
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using TrackEntry = engine::TrackEntry;
  static constexpr float KNOCKBACK_BASE_DURATION = 0.2f;
  static constexpr float KNOCKBACK_DURATION_BY_DISTANCE_MULTIPLIER = 0.05f;  // seconds for each unit
  static constexpr float KNOCKBACK_DURATION_VARIATION = 0.3f;
  static constexpr float KNOCKBACK_DISTANCE_VARIATION = 0.3f;
  static constexpr float KNOCKBACK_TIME_SPEED = 0.75f;  // of the time scale, in a second

  void Initialize(EnemyVisualConfiguration* visualConfiguration);  // may be none

  // Animations. What plays on a motion track moves the enemy.
  TrackEntry* PlayAnimation(const EnemyAnimationData& animationData);  // the last one; none without any
  TrackEntry* PlayAnimation(EnemyAnimatonBlendMode blendMode, int trackId, const std::string& animationName,
                            bool isMotionAnimation, Vec2 rootMotionCoef, bool skipIfAlreadyPlaying);
  bool PlayHitAnimation(const EnemyBodyPart& enemyBodyPart);  // whether there is one
  void CancelTrack(int trackId, bool useDefaultMix, float mixDuration);
  void CancelAllTracksButOne(int excludeTrack, bool useDefaultMix, float mixDuration);
  void CancelAllTracks();
  void ClearTrack(int trackId);
  void ClearTracks();
  void SetTrackTimeScale(int trackId, float timeScale);
  void SetTrackTimeScale(TrackEntry* trackEntry, float timeScale);

  // What hits do to it as long as they last: the smallest value wins. Whoever registers must deregister.
  void RegisterPerTrackTimeScale(const base::Referable& go, float timeScale);
  void DeregisterPerTrackTimeScale(const base::Referable& go);
  float GetPerTrackTimeScale() const;
  void RegisterMotionBoneOffset(const base::Referable& go, float offset);
  void DeregisterMotionBoneOffset(const base::Referable& go);
  float GetMotionBoneOffset() const;
  void ApplyMotionBoneOffset(float offset);
  void RegisterMotionBoneRotation(const base::Referable& go, float rotation);
  void DeregisterMotionBoneRotation(const base::Referable& go);
  float GetMotionBoneRotation() const;
  void ApplyMotionBoneRotation(float rotation);

  // Turning.
  bool FlipX() const { return skeletonAnimation_->isFlipped(); }
  void SetFlipX(bool flip);
  void LookAt(Vec3 point);
  Vec3 GetForwardVector() const;
  Vec2 WorldCenter() const;
  float Dissolve(DissolveSpeed speedType);  // how long it takes

  // Blows.
  void ApplyKnockbackOverTime(const base::Referable& knockbackSource, float knockbackDistance, float knockbackTimeScale,
                              Vec2 hitDirection);
  void ApplyKnockbackInstant(float knockback, float knockbackTimeScale);
  void ThrowUp(float knockback, bool toRight);  // whom a blast has killed; he comes down as his death ends
  Vec3 GetKnockbackDistanceVector(Vec2 hitDirection, float knockbackDistance) const;
  bool ApplyKnockbackOnY() const { return applyKnockbackOnY_; }
  void SetApplyKnockbackOnY(bool apply) { applyKnockbackOnY_ = apply; }

  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }
  engine::RootMotion* SkeletonRootMotion() const { return skeletonRootMotion_; }  // may be none
  CharacterFaceDirection IntrinsicFaceDirection() const { return intrinsicFaceDirection_; }

  void onCreate() override;
  void onDisable() override;
  void onLateFrame() override;

 private:
  friend void describe(engine::Type<EnemyVisualComponent>& type);
  // What others ask for, by whom.
  class Requests {
   public:
    void set(const base::Referable& who, float value);
    void remove(const base::Referable& who);
    void clear() { values_.clear(); }
    float smallest(float otherwise) const;

   private:
    std::vector<std::pair<base::Ref<const base::Referable>, float>> values_;
  };

  void updateTimeScale();
  void forgetMotionTrack(int trackId);
  void forgetMotionTracks();
  void followMotionRequests();
  void moveMotionBone(float& target, engine::Tween& tweener, float to, bool isRotation);
  void applyKnockbackTimeScale(float timeScale);
  void slowDown(float target);
  void resumeTimeScale();
  void moveByKnockback(float progress);

  EnemyController* enemyController_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::RootMotion* skeletonRootMotion_ = nullptr;
  KTV::Dissolver* dissolver_ = nullptr;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
  CharacterFaceDirection intrinsicFaceDirection_ = CharacterFaceDirection::Right;
  std::string motionBoneKey_;
  BoneFollowerSwapper boneFollowerSwapper_;
  engine::Object* flipPivot_ = nullptr;
  bool isDissolveReversed_ = false;

  float defaultTimeScale_ = 1;
  Requests timeScales_, boneOffsets_, boneRotations_;
  float currentPerTrackTimeScale_ = 1;
  std::set<int> motionTrackIds_;  // that play something which moves the enemy
  engine::Bone motionBone_;
  float motionBoneOffset_ = 0, motionBoneRotation_ = 0;
  engine::Tween offsetTweener_, rotationTweener_;

  float knockbackCoefX_ = 0, knockbackCoefY_ = 0;  // how far a knockback of 1 goes
  bool applyKnockbackOnY_ = true;
  engine::Tween throwTweener_;
  engine::Tween knockbackTweener_, knockbackSlowTimeTweener_, knockbackResumeTimeTweener_;
  float currentKnockbackNormalizedTime_ = 0;
  Vec3 currentKnockbackDistance_, currentKnockbackDistanceLeft_;
  engine::Owner knockbackSource_;
  bool hasInstantKnockbackThisFrame_ = false;
};

}  // namespace KTV
