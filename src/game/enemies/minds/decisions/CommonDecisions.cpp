#include "game/enemies/minds/decisions/CommonDecisions.h"

#include "base/Random.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Flags.h"
#include "engine/core/Type.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/levels/Level.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"

namespace KTV {

static void describe(engine::Enum<GameState>& names) { engine::nameAsInCode(names); }
void describe(engine::Enum<DecisionCompositionRules>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<ChanceDecision>& type) { type.field("chance", &ChanceDecision::chance_).required(); }
void describe(engine::Type<CompositeDecision>& type) {
  type.field("decisions", &CompositeDecision::decisions_);
  type.field("negate", &CompositeDecision::negate_);
  type.field("rule", &CompositeDecision::rule_);
}
void describe(engine::Type<GameStateDecision>& type) {
  type.field("targetGameState", &GameStateDecision::targetGameState_).required();
}
void describe(engine::Type<IsPlayerSkinDecision>& type) {
  type.field("playerSkin", &IsPlayerSkinDecision::playerSkin_).required();
}
void describe(engine::Type<IsPlayerTrooperDecision>& type) {
  type.field("isTrooper", &IsPlayerTrooperDecision::isTrooper_);
}
static engine::Registered<EmptyDecision> registeredEmpty;
static engine::Registered<ChanceDecision> registeredChance;
static engine::Registered<CompositeDecision> registeredComposite;
static engine::Registered<GameStateDecision> registeredGameState;
static engine::Registered<IsPlayerSkinDecision> registeredSkin;
static engine::Registered<IsPlayerTrooperDecision> registeredTrooper;
static engine::Registered<IsCampaignFightDecision> registeredCampaignFight;
static engine::Registered<IsFriendlyCloserToRightEnd> registeredRightEnd;

bool EmptyDecision::Decide(EnemyController*) { return true; }

bool ChanceDecision::Decide(EnemyController*) { return base::sharedRandom().range(0.0f, 1.0f) < chance_; }

bool CompositeDecision::Decide(EnemyController* enemy) {
  const bool settles = rule_ == DecisionCompositionRules::Or;
  for (size_t i = 0; i < decisions_.size(); ++i) {
    const bool isNegated = i < negate_.size() && negate_[i];
    if ((decisions_[i]->Decide(enemy) != isNegated) == settles) return settles;
  }
  return !settles;
}

bool GameStateDecision::Decide(EnemyController*) { return gameController_->GameState() == targetGameState_; }

bool IsPlayerSkinDecision::Decide(EnemyController*) {
  return playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin()->PlayerSkinType() == playerSkin_;
}

bool IsPlayerTrooperDecision::Decide(EnemyController*) {
  return playerSkinControllerInfo_->PlayerSkinController()->IsCurrentPlayerSkinTrooper() == isTrooper_;
}

bool IsCampaignFightDecision::Decide(EnemyController*) {
  const LevelController& levels = *LevelController::Instance();
  const Level* level = levels.CurrentLevel();
  const bool isCampaign = level && (level->LevelType() == LevelType::Normal || level->LevelType() == LevelType::Boss);
  return isCampaign && !levels.SpawnedEnemiesInfo()->AreAllEnemiesDead();
}

bool IsFriendlyCloserToRightEnd::Decide(EnemyController*) {
  const float x = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  return playerMovementBoundsInfo_->GetDistanceToRightEnvironmentEndPositionX(x) <
         playerMovementBoundsInfo_->GetDistanceToLeftEnvironmentEndPositionX(x);
}

}  // namespace KTV
