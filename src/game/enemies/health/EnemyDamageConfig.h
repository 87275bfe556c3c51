#pragma once

#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Checked.h"
#include "game/framework/Types.h"
#include "game/levels/InteractableType.h"

namespace KTV {

// How much one part of an enemy's body bears. Fractions of 0 or less: it can't be destroyed, or torn.
struct BodyPartHealth {
  float Health() const;      // in points
  float TearHealth() const;  // until it tears

  InteractableType type = InteractableType::Ground;
  float healthPercentage = 0;       // of the enemy's total, 1 is all of it
  float tearHealthPercentage = 0;   // of its own
  bool applyOverkillDamage = true;  // the enemy loses by a hit what the part had no longer
  bool isArmored = false;
  const EnemyDamageConfig* damageConfig = nullptr;
};
void describe(engine::Type<BodyPartHealth>& type);

// How much an enemy kind bears, and which parts it can't live without.
class EnemyDamageConfig : public engine::Asset, public engine::Checked {
 public:
  float TotalHealth() const;  // in campaign levels by the campaign's difficulty
  float Difficulty() const { return totalHealth_ * difficultyMultiplier_; }
  const std::vector<BodyPartHealth>& BodyHealth() const { return bodyHealth_; }  // the core first
  // It dies when all parts of one of them are destroyed.
  const std::vector<std::vector<InteractableType>>& BodyPartCombinations() const { return bodyPartCombinations_; }

  void onLinked() override;
  std::string fault() const override;

 private:
  friend void describe(engine::Type<EnemyDamageConfig>& type);
  std::vector<BodyPartHealth> bodyHealth_;
  float totalHealth_ = 1;
  float difficultyMultiplier_ = 1;
  std::vector<std::vector<InteractableType>> bodyPartCombinations_;
};

}  // namespace KTV
