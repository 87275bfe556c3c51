#include "GCore/core/GroupTestManager.h"

#include "GCore/core/GCore.h"
#include "GCore/core/GTWrapper.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/Stats.h"
#include "GCore/core/WorldBinder.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "base/Clock.h"

namespace kvlib {

namespace {

constexpr const char* PROJECT_ID = "7b1c0f42-9ad3-4e6b-b2f1-5c8e0d3a9f67";
constexpr int TIMEOUT = 3000;
constexpr double SHORT_BREAK = 120;  // seconds; after it the service goes on where it was

Json orNull(const Text& text) { return text ? Json(*text) : Json(); }

}  // namespace

GroupTestManager::GroupTestManager(GCore& core) : core_(core), gtWrapper_(std::make_unique<GTWrapper>()) {}

void GroupTestManager::init() {
  if (initialized_ && base::Clock::unixSeconds() - lastFinishSess_ < SHORT_BREAK) return;
  gtWrapper_->init(PROJECT_ID, TEST_MODE, core_.requiresConsent(), !core_.getConsentNPA(), TIMEOUT);
  initialized_ = true;
}

void GroupTestManager::finishSession() { lastFinishSess_ = base::Clock::unixSeconds(); }
void GroupTestManager::onConsentChanged() { gtWrapper_->setGdprConsent(!core_.getConsentNPA()); }
Text GroupTestManager::getAPKSignKey() { return gtWrapper_->getAPKSignKey(); }

void GroupTestManager::ask(const std::string& question, const std::vector<std::string>& alt, AnswerCallback cb,
                           bool alwaysNew) {
  reloadAttributes();
  gtWrapper_->ask(question, alt, std::move(cb), alwaysNew);
}

void GroupTestManager::ask(const std::string& question, const std::vector<GTAlt>& alt, AnswerCallback cb,
                           bool alwaysNew) {
  reloadAttributes();
  gtWrapper_->ask(question, alt, std::move(cb), alwaysNew);
}

void GroupTestManager::reward(const std::string& reward) {
  reloadAttributes();
  gtWrapper_->reward(reward);
}

void GroupTestManager::reward(const std::string& reward, const Json& attr) {
  reloadAttributes();
  gtWrapper_->reward(reward, attr);
}

std::unique_ptr<GTAnswer> GroupTestManager::getGenericAns(const std::vector<GTAlt>& alt) {
  return std::make_unique<GenericAns>(alt.at(0).name);
}
std::unique_ptr<GTAnswer> GroupTestManager::getGenericAns(const std::vector<std::string>& alt) {
  return std::make_unique<GenericAns>(alt.at(0));
}
bool GroupTestManager::verify(GTAnswer&) { return true; }

// --- what the service knows of the player ---

void GroupTestManager::reloadAttributes() {
  Inventory& inventory = core_.getInventory();
  Stats& stats = core_.getStats();
  Json attr = Json::object({{"crystals", inventory.getCrystals()},
                            {"gold", inventory.getGold()},
                            {"tokens", inventory.getTokens()},
                            {"xp", inventory.getXP()},
                            {"stars", inventory.getTotalStars()},
                            {"ins_ref", core_.getReferer()}});
  addCards(inventory, attr);
  addLevels(stats, attr);

  attr.set("ad_w", stats.getAdWatches());
  attr.set("csp", stats.getCrystalsSpent());
  attr.set("gsp", stats.getGoldSpent());
  attr.set("tsp", stats.getTokensSpent());
  attr.set("cpu", stats.getCrystalsAcquired(true));
  attr.set("gpu", stats.getGoldAcquired(true));
  attr.set("tpu", stats.getTokensAcquired(true));
  attr.set("caq", stats.getCrystalsAcquired(false));
  attr.set("gaq", stats.getGoldAcquired(false));
  attr.set("taq", stats.getTokensAcquired(false));
  for (const ChestSlot slot :
       {ChestSlot::Temp, ChestSlot::Slot1, ChestSlot::Slot2, ChestSlot::Slot3, ChestSlot::Slot4}) {
    addChestSlotData(slot, attr);
  }
  addDifficulties(stats, attr);
  for (const Rarity rarity : {Rarity::Rare, Rarity::Epic, Rarity::Legendary}) setRarityOfferAttrs(stats, attr, rarity);
  setOfferCountAndValue(attr, "booster_off_", stats.getCountValueForBoosterOffer(false),
                        stats.getCountValueForBoosterOffer(true));
  setOfferCountAndValue(attr, "booster_arena_", stats.getCountValueForArenaBoosterOffer(false),
                        stats.getCountValueForArenaBoosterOffer(true));
  setOfferCountAndValue(attr, "booster_mega_", stats.getCountValueForMegaBoosterOffer(false),
                        stats.getCountValueForMegaBoosterOffer(true));
  setOfferCountAndValue(attr, "off_lvlu_", stats.getCountValueForLevelUpOffer(false),
                        stats.getCountValueForLevelUpOffer(true));
  gtWrapper_->setAttributes(attr);
}

void GroupTestManager::addCards(Inventory& inventory, Json& attr) {
  if (const Text id = inventory.getEquippedWeaponId()) attr.set("eq_w", *id);
  if (const Text id = inventory.getEquippedGearId()) attr.set("eq_g", *id);
  for (const auto& card : inventory.getAllCards()) {
    if (!card->isIncludedInBuild() || !card->isAvailable()) continue;
    attr.set("card_" + card->getId(), card->getLevel());
    if (!card->canEquip()) attr.set("card_b_ac_" + card->getId(), card->boosterGetActivationCount());
  }
}

void GroupTestManager::addLevels(Stats& stats, Json& attr) {
  const auto addNewest = [&](const char* key, LevelType type) {
    if (LevelBinder* level = core_.getNewestLevelForType(type)) attr.set(key, level->getTotalIndex());
  };
  addNewest("nl", LevelType::Normal);
  addNewest("nla", LevelType::Arena);
  addNewest("nlc", LevelType::Challenge);
  attr.set("wl", stats.getWinLoseRatio(nullptr));

  const auto addLevel = [&](const std::string& prefix, LevelBinder& level) {
    attr.set(prefix, level.getTotalIndex());
    attr.set(prefix + "_wl", stats.getWinLoseRatio(&level));
    attr.set(prefix + "_p", stats.getLevelPlaysCount(&level));
  };
  if (currentLevel_) addLevel("curr_lv", *currentLevel_);
  bool completed = false;
  Text difficulty;
  Json boosters;
  if (LevelBinder* last = core_.getLastPlayedLevel(completed, difficulty, boosters)) {
    addLevel("last_lv", *last);
    attr.set("last_lv_c", completed);
    attr.set("last_lv_d", orNull(difficulty));
    for (const auto& [id, level, line] : boosters.entries()) attr.set("last_lv_b_" + id, level);
  }
}

void GroupTestManager::addChestSlotData(ChestSlot slot, Json& attr) {
  const std::string number = std::to_string(static_cast<int>(slot));
  const std::shared_ptr<Chest> chest = core_.getSlotsMaster().getChestAtSlot(slot);
  attr.set("slot_l_" + number, core_.getSlotsMaster().isSlotLocked(slot));
  attr.set("slot_c_" + number, chest ? static_cast<int>(chest->getRarity()) : 0);
  attr.set("slot_t_" + number, chest ? chest->getTier() : 0);
}

// Of the newest world and those before it that have a segment in which levels get harder.
void GroupTestManager::addDifficulties(Stats& stats, Json& attr) {
  LevelBinder* newest = core_.getNewestLevelForType(LevelType::Normal);
  if (!newest) return;
  const auto keyOf = [](WorldBinder& world) { return "w_" + std::to_string(world.getIndex()); };
  WorldBinder& newestWorld = newest->getWorld();
  if (newest->isLevelInMonetizationSegment()) {
    attr.set(keyOf(newestWorld) + "_md2",
             orNull(stats.getDifficultyForLevel(*newest, newestWorld.getMonetizationLevel())));
    if (const Text difficulty = stats.getDifficultyForLevel(*newest, 0)) {
      attr.set(keyOf(newestWorld) + "_d2", *difficulty);
    }
  }
  for (WorldBinder* world = newestWorld.getPrevWorld(); world; world = world->getPrevWorld()) {
    if (world->getMonetizationLevel() < 0) continue;
    LevelBinder& first = *world->getLevels().front();
    attr.set(keyOf(*world) + "_md2", orNull(stats.getDifficultyForLevel(first, world->getMonetizationLevel())));
    attr.set(keyOf(*world) + "_d2", orNull(stats.getDifficultyForLevel(first, 0)));
  }
}

void GroupTestManager::setRarityOfferAttrs(Stats& stats, Json& attr, Rarity rarity) {
  const std::string prefix = "ro_" + std::to_string(static_cast<int>(rarity));
  attr.set(prefix + "_c", stats.getCountValueForRarityOffer(rarity, false));
  attr.set(prefix + "_v", stats.getCountValueForRarityOffer(rarity, true));
}

void GroupTestManager::setOfferCountAndValue(Json& attr, const std::string& prefix, int count, int value) {
  attr.set(prefix + "v", value);
  attr.set(prefix + "c", count);
}

}  // namespace kvlib
