/*
 * Holds the record of a level: the fields that content fills in, the answers for the game core,
 * and sums over the waves. Code that needs the waves reads allWaves_, a list of pointers into
 * waves_ or, for endless and defense levels, into endlessWaves_. onEnable fills that list for the
 * other level types, while SetEndlessWaves and AddEndlessWave fill it for these two. Ratios
 * combine a value of the level with one from the binder and have a fallback for a level without a
 * binder.
 */
#include "game/levels/Level.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICardMeta.h"
#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/health/EnemyDamageConfig.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/health/EnemyDifficultyConfigurator.h"
#include "game/framework/AudioController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/levels/CoreEnums.h"
#include "game/levels/LevelAssets.h"
#include "game/levels/SceneInfo.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/modes/LevelObjectiveBase.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/PlayerSkinType.h"
#include "ui/level/FingerTutorialData.h"

namespace KTV {

void describe(engine::Type<Level>& type) {
  type.field("version", &Level::version_);
  type.field("altLevel", &Level::altLevel_);
  type.field("enemyDifficultyConfigurator", &Level::enemyDifficultyConfigurator_).onlyAsset();
  type.field("gameplayScene", &Level::gameplayScene_).required();
  type.field("tutorialControllerInfo", &Level::tutorialControllerInfo_);
  type.field("tutorialTeaches", &Level::tutorialTeaches_);
  type.field("levelObjective", &Level::levelObjective_);
  type.field("levelType", &Level::levelType_);
  type.field("playerSkin", &Level::playerSkin_);
  type.field("difficulty", &Level::difficulty_);
  type.field("playAmbientPlaylist", &Level::playAmbientPlaylist_);
  type.field("playlistIsNonInterrupted", &Level::playlistIsNonInterrupted_);
  type.field("completeLevelSound", &Level::completeLevelSound_);
  type.field("unlockByLevel", &Level::unlockByLevel_);
  type.field("hasAutoAimTutorial", &Level::hasAutoAimTutorial_);
  type.field("startTutorialWaveIndex", &Level::startTutorialWaveIndex_);
  type.field("stopTutorialWaveIndex", &Level::stopTutorialWaveIndex_);
  type.field("waves", &Level::waves_);
}
static engine::Registered<Level> registered;

void Level::onEnable() {
  if (levelType_ == LevelType::Endless || levelType_ == LevelType::Defense) return;  // they get theirs when they start
  // These pointers go straight into waves_, so that vector must not grow or be replaced from here
  // on.
  for (Wave& wave : waves_) allWaves_.push_back(&wave);
}

// --- for the game core ---

bool Level::isBoosterlessLevel() { return playerSkin_ == PlayerSkinType::PickupTruck; }

kvlib::LevelBinderInterface* Level::getCampaignUnlockerLevel() {
  // Null can mean two things: no level is configured here, or the configured one has no binder.
  return unlockByLevel_ ? unlockByLevel_->levelBinderInterface_ : nullptr;
}

int Level::getGoldReward() {
  if (levelType_ != LevelType::Arena) return 0;
  // The index must have been set by Initialize or SetLevelIndex before; one outside the reward
  // table throws.
  return LevelController::Instance()->ArenaRewardsInfo()->GetArenaGoldReward(levelIndex_);
}

std::vector<kvlib::ICardMeta> Level::getCardsReward() {
  LevelObjectiveBase* objective = LevelObjective();
  return objective ? objective->GetLevelObjectiveRewards() : std::vector<kvlib::ICardMeta>();
}

// Adds up difficulty times spawn count over all entries and rounds only the total, so that small
// shares aren't lost: two entries of 0.4 make 0.8 and count as 1, where rounding each would give
// 0.
int Level::getBaseDifficulty() {
  float sum = 0;
  for (const Wave* wave : Waves()) {
    for (const SpawnSettings& entry : wave->SpawnSettings()) {
      const EnemyAssetType type = entry.GetEnemyAssetType();
      if (type == EnemyAssetType::NONE) continue;
      const EnemyDamageConfig& damage = *SpawnDatabase::Instance()->GetAssetConfig(type).DamageConfig();
      sum += damage.Difficulty() * static_cast<float>(entry.GetSpawnCount(*this));
    }
  }
  return base::roundEven(sum);
}

// --- configuration ---

void Level::Initialize(int levelIndex, int totalIndex) {
  levelIndex_ = levelIndex;
  levelTotalIndex_ = totalIndex;
  for (Wave* wave : Waves()) wave->Initialize(this, 1, -1, 0);
}

// More than a getter: outside Normal difficulty it walks down the chain of alternatives and hands
// each one the binder of the level before it. The binder must therefore be set first, and the
// chain must not lead back to itself, or the loop would not end.
SceneInfo* Level::GameplayScene() {
  Level* level = this;
  while (level->altLevel_ && kvlib::GCore::get().getCampaignDifficulty() != CampaignDifficulty::Normal) {
    level->altLevel_->levelBinderInterface_ = level->levelBinderInterface_;
    level = level->altLevel_;
  }
  return level->gameplayScene_;
}

TutorialControllerInfo* Level::TutorialControllerInfo() const {
  const bool isOver = tutorialTeaches_ != TutorialMessageType::None && IsUnderstood(tutorialTeaches_);
  return isOver ? nullptr : tutorialControllerInfo_;
}

// After this TutorialControllerInfo gives null for each level that teaches the same message.
void Level::OnTutorialComplete() const {
  if (tutorialTeaches_ != TutorialMessageType::None) SetUnderstood(tutorialTeaches_);
}

// An objective configured on any other type of level is ignored, which also keeps
// TryCompleteObjective idle there.
LevelObjectiveBase* Level::LevelObjective() const {
  return levelType_ == LevelType::Challenge ? levelObjective_ : nullptr;
}

// The first factor changes during the run, as each wave brings its own. With 1.5 from the wave and
// 1.2 from the binder the result is 1.8.
float Level::DifficultyRatio() const {
  return baseLevelDifficultyRatio_ * (levelBinderInterface_ ? levelBinderInterface_->getDifficultyRatio() : 1);
}

float Level::EnemiesCountMultiplier() const {
  return levelBinderInterface_ ? levelBinderInterface_->getEnemiesCountMultiplier() : 1;
}

float Level::PreliminaryDamageRatio() const {
  return levelBinderInterface_ ? levelBinderInterface_->getEnemyPreliminaryDamageRatio() : -1;
}

// --- waves ---

const std::vector<Wave*>& Level::Waves() { return allWaves_; }

void Level::SetEndlessWaves(std::vector<std::unique_ptr<Wave>> waves) {
  // This destroys the former endless waves, and with them whatever allWaves_ or a running routine
  // still points to, so it belongs before the run.
  endlessWaves_ = std::move(waves);
  allWaves_.clear();
  for (const auto& wave : endlessWaves_) allWaves_.push_back(wave.get());
}

void Level::AddEndlessWave(std::unique_ptr<Wave> wave) {
  // The pointer has to be taken before the move, which leaves wave empty. The wave itself stays
  // where it is when endlessWaves_ grows, as the vector holds only its owner.
  allWaves_.push_back(wave.get());
  endlessWaves_.push_back(std::move(wave));
}

// A fraction in spite of its name: 5 killed of 20 give 0.25. Without any enemies it is 0.
float Level::LevelProgressPercentage() {
  int killed = 0, total = 0;
  for (const Wave* wave : Waves()) {
    killed += wave->KilledEnemiesCount();
    total += wave->TotalEnemiesCount();
  }
  return total ? static_cast<float>(killed) / static_cast<float>(total) : 0;
}

float Level::TotalLevelHealth() {
  float sum = 0;
  for (Wave* wave : Waves()) sum += wave->TotalWaveHealth();
  return sum;
}

float Level::CurrentLevelDamageDone() {
  float sum = 0;
  for (const Wave* wave : Waves()) sum += wave->KilledEnemiesTotalHealth();
  for (const EnemyAsset* enemy : LevelController::Instance()->SpawnedEnemiesInfo()->SpawnedEnemies()) {
    const EnemyController* controller = enemy->AttachedEnemyController();
    // The dead may still be listed here, but their health is already in the sum from the waves. A
    // living enemy adds what it has lost: 100 in total with 40 left adds 60.
    if (!controller || !controller->IsAlive()) continue;
    sum += controller->DamageConfig()->TotalHealth() - controller->DamageControl().CurrentGlobalHealth();
  }
  return sum;
}

float Level::CurrentDuration() const { return static_cast<float>(TimeController::GameTime() - startLevelTime_); }

}  // namespace KTV
