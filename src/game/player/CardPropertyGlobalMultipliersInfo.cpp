#include "game/player/CardPropertyGlobalMultipliersInfo.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<CardPropertyGlobalMultipliersInfo> registered;

void CardPropertyGlobalMultipliersInfo::RegisterCardPropertyGlobalMultiplier(
    const ICardPropertyGlobalMultiplier& source) {
  globalMultipliersByPropertyTypes_.emplace(source.GlobalMultiplierCardPropertyType(),
                                            source.GlobalMultiplierCardPropertyAmount());
}

void CardPropertyGlobalMultipliersInfo::DeregisterCardPropertyGlobalMultiplier(
    const ICardPropertyGlobalMultiplier& source) {
  globalMultipliersByPropertyTypes_.erase(source.GlobalMultiplierCardPropertyType());
}

bool CardPropertyGlobalMultipliersInfo::HasGlobalMultiplier(CardPropertyType type) const {
  return globalMultipliersByPropertyTypes_.count(type) > 0;
}

float CardPropertyGlobalMultipliersInfo::GetGlobalMultiplier(CardPropertyType type) const {
  auto it = globalMultipliersByPropertyTypes_.find(type);
  return it == globalMultipliersByPropertyTypes_.end() ? 1 : it->second;
}

}  // namespace KTV
