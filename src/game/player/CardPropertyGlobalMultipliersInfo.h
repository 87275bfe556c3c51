#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "game/player/CardUpgradeInfoBase.h"

namespace KTV {

// Something in a level that multiplies a property of all cards while it lives.
class ICardPropertyGlobalMultiplier {
 public:
  virtual ~ICardPropertyGlobalMultiplier() = default;
  virtual CardPropertyType GlobalMultiplierCardPropertyType() const = 0;
  virtual float GlobalMultiplierCardPropertyAmount() const = 0;
};

// The multipliers that are in force: one for each property type, the first that came.
class CardPropertyGlobalMultipliersInfo : public engine::Asset {
 public:
  static engine::Only<CardPropertyGlobalMultipliersInfo> Instance() { return {}; }

  void RegisterCardPropertyGlobalMultiplier(const ICardPropertyGlobalMultiplier& source);
  void DeregisterCardPropertyGlobalMultiplier(const ICardPropertyGlobalMultiplier& source);
  bool HasGlobalMultiplier(CardPropertyType type) const;
  float GetGlobalMultiplier(CardPropertyType type) const;  // 1 without one

 private:
  std::map<CardPropertyType, float> globalMultipliersByPropertyTypes_;
};

}  // namespace KTV
