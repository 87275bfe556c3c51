#include "game/enemies/minds/decisions/EnemyDecisions.h"

#include <algorithm>

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/minds/CommandSequenceExec.h"
#include "game/player/IFriendly.h"

namespace KTV {

void describe(engine::Enum<EnemyController::EnemyCondition>& names) { engine::nameAsInCode(names); }
void describe(engine::Enum<DecisionQuantifier>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<IsEnemyInCondition>& type) {
  type.field("condition", &IsEnemyInCondition::condition_).required();
}
void describe(engine::Type<IsHealthBelowDecision>& type) {
  type.field("healthThresholdPercent", &IsHealthBelowDecision::healthThresholdPercent_).required();
}
void describe(engine::Type<IsHealthyDecision>& type) {
  type.field("bodyParts", &IsHealthyDecision::bodyParts_);
  type.field("rule", &IsHealthyDecision::rule_);
}
void describe(engine::Type<LastHitAliveDamageType>& type) {
  type.field("damageType", &LastHitAliveDamageType::damageType_).required();
}
void describe(engine::Type<LastHitReactionDecision>& type) {
  type.field("isForward", &LastHitReactionDecision::isForward_).required();
}
void describe(engine::Type<OnLastHitBodyPartDecision>& type) {
  type.field("checkBodyParts", &OnLastHitBodyPartDecision::checkBodyParts_).required();
}
void describe(engine::Type<SequencesCompletionDecision>& type) {
  type.field("completionTimes", &SequencesCompletionDecision::completionTimes_);
  type.field("sequenceLayer", &SequencesCompletionDecision::sequenceLayer_);
  type.field("checkGlobalSequence", &SequencesCompletionDecision::checkGlobalSequence_);
}
void describe(engine::Type<IsSkinDecision>& type) { type.field("skin", &IsSkinDecision::skin_).required(); }
void describe(engine::Type<IsOfAssetTypeDecision>& type) {
  type.field("assetTypes", &IsOfAssetTypeDecision::assetTypes_).required();
}
static engine::Registered<IsEnemyInCondition> registeredCondition;
static engine::Registered<IsHealthBelowDecision> registeredHealthBelow;
static engine::Registered<IsHealthyDecision> registeredHealthy;
static engine::Registered<LastHitAliveDamageType> registeredDamageType;
static engine::Registered<LastHitReactionDecision> registeredReaction;
static engine::Registered<OnLastHitBodyPartDecision> registeredBodyPart;
static engine::Registered<SequencesCompletionDecision> registeredCompletion;
static engine::Registered<IsFlippedDecision> registeredFlipped;
static engine::Registered<IsSkinDecision> registeredSkin;
static engine::Registered<IsOfAssetTypeDecision> registeredAssetType;
static engine::Registered<WitchCampaignDecision> registeredWitch;
static engine::Registered<ZombieHasWeakSpot> registeredWeakSpot;
static engine::Registered<HasAnySpawnedMinionsDecision> registeredMinions;
static engine::Registered<IsAttackingDecision> registeredAttacking;
static engine::Registered<IsTargetFriendlyDeadDecision> registeredTarget;

template <class T>
static bool holds(const std::vector<T>& list, T value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

bool IsEnemyInCondition::Holds(EnemyController& enemy) { return enemy.Condition() == condition_; }

bool IsHealthBelowDecision::Holds(EnemyController& enemy) {
  return enemy.DamageControl().CurrentGlobalHealthPercent() <= healthThresholdPercent_;
}

bool IsHealthyDecision::Holds(EnemyController& enemy) {
  const auto isHealthy = [&](InteractableType part) { return enemy.DamageControl().IsHealthy(part); };
  return rule_ == DecisionQuantifier::All ? std::all_of(bodyParts_.begin(), bodyParts_.end(), isHealthy)
                                          : std::any_of(bodyParts_.begin(), bodyParts_.end(), isHealthy);
}

bool LastHitAliveDamageType::Holds(EnemyController& enemy) {
  return enemy.LastHitAliveDamageType() == damageType_ && !enemy.IsAlive();
}

bool LastHitReactionDecision::Holds(EnemyController& enemy) {
  const float forward = enemy.VisualComponent()->GetForwardVector().x;
  return isForward_ == (enemy.LastHitAliveDirection().x >= 0 ? forward > 0 : forward < 0);
}

bool OnLastHitBodyPartDecision::Holds(EnemyController& enemy) {
  return enemy.LastHitBodyPart() != InteractableType::None && holds(checkBodyParts_, enemy.LastHitBodyPart());
}

bool SequencesCompletionDecision::Holds(EnemyController& enemy) {
  const CommandSequenceExec& runner =
      checkGlobalSequence_ ? enemy.GlobalCommandSequenceExec() : enemy.CommandSequenceExec();
  return runner.HasSequencesCompleted(completionTimes_, sequenceLayer_);
}

bool IsFlippedDecision::Holds(EnemyController& enemy) { return enemy.VisualComponent()->FlipX(); }

bool IsSkinDecision::Holds(EnemyController& enemy) {
  return holds(enemy.VisualComponent()->SkeletonAnimation()->skins(), skin_);
}

bool IsOfAssetTypeDecision::Holds(EnemyController& enemy) { return holds(assetTypes_, enemy.EnemyAssetType()); }

bool WitchCampaignDecision::Holds(EnemyController& enemy) {
  return enemy.EnemyAssetType() == EnemyAssetType::BossWitch01_Campaign_Hard;
}

bool ZombieHasWeakSpot::Holds(EnemyController& enemy) { return enemy.WeakSpotPosition() != WeakSpotPosition::Default; }

bool IsAttackingDecision::Holds(EnemyController& enemy) {
  return enemy.SpawnedInfo()->IsAttacking(*enemy.EnemyAsset());
}
bool HasAnySpawnedMinionsDecision::Holds(EnemyController& enemy) { return enemy.ActiveSpawnedMinions() > 0; }

bool IsTargetFriendlyDeadDecision::Holds(EnemyController& enemy) {
  return !enemy.CurrentFriendlyTarget() || !enemy.CurrentFriendlyTarget()->IsAlive();
}

}  // namespace KTV
