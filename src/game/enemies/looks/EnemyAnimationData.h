#pragma once

#include <string>
#include <vector>

#include "engine/core/Content.h"
#include "engine/core/Math.h"

namespace KTV {

// How one animation is put on its track.
enum class EnemyAnimatonBlendMode {
  SetThenEmpty = 0,
  SetThenHold = 1,
  SetLoop = 2,
  Add = 3,
  AddLoop = 4,
  SetEmptyThenAnimationThenHold = 5,
  SetEmptyThenAnimationLoop = 6,
};
void describe(engine::Enum<EnemyAnimatonBlendMode>& names);

// In content ['walk', 'SetLoop'].
struct EnemyAnimationDataSequence {
  const std::string& Name() const { return animationName; }
  EnemyAnimatonBlendMode BlendMode() const { return blendMode; }

  std::string animationName;
  EnemyAnimatonBlendMode blendMode = EnemyAnimatonBlendMode::SetThenEmpty;
};

// Animations that an enemy plays one after the other on one track. In short, content writes a single one on track 0 as
// ['walk', 'SetLoop'].
struct EnemyAnimationData {
  int Track() const { return trackId; }
  bool IsMotionAnimation() const { return isMotionAnimation; }
  engine::Vec2 RootMotionCoefVector() const { return rootMotionCoefVector; }
  int SequenceUnblockAnimationIdx() const { return sequenceUnblockAnimationIdx; }
  bool SkipIfAlreadyPlaying() const { return skipIfAlreadyPlaying; }
  const std::vector<EnemyAnimationDataSequence>& AnimationSequence() const { return animationSequence; }

  int trackId = 0;
  bool isMotionAnimation = false;           // they move the enemy
  engine::Vec2 rootMotionCoefVector{1, 1};  // by how much of their travel; -1 leaves it as it was
  int sequenceUnblockAnimationIdx = 0;      // whose end lets the command go on that plays them
  bool skipIfAlreadyPlaying = false;
  std::vector<EnemyAnimationDataSequence> animationSequence;
};
void describe(engine::Type<EnemyAnimationData>& type);

}  // namespace KTV

template <>
struct engine::ContentValue<KTV::EnemyAnimationData> : engine::detail::PlainValue<KTV::EnemyAnimationData> {
  static void read(KTV::EnemyAnimationData& out, const Content& in, Linker& linker);
};
template <>
struct engine::ContentValue<KTV::EnemyAnimationDataSequence>
    : engine::detail::PlainValue<KTV::EnemyAnimationDataSequence> {
  static void read(KTV::EnemyAnimationDataSequence& out, const Content& in, Linker& linker);
};
