#pragma once

#include <string>
#include <vector>

#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/EnemyDecision.h"

namespace KTV {

// Conditions of the enemy itself: its life, its body, its last hit, its commands.

class IsEnemyInCondition : public EnemyOwnDecision {
  friend void describe(engine::Type<IsEnemyInCondition>& type);
  bool Holds(EnemyController& enemy) override;
  EnemyController::EnemyCondition condition_ = EnemyController::EnemyCondition::Active;
};

class IsHealthBelowDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<IsHealthBelowDecision>& type);
  bool Holds(EnemyController& enemy) override;
  float healthThresholdPercent_ = 0;
};

enum class DecisionQuantifier { All = 0, Any = 1 };
void describe(engine::Enum<DecisionQuantifier>& names);

// Whether parts of its body are still there.
class IsHealthyDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<IsHealthyDecision>& type);
  bool Holds(EnemyController& enemy) override;
  std::vector<InteractableType> bodyParts_;
  DecisionQuantifier rule_ = DecisionQuantifier::All;
};

// It was killed by a hit of that sort.
class LastHitAliveDamageType : public EnemyOwnDecision {
  friend void describe(engine::Type<LastHitAliveDamageType>& type);
  bool Holds(EnemyController& enemy) override;
  DamageType damageType_ = DamageType::Physical;
};

// The last hit went the way it faces: it came from behind.
class LastHitReactionDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<LastHitReactionDecision>& type);
  bool Holds(EnemyController& enemy) override;
  bool isForward_ = false;
};

// One of these parts was hit since the last frame.
class OnLastHitBodyPartDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<OnLastHitBodyPartDecision>& type);
  bool Holds(EnemyController& enemy) override;
  std::vector<InteractableType> checkBodyParts_;
};

// Its sequences ran to the end.
class SequencesCompletionDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<SequencesCompletionDecision>& type);
  bool Holds(EnemyController& enemy) override;
  int completionTimes_ = 1;
  int sequenceLayer_ = -1;  // which of them; -1: all
  bool checkGlobalSequence_ = false;
};

class IsFlippedDecision : public EnemyOwnDecision {
  bool Holds(EnemyController& enemy) override;
};

class IsSkinDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<IsSkinDecision>& type);
  bool Holds(EnemyController& enemy) override;
  std::string skin_;
};

class IsOfAssetTypeDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<IsOfAssetTypeDecision>& type);
  bool Holds(EnemyController& enemy) override;
  std::vector<EnemyAssetType> assetTypes_;
};

class WitchCampaignDecision : public EnemyOwnDecision {
  bool Holds(EnemyController& enemy) override;
};

class ZombieHasWeakSpot : public EnemyOwnDecision {
  bool Holds(EnemyController& enemy) override;
};

class HasAnySpawnedMinionsDecision : public EnemyOwnDecision {
  bool Holds(EnemyController& enemy) override;
};

// It counts as an attacker now.
class IsAttackingDecision : public EnemyOwnDecision {
  bool Holds(EnemyController& enemy) override;
};

class IsTargetFriendlyDeadDecision : public EnemyOwnDecision {
  bool Holds(EnemyController& enemy) override;
};

}  // namespace KTV
