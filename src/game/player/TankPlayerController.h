#pragma once

#include "game/player/GeneralPlayerControllerBase.h"

namespace KTV {

// The tank: never turns round, and its treads go on from where they stopped.
class TankPlayerController : public GeneralPlayerControllerBase {
 public:
  void Initialize() override;
  bool CancelFlipAbility() const override { return true; }

 private:
  friend void describe(engine::Type<TankPlayerController>& type);
  void Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) override;
  void StartIdleAnimation() override;
  void StartWalkForwardAnimation() override { drive(true); }
  void StartWalkBackwardAnimation() override { drive(false); }
  void StartRunAnimation() override { StartWalkForwardAnimation(); }
  void StartWinAnimation() override;
  void StoreWalkAnimationTime();
  void drive(bool forward);

  std::string idleAnimation_, walkAnimation_, backWalkAnimation_, winAnimation_;
  std::string walkIdleAnimation_, backWalkIdleAnimation_;  // the treads alone
  int idleTrackId_ = 3, walkIdleTrackId_ = 4;
  std::string soundMotion_;

  float currentWalkAnimationTime_ = 0;  // of the treads, as if they always rolled forward
  bool isCurrentWalkDirectionForward_ = true;
  base::Ref<engine::TrackEntry> currentWalkAnimationTrackEntry_;
};

}  // namespace KTV
