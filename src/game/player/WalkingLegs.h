#pragma once

#include <string>

#include "engine/core/Content.h"
#include "game/framework/Types.h"

namespace engine {
template <class T>
class Type;
}

namespace KTV {

class ManualParticleEmitter;

// How a figure with two legs stands and walks. Every animation comes in two variants: N goes on with the near leg
// ahead, B with the back one, so that no stride is broken off.
class WalkingLegs {
 public:
  void Initialize(AudioController& audioController);  // once, when the figure is created
  bool IsNearLegAhead(const engine::Skeleton& figure) const;
  const std::string& Variant(const engine::Skeleton& figure, const std::string& near, const std::string& back) const;
  bool IsIdle(const std::string& animation) const {
    return animation == idleAnimationN_ || animation == idleAnimationB_;
  }
  const std::string& IdleAnimationN() const { return idleAnimationN_; }

  void Stand(engine::Skeleton& figure, int track);  // comes to a stand, with a little dust
  void WalkForward(engine::Skeleton& figure, int track);
  void WalkBackward(engine::Skeleton& figure, int track);
  void OnAnimationEvent(const std::string& event);  // a foot lands
  void EmitFootstepParticles(const engine::Object& position, bool useHalfEmission);

 private:
  friend void describe(engine::Type<WalkingLegs>& type);
  void walk(engine::Skeleton& figure, int track, const std::string& near, const std::string& back,
            const std::string& otherNear, const std::string& otherBack);

  std::string idleAnimationN_, idleAnimationB_;
  std::string walkAnimationN_, walkAnimationB_;
  std::string backWalkAnimationN_, backWalkAnimationB_;
  engine::Object *ikLegNear_ = nullptr, *ikLegBack_ = nullptr;  // where the legs are
  std::string onFootstepNearEventKey_, onFootstepBackEventKey_;
  int minFootstepsEmissionCount_ = 7, maxFootstepsEmissionCount_ = 8;
  ManualParticleEmitter* footstepManualParticleEmitter_ = nullptr;
  engine::Object *footstepNearPosition_ = nullptr, *footstepBackPosition_ = nullptr;
  AudioController* audioController_ = nullptr;
  std::string footstepSound_;
  bool isFacingRightDuringCurrentWalkAnimation_ = true;
};
void describe(engine::Type<WalkingLegs>& type);

}  // namespace KTV
