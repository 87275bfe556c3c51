/*
 * Gives each boss's bar a slot of its own in a column instead of letting it follow the enemy.
 * Initialize runs the base set-up, takes a slot from a pool that all boss bars share, then sets
 * picture, name and height. The slot goes back on despawn or destruction, whichever comes first,
 * and the next boss can take it.
 */
#include "ui/level/EnemyBossHealthBar.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"

namespace KTV {

void describe(engine::Type<EnemyBossHealthBar>& type) {
  type.base<EnemyHealthBar>();
  type.field("normalBossSprite", &EnemyBossHealthBar::normalBossSprite_).required();
  type.field("nameText", &EnemyBossHealthBar::nameText_).required();
  type.field("witchBossSprite", &EnemyBossHealthBar::witchBossSprite_).required();
}
static engine::Registered<EnemyBossHealthBar> registered;

// The lowest free index wins, so gaps are filled before the column grows: with 0 and 2 taken, this
// marks and returns 1.
int BossHealthBarPositons::GetPositionIdx() {
  auto free = std::find(usedPositions_.begin(), usedPositions_.end(), false);
  if (free == usedPositions_.end()) {
    throw std::invalid_argument("Trying to create more than 10 static Boss Health Bars");
  }
  *free = true;
  return static_cast<int>(free - usedPositions_.begin());
}

void EnemyBossHealthBar::Initialize(EnemyAsset& enemyAsset, float maxHealth) {
  EnemyHealthBar::Initialize(enemyAsset, maxHealth);
  // A bar initialised again without a despawn keeps its slot rather than taking a second one.
  if (usedPositionIdx_ < 0) usedPositionIdx_ = healthBarPositions_.GetPositionIdx();
  const EnemyAssetType type = enemyAsset.EnemyAssetType();
  // Depends on the order of the enum: every value between these two, both included, gets the witch
  // picture.
  const bool isWitch = type >= EnemyAssetType::BossWitch01_Easy && type <= EnemyAssetType::BossWitch01_Campaign_Hard;
  engine::Picture* picture = isWitch ? witchBossSprite_ : normalBossSprite_;
  bgrImage_->setPicture(picture);
  fillImage_->setPicture(picture);
  nameText_->setText(enemyAsset.DisplayName());
  const Level* level = LevelController::Instance()->CurrentLevel();
  const bool isArcade = level && (level->LevelType() == LevelType::Challenge || level->LevelType() == LevelType::Arena);
  // Slot 2 lies at -130 - 87 * 2 = -304, in both kinds of level.
  uiRect_->setAnchoredPosition({0, isArcade ? BossHealthBarPositons::ArcadePositions(usedPositionIdx_)
                                            : BossHealthBarPositons::Positions(usedPositionIdx_)});
}

// The reset to -1 makes a second call do nothing; with a stale index it would free a slot that
// another bar has taken since.
void EnemyBossHealthBar::ReleasePlace() {
  if (usedPositionIdx_ >= 0) healthBarPositions_.ReleaseIdx(usedPositionIdx_);
  usedPositionIdx_ = -1;
}

void EnemyBossHealthBar::OnDespawn() {
  ReleasePlace();
  EnemyHealthBar::OnDespawn();
}

}  // namespace KTV
