#include "GCore/core/LevelBinder.h"

#include <algorithm>

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/ICardMeta.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/core/WorldData.h"
#include "GCore/core/WorldInterface.h"
#include "base/Rounding.h"

namespace kvlib {

namespace {

constexpr float EASY_BOSS_RATIO = 0.7f;

struct Preset {
  const char* name;
  float ratio, preliminaryDamageRatio, enemiesCountMultiplier;
  bool isEasy = false;  // a boss stays stronger than its ratio says
};
constexpr Preset PRESETS[] = {
    {LevelBinder::OPT_D1_EASY_MORE_FUN, 0.25f, 1, 1.7f, true},
    {LevelBinder::OPT_D1_EASY, 0.35f, 1, 1, true},
    {LevelBinder::OPT_D1_NORMAL, 1, 0.3f, 1},
    {LevelBinder::OPT_D1_HARD, 2, 0.2f, 1},
    {LevelBinder::OPT_D1_HARDER, 3, 0.2f, 1.7f},
};

const Preset* findPreset(const Text& difficulty) {
  const auto found = std::ranges::find_if(PRESETS, [&](const Preset& each) { return difficulty == each.name; });
  return found == std::end(PRESETS) ? nullptr : found;
}

const Preset& presetOf(const std::string& difficulty) {
  if (const Preset* preset = findPreset(difficulty)) return *preset;
  throw std::runtime_error("Unknown difficulty: " + difficulty);
}

}  // namespace

LevelBinder::LevelBinder(WorldBinder& world, int index, LevelInterface& level, WorldBinder::Services services)
    : world_(world), index_(index), levelInt_(level), services_(services) {
  levelInt_.setBinder(this);
}

LevelBinder::~LevelBinder() = default;

// --- what the level is ---

int LevelBinder::getTotalIndex() { return world_.getPrevWorldsLevelsCount() + index_; }
std::string LevelBinder::getWorldId() { return world_.getId(); }
std::string LevelBinder::getDataKey() { return WorldData::getKey(world_, *this); }
LevelType LevelBinder::getLevelType() { return levelInt_.getLevelType(); }
int LevelBinder::getVersion() { return levelInt_.getVersion(); }

bool LevelBinder::isBossLevel() { return getLevelType() == LevelType::Boss; }
bool LevelBinder::isCampaignLevel() { return getLevelType() == LevelType::Normal || isBossLevel(); }
bool LevelBinder::isTryLevel() {
  return getLevelType() == LevelType::TryWeapon || getLevelType() == LevelType::TryTrooper;
}
bool LevelBinder::isEventLevel() {
  return getLevelType() == LevelType::Challenge || getLevelType() == LevelType::Arena;
}

// --- its saved progress ---

bool LevelBinder::isLocked() {
  if (isEventLevel()) {
    LevelBinderInterface* unlocker = getUnlockerLevel();
    return !unlocker || !unlocker->isComplete();
  }
  if (index_ == 0 && world_.getIndex() == 0) return false;
  return services_.worldData.isLocked(getDataKey());
}

bool LevelBinder::isComplete() { return services_.worldData.isComplete(getDataKey()); }
int LevelBinder::getStars() { return services_.worldData.getStars(getDataKey()); }
bool LevelBinder::isSeen() {
  return (index_ == 0 && world_.isCampaignWorld()) || services_.worldData.getSeen(getDataKey());
}
void LevelBinder::setSeen() { services_.worldData.setSeen(getDataKey()); }

LevelBinderInterface* LevelBinder::getUnlockerLevel() {
  if (!isEventLevel()) throw std::runtime_error("Unlocker level is supported for Arena and Challenge levels only");
  for (int i = index_; i >= 0; --i) {
    LevelBinderInterface* unlocker = world_.getLevels()[i]->levelInt_.getCampaignUnlockerLevel();
    if (!unlocker) continue;
    if (unlocker->getLevelType() != LevelType::Normal && unlocker->getLevelType() != LevelType::Boss) {
      throw std::runtime_error("Unlocker is not a campaign level, wId: " + unlocker->getWorldId() +
                               ", index: " + std::to_string(unlocker->getIndex()));
    }
    return unlocker;
  }
  return nullptr;
}

int LevelBinder::getArenaGoldReward() {
  const int gold = levelInt_.getGoldReward();
  return getLevelType() == LevelType::Arena && isComplete() ? base::roundEven(gold * 0.2) : gold;
}

std::shared_ptr<MissionState> LevelBinder::getMissionState() {
  return services_.core.getFBManager().getLastMissionState();
}

// --- difficulty ---

bool LevelBinder::isLevelInMonetizationSegment() {
  const int first = world_.getMonetizationLevel();
  return first >= 0 && index_ >= first;
}

int LevelBinder::getSegment() { return isLevelInMonetizationSegment() ? world_.getMonetizationLevel() : 0; }
std::string LevelBinder::getDifficulty() { return currentDifficulty_.value_or(OPT_D1_NORMAL); }

float LevelBinder::getDifficultyRatioForDifficulty(const std::string& d) {
  const Preset& preset = presetOf(d);
  return preset.isEasy && isBossLevel() ? EASY_BOSS_RATIO : preset.ratio;
}
float LevelBinder::getPreliminaryDamageRatioForDifficulty(const std::string& d) {
  return presetOf(d).preliminaryDamageRatio;
}
float LevelBinder::getEnemiesCountMultiplierForDifficulty(const std::string& d) {
  return presetOf(d).enemiesCountMultiplier;
}

void LevelBinder::initDifficulty(const std::string& diff, const std::string& gtGroup) {
  difficultyRatio_ = getDifficultyRatioForDifficulty(diff);
  preliminaryDamageRatio_ = getPreliminaryDamageRatioForDifficulty(diff);
  enemiesCountMultiplier_ = getEnemiesCountMultiplierForDifficulty(diff);
  currentDifficulty_ = diff;
  lastGTGroup_ = gtGroup;
}

float LevelBinder::getDifficultyRatio() {
  return simulationDifficultyRatio_ != 0 ? simulationDifficultyRatio_ : difficultyRatio_;
}
float LevelBinder::getEnemyPreliminaryDamageRatio() { return preliminaryDamageRatio_; }
float LevelBinder::getEnemiesCountMultiplier() { return enemiesCountMultiplier_; }

void LevelBinder::resetData() {
  activeBoosters_.reset();
  difficultyRatio_ = 1;
  simulationDifficultyRatio_ = 0;
}

// --- before and during a run ---

std::vector<ICard*> LevelBinder::getActiveBoosters() {
  if (!activeBoosters_) {
    activeBoosters_.emplace();
    if (!levelInt_.isBoosterlessLevel()) activeBoosters_ = services_.inventory.getActiveBoosterCards(getLevelType());
  }
  return *activeBoosters_;
}

void LevelBinder::preStartLevel(Action<> cb) {
  lastRange_ = -1;
  if (isCampaignLevel()) {
    services_.core.getGT().setCurrentLevel(this);
    Stats& stats = services_.core.getStats();
    const Text stored = stats.getDifficultyForLevel(*this, getSegment());
    if (findPreset(stored)) {
      initDifficulty(*stored, "precalc");
    } else {
      stats.setDifficultyForLevel(*this, getSegment(), OPT_D1_NORMAL);
      initDifficulty(OPT_D1_NORMAL, "k47");
    }
  }
  cb();
}

void LevelBinder::startLevel() {
  startLevelCalled_ = true;
  if (getLevelType() == LevelType::Arena) services_.core.getStats().incrementArenaPlays();
  if (std::exchange(hasRangeDataReq_, false)) setProgressRange(0);
  services_.worldData.checkHasStartedLevel();
  services_.worldData.setLevelStarted(&world_, this);
  services_.tallyforge.sendFIEvent("level_start", Json::object({{"level_name", getDataKey()}}));
  // Their activations are used up by this run, which keeps the list.
  if (!getActiveBoosters().empty()) services_.inventory.clearActiveBoosterCards(getLevelType());
}

int LevelBinder::getProgressLen() {
  if (getLevelType() == LevelType::Endless) return 30;
  return getLevelType() == LevelType::Defense ? 60 : 100;
}

void LevelBinder::setProgressRange(int startRange) {
  if (!startLevelCalled_) {
    hasRangeDataReq_ = true;
    return;
  }
  if (getLevelType() != LevelType::Endless && getLevelType() != LevelType::Defense) return;
  if (lastRange_ != -1 && startRange < lastRange_ + getProgressLen()) return;
  lastRange_ = startRange;
  services_.core.getFBManager().loadProgressRange(startRange, startRange + getProgressLen());
}

void LevelBinder::startSimulation(int hitPercentage, float ratio) {
  simulationDifficultyRatio_ = ratio;
  world_.startSimulation(*this, hitPercentage);
}

}  // namespace kvlib
