/*
 * Holds the four booster tiles and hands them out, so that a screen can fill, refresh and animate
 * them through one component.
 */
#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

class BoosterAccessTile;

// The four boosters beside each other.
class BoostersComponent : public engine::Component {
 public:
  // Gives the tiles the cards by which AnimateSingleBoosterUnlock() finds the right one, so it
  // comes first.
  void InitializeBoostersInfo();
  void UpdateBoostersInfoAnimated();
  void AnimateSingleBoosterUnlock(const kvlib::ICard& card);
  // Static, since it reads the inventory and no tile.
  static bool IsAnyBoosterAvailable();
  bool CheckBoosterUnlocked(const kvlib::ICard&) const { return false; }

  BoosterAccessTile* BoosterSpeedTile() const { return boosterSpeedTile_; }
  BoosterAccessTile* BoosterVestTile() const { return boosterVestTile_; }
  BoosterAccessTile* BoosterDroneTile() const { return boosterDroneTile_; }
  BoosterAccessTile* BoosterTurretTile() const { return boosterTurretTile_; }

 private:
  friend void describe(engine::Type<BoostersComponent>& type);
  BoosterAccessTile *boosterSpeedTile_ = nullptr, *boosterVestTile_ = nullptr, *boosterDroneTile_ = nullptr,
                    *boosterTurretTile_ = nullptr;
};

}  // namespace KTV
