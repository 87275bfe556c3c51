#pragma once

#include <vector>

#include "engine/core/Only.h"
#include "game/enemies/minds/EnemyDecision.h"
#include "game/framework/GameState.h"
#include "game/player/PlayerSkinType.h"

namespace KTV {

// Conditions that look at no enemy.

// Always true.
class EmptyDecision : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) override;
};

class ChanceDecision : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<ChanceDecision>& type);
  float chance_ = 0;  // 1: nearly always
};

enum class DecisionCompositionRules { And = 0, Or = 1 };
void describe(engine::Enum<DecisionCompositionRules>& names);

// Several conditions in one. What follows the one that settles it isn't asked.
class CompositeDecision : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<CompositeDecision>& type);
  std::vector<EnemyDecision*> decisions_;
  std::vector<bool> negate_;  // one for each; what is missing isn't negated
  DecisionCompositionRules rule_ = DecisionCompositionRules::And;
};

class GameStateDecision : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<GameStateDecision>& type);
  engine::Only<GameController> gameController_;
  GameState targetGameState_ = GameState::AppLoading;
};

class IsPlayerSkinDecision : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<IsPlayerSkinDecision>& type);
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  PlayerSkinType playerSkin_ = PlayerSkinType::Brann;
};

class IsPlayerTrooperDecision : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<IsPlayerTrooperDecision>& type);
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  bool isTrooper_ = true;
};

// The player is in a level of the campaign, and somebody there is still alive.
class IsCampaignFightDecision : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) override;
};

// The player is nearer to the right end of the level than to the left one.
class IsFriendlyCloserToRightEnd : public EnemyDecision {
 public:
  bool Decide(EnemyController* enemy) override;

 private:
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
};

}  // namespace KTV
