#pragma once

#include "game/player/PlayerControllerBase.h"

namespace KTV {

// A soldier: runs into the level, walks by input, falls when it is too much, and walks away when it is won.
class HumanoidPlayerController : public PlayerControllerBase {
 public:
  static constexpr float TRANSITION_TRAVEL_DISTANCE = 7.8f;

  void Initialize() override;
  bool CancelFlipAbility() const override { return false; }
  engine::Object* PlayerHeadCentre() const override { return playerHeadCentre_; }
  engine::Object* BiteAdjustmentTransform() const override { return playerHeadCentre_; }
  engine::Object* SpiderAttachPoint() const override { return playerHeadCentre_; }
  engine::Object* AlienAttachPoint() const override { return playerHeadCentre_; }

 private:
  friend void describe(engine::Type<HumanoidPlayerController>& type);
  float TransitionTravelDistance() const override { return TRANSITION_TRAVEL_DISTANCE; }
  void OnGameOverWon(bool isTutorial) override;
  void OnHitBeforeDamage(InteractableType interactableType, int animationLayer, Vec2 hitPosition, DamageType damageType,
                         Vec2 hitDirection) override;
  void ReduceHealth(float damage) override;
  void Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) override;
  void Move() override;
  bool CanMoveInDirection(float x) const;
  engine::Routine introWalk();
  void play(const char* animation);  // goes on when it plays already
  void fadeOutAllButMotion();

  engine::Object* playerHeadCentre_ = nullptr;
  SpawnedEnemiesInfo* spawnedEnemiesInfo_ = nullptr;
  TutorialControllerInfo* controlsTutorialControllerInfo_ = nullptr;
  std::string ambientSoundPlaylist_ = "[No Playlist]";
  std::string hurtSound_, deathSound_;
};

}  // namespace KTV
