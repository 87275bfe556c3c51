/*
 * Reads enemy animations from content in two forms: a full record with named fields, or a bare
 * list that stands for a single animation. The short form goes through the sequence reader, so
 * both forms end in the same structure.
 */
#include "game/enemies/looks/EnemyAnimationData.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Enum<EnemyAnimatonBlendMode>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<EnemyAnimationData>& type) {
  using T = EnemyAnimationData;
  type.field("trackId", &T::trackId);
  type.field("isMotionAnimation", &T::isMotionAnimation);
  type.field("rootMotionCoefVector", &T::rootMotionCoefVector);
  type.field("sequenceUnblockAnimationIdx", &T::sequenceUnblockAnimationIdx);
  type.field("skipIfAlreadyPlaying", &T::skipIfAlreadyPlaying);
  type.field("animationSequence", &T::animationSequence);
}

}  // namespace KTV

void engine::ContentValue<KTV::EnemyAnimationData>::read(KTV::EnemyAnimationData& out, const Content& in,
                                                         Linker& linker) {
  if (in.isListNotFields()) {
    // Brings back the defaults, among them track 0, and empties the sequence, so that the
    // animation added next is the only one.
    out = {};
    ContentValue<KTV::EnemyAnimationDataSequence>::read(out.animationSequence.emplace_back(), in, linker);
  } else {
    detail::readFields(typeOf<KTV::EnemyAnimationData>(), &out, in, linker);
  }
}

void engine::ContentValue<KTV::EnemyAnimationDataSequence>::read(KTV::EnemyAnimationDataSequence& out,
                                                                 const Content& in, Linker& linker) {
  // Read as a pair, so the order in content matters: first the name, then the blend mode.
  std::pair<std::string, KTV::EnemyAnimatonBlendMode> value;
  ContentValue<decltype(value)>::read(value, in, linker);
  out = {value.first, value.second};
}
