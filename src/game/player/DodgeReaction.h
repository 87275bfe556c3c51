#pragma once

#include <limits>
#include <string>

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "engine/skeleton/Tracks.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace KTV {

// The player's roll out of harm's way: nothing touches the character while it lasts.
class DodgeReaction : public engine::Asset {
 public:
  virtual void Reset();                // ready at once
  virtual void UpdateDodgeReaction();  // each frame
  virtual void StartDodging();
  virtual void StopDodging(engine::TrackEntry& entry);

  bool IsAttacking() const { return isAttacking_ && attackTrackEntry_; }  // rolling
  float Cooldown() const;                                                 // seconds
  bool IsReady() const;
  float CurrentCooldownPercentage() const;  // from 0 to 1: ready
  CardUpgradeInfoBase* CooldownOverrideCardUpgradeInfo() const { return cooldownOverrideCardUpgradeInfo_; }

 private:
  friend void describe(engine::Type<DodgeReaction>& type);
  static constexpr double NEVER = -std::numeric_limits<float>::max();

  engine::Only<PlayerMovementBoundsInfo> movementBoundsInfo_;
  CardUpgradeInfoBase* cooldownOverrideCardUpgradeInfo_ = nullptr;
  bool unequipWeaponWhenAttacking_ = true;
  std::string frontAnimationKey_, backAnimationKey_;
  float moveOffset_ = 7;  // how far it goes
  bool isAttacking_ = false;
  double lastUsedTime_ = NEVER;
  base::Ref<engine::TrackEntry> attackTrackEntry_;
};

}  // namespace KTV
