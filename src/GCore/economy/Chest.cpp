#include "GCore/economy/Chest.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "base/Crypto.h"

namespace kvlib {

namespace {

bool isBetween(ChestSlot slot, ChestSlot first, ChestSlot last) { return first <= slot && slot <= last; }

}  // namespace

Chest::Chest(Json record) : tempData_(std::move(record)) {}

Chest::Chest(SlotsMasterInternal& master, ChestSlot slot, ChestDescription description, Json record)
    : slot_(slot), master_(&master), tempData_(std::move(record)), description_(description) {}

Chest::Chest(ChestSlot slot, FBManager& fbManager) : slot_(slot) {
  for (const MissionType type : {MissionType::Daily, MissionType::Weekly}) {
    int endTime = 0, minMedals = 0;
    totalMedals_ += fbManager.getMedalsForOldestNonCompletedCycle(type, endTime, minMedals);
    if (endTime <= 0) continue;
    totalMinMedals_ += minMedals;
    if (medalsEndTimeInSecs_ == 0 || endTime < medalsEndTimeInSecs_) medalsEndTimeInSecs_ = endTime;
  }
}

// --- the record ---

Json Chest::getData() {
  if (!tempData_.isNull() || !master_) return tempData_;
  return master_->getSlotData(slot_, description_);
}

std::string Chest::getId() { return textIn(getData(), PREF_ID).value_or(""); }
int Chest::getTier() { return intIn(getData(), PREF_TIER); }
int Chest::getGold() { return intIn(getData(), PREF_GOLD); }
int Chest::getCrystals() { return intIn(getData(), PREF_CRYSTALS); }
int Chest::getTokens() { return intIn(getData(), PREF_TOKENS); }
Json Chest::getSlotsData() { return getData().get(PREF_SLOTS_DATA); }
int Chest::getAdsCount() { return intIn(getData(), PREF_ADS_COUNT); }
int Chest::getAdsLastTimeView() { return intIn(getData(), PREF_ADS_LAST_TIME); }
int Chest::getStartTimeInSeconds() { return intIn(getData(), PREF_START_TIME); }
double Chest::getStartTime() { return NativeComm::util::Conv::s2DateTime(getStartTimeInSeconds()); }

Rarity Chest::getRarity() { return rarityOf(getData().get(PREF_RARITY)); }

void Chest::getGoldRange(int& min, int& max) {
  const Json data = getData();
  min = intIn(data, PREF_GOLD_MIN);
  max = intIn(data, PREF_GOLD_MAX);
}

void Chest::getTokensRange(int& min, int& max) {
  const Json data = getData();
  min = intIn(data, PREF_TOKENS_MIN);
  max = intIn(data, PREF_TOKENS_MAX);
}

bool Chest::isValid() { return getData().isObject(); }
bool Chest::isSame(Chest& other) { return getId() == other.getId(); }
bool Chest::isFirstChestFromLevel() { return getData().has(PREF_IS_FIRST_CHEST_FROM_LEVEL); }
bool Chest::isChestRarityAvailable() { return master_ && master_->isRarityAvailable(getRarity()); }

std::vector<ChestDistribution> Chest::getDistributions() {
  return master_ ? master_->getChestDistributions(*this) : std::vector<ChestDistribution>();
}

// --- kinds ---

bool Chest::isStarChest() const { return slot_ == ChestSlot::Star; }
bool Chest::isEventChest() const { return slot_ == ChestSlot::Medal; }
bool Chest::isXPChest() const { return SlotsMasterInternal::isXPSlot(slot_); }
bool Chest::isMedalsChest() const { return SlotsMasterInternal::isMedalsSlot(slot_); }
bool Chest::isDailyManagedChest() const { return slot_ == ChestSlot::Daily2; }
bool Chest::isStoreManagedChest() const {
  return SlotsMasterInternal::isStoreOfferSlot(slot_) || isBetween(slot_, ChestSlot::Store1, ChestSlot::Store4) ||
         isBetween(slot_, ChestSlot::MapSlot1, ChestSlot::MapSlot2);
}
bool Chest::isHandedOut() const {
  return isMedalsChest() || isDailyManagedChest() || isEventChest() || isStoreManagedChest() || isXPChest();
}

bool Chest::isRankUpChest() { return !isHandedOut() && getData().has(PREF_RANK_CARDS); }
bool Chest::isTutorialChest() { return !isHandedOut() && (getData().has(PREF_TUTORIAL_CHEST) || isTutorial2Chest()); }

bool Chest::isTutorial2Chest() { return newestEarlyLevel() == TUTORIAL_LEVEL_INDEX; }

int Chest::newestEarlyLevel() {
  if (!master_) return NO_LEVEL;
  GCore& core = master_->getCore();
  if (core.getCampaignDifficulty() != CampaignDifficulty::Normal || core.isTutorialOldUser()) return NO_LEVEL;
  LevelBinder* newest = core.getNewestLevelForType(LevelType::Normal);
  return newest ? newest->getTotalIndex() : NO_LEVEL;
}

bool Chest::hasNoTimer() { return isHandedOut() || isStarChest() || isRankUpChest(); }
bool Chest::hasStartedTimer() { return hasNoTimer() || getData().has(PREF_START_TIME); }

bool Chest::isStoreChestReadyForOpen() {
  return SlotsMasterInternal::isStoreOfferSlot(slot_) || isBetween(slot_, ChestSlot::MapSlot1, ChestSlot::MapSlot2) ||
         getData().has(PREF_STORE_CHEST_READY);
}

// --- the timer ---

int Chest::getTotalSecondsToUnlock() {
  if (isTutorialChest() && !isTutorial2Chest()) return TUTORIAL_CHEST_UNLOCK_SECONDS;
  return static_cast<int>(Cifri::chestsGetHoursToUnlock(isFirstChestFromLevel(), *this) * 60.0f * 60.0f);
}

int Chest::getCurrentAdTimeReductionInSeconds() { return ADS_TIME_REDUCTION_SECONDS * getAdsCount(); }
int Chest::getSecondsToUnlock() { return getTotalSecondsToUnlock() - getCurrentAdTimeReductionInSeconds(); }
double Chest::getUnlockTime() { return getStartTime() + getTotalSecondsToUnlock(); }

Seconds Chest::getTimeLeft() {
  const int64_t now = Tallyforge::getTimeSinceEpoch();
  if (isEventChest()) return static_cast<Seconds>(std::max<int64_t>(0, medalsEndTimeInSecs_ - now));
  if (hasNoTimer() || !hasStartedTimer()) return 0;
  const int64_t elapsed = now - getStartTimeInSeconds();
  const int total = getTotalSecondsToUnlock();
  if (elapsed < 0 || elapsed >= total) return 0;
  return static_cast<Seconds>(std::max<int64_t>(0, total - elapsed - getCurrentAdTimeReductionInSeconds()));
}

void Chest::setStartTimeOffset(int offTime) {
  getData().set(PREF_START_TIME, Tallyforge::getTimeSinceEpoch() + offTime - getSecondsToUnlock());
}

void Chest::editorEnableTimer() { getData().set(PREF_START_TIME, Tallyforge::getTimeSinceEpoch()); }

void Chest::tutorialChestResetTimer() {
  if (!isTutorialChest()) throw std::runtime_error("Must be a tutorial chest");
  getData().remove(PREF_START_TIME);
}

bool Chest::canStartTimer() { return !isStarChest() && master_ && master_->canStartTimer(); }

void Chest::startTimer(Action<bool> done) {
  if (!canStartTimer()) throw std::runtime_error("There is another chest with a started timer");
  if (slot_ == ChestSlot::Temp) throw std::runtime_error("Can't start chest timer on Temp slot");
  if (isHandedOut()) throw std::runtime_error("Can't start timer on Store/Daily/XP/Event chests");
  if (!isValid()) return done(false);  // opened or given up since the player saw it
  master_->startChestTimer(shared_from_this(), std::move(done));
}

// --- ads that shorten the wait ---

void Chest::setAdsLastTimeView(int offset) {
  getData().set(PREF_ADS_LAST_TIME, Tallyforge::getTimeSinceEpoch() - offset);
}

Seconds Chest::getNextAdTimeLeft() {
  const int count = getAdsCount();
  if (count == 0 || count % 2 != 0) return 0;
  const int64_t since = int64_t{Tallyforge::getTimeSinceEpoch()} - getAdsLastTimeView();
  if (since < 0) return 0;  // by a clock that was ahead
  return static_cast<Seconds>(std::max<int64_t>(0, ADS_TIME_INTERVAL_SECONDS - since));
}

void Chest::watchAd(Action<bool> done) {
  if (!isValid() || getNextAdTimeLeft() > 0) return done(false);
  const int count = getAdsCount();
  const std::string id = getId();
  const auto onWatched = [self = shared_from_this(), id, count, done](bool ok, int offset) {
    if (self->getId() != id) {  // opened meanwhile, and the next chest may be in its place
      done(false);
      return false;
    }
    if (ok) {
      self->getData().set(PREF_ADS_COUNT, count + 1);
      self->setAdsLastTimeView(0);
    } else if (offset != 0) {  // the pause that the server still asks for
      self->setAdsLastTimeView(ADS_TIME_INTERVAL_SECONDS - offset);
    }
    done(ok);
    return ok || offset != 0;
  };
  master_->watchAd(id, count % 2 == 0, ADS_TIME_INTERVAL_SECONDS, count > 0, count, onWatched);
}

// --- opening ---

int Chest::getOpenPriceInCrystals() {
  const int newest = newestEarlyLevel();
  if (newest != NO_LEVEL && newest <= TUTORIAL_LEVEL_INDEX && getRarity() <= Rarity::Epic) {
    return static_cast<int>(getRarity()) + 1;
  }
  const Seconds left = getTimeLeft();
  if (left <= 0) return 0;
  const int total = getTotalSecondsToUnlock();
  const int segments = total / TIME_PER_SEGMENT;
  const float fraction = static_cast<float>(left / total);
  const float remaining = std::ceil(static_cast<float>(segments) * fraction);
  const int full = Cifri::chestsGetCrystalsToUnlock(isFirstChestFromLevel(), *this);
  if (static_cast<int>(remaining) == segments) return full;
  return static_cast<int>(std::ceil(static_cast<float>(full) / static_cast<float>(segments) * remaining));
}

bool Chest::canOpenChestOnTempSlotWithCrystals() {
  return slot_ == ChestSlot::Temp && getRarity() != Rarity::Common && master_ && master_->checkAllSlotsHaveChests();
}

int Chest::getTempSlotOpenPriceInCrystals() { return Cifri::chestsGetCrystalsToUnlock(isFirstChestFromLevel(), *this); }

void Chest::openChest(OpenCallback done) {
  if (!isEventChest() && !isValid()) return done(false, nullptr);  // opened since the player saw it
  if (!hasStartedTimer()) throw std::runtime_error("Timer has not been started");
  if (const Seconds left = getTimeLeft(); left > 0) {
    throw std::runtime_error("There is still " + base::writeJson(left) + " seconds left");
  }
  if (isStarChest() && !canOpenStarChest()) {
    throw std::runtime_error(
        "Not enough stars to open star chest. Stars: " + std::to_string(starChestGetCurrentStars()) +
        ", required: " + std::to_string(starChestGetRequiredStars()));
  }
  if (isEventChest()) throw std::runtime_error("Event chest can not be opened manually");
  if (isStoreManagedChest() && !isStoreChestReadyForOpen()) {
    throw std::runtime_error("Store managed chest is not ready to be opened. Did you make a purchase first?");
  }
  master_->chestOpen(shared_from_this(), std::move(done));
}

void Chest::openChestWithCrystals(CrystalsCallback done) {
  if (canOpenChestOnTempSlotWithCrystals()) {
    return master_->chestOpenCrystals(shared_from_this(), getTempSlotOpenPriceInCrystals(), 0, std::move(done));
  }
  if (!hasStartedTimer()) throw std::runtime_error("Timer has not been started");
  const int price = getOpenPriceInCrystals();
  if (price != 0) {
    const int reduction = static_cast<int>(std::ceil(getTimeLeft())) + 2;
    return master_->chestOpenCrystals(shared_from_this(), price, reduction, std::move(done));
  }
  openChest([done = std::move(done)](bool status, std::shared_ptr<ChestOpenResult> result) {
    done(status, QuickPurchase::create(nullptr, 0, PurchaseCurrency::Crystals, "", [](auto&) { return true; }),
         std::move(result));
  });
}

// --- star, medal and timeline chests ---

int Chest::getStarChestStarsToUnlock(int tier) {
  constexpr int STARS[] = {10, 30, 60, 90, 120, 156, 192};
  return tier >= 1 && tier <= 7 ? STARS[tier - 1] : 192;
}
int Chest::starChestGetRequiredStars() { return getStarChestStarsToUnlock(getTier()); }
int Chest::starChestGetCurrentStars() { return master_ ? master_->getTotalStars() : 0; }
bool Chest::starChestIsOutOfReach() {
  return master_ && !canOpenStarChest() && starChestGetRequiredStars() > master_->getMostStars();
}
bool Chest::canOpenStarChest() { return starChestGetCurrentStars() >= starChestGetRequiredStars(); }

void Chest::getMedalsRange(int& min, int& max) {
  if (!isEventChest()) throw std::runtime_error("Chest is not an Event chest");
  min = totalMinMedals_;
  max = totalMedals_;
}

int Chest::getChestLevel() {
  if (isXPChest()) return SlotsMasterInternal::getXPChestLevelFromSlot(slot_);
  if (isMedalsChest()) return SlotsMasterInternal::getEventChestLevelFromSlot(slot_);
  throw std::runtime_error("Chest must be XP chest or Event chest");
}

// --- making records ---

std::shared_ptr<Chest> Chest::createOpenableCopy() {
  auto copy = std::make_shared<Chest>(*master_, slot_, description_, getData().copy());
  copy->isCopy_ = true;
  return copy;
}

void Chest::setStoreChestReady() { getData().set(PREF_STORE_CHEST_READY, true); }

Json Chest::createChestData(const Contents& contents, bool firstLevelTutorial, bool isFirstChestFromLevel) {
  Json data = Json::object({{PREF_ID, base::newUuid()},
                            {PREF_RARITY, static_cast<int>(contents.rarity)},
                            {PREF_TIER, contents.tier},
                            {PREF_GOLD, contents.gold},
                            {PREF_SLOTS_DATA, contents.slotsData},
                            {PREF_GOLD_MIN, contents.minGold},
                            {PREF_GOLD_MAX, contents.maxGold},
                            {PREF_TOKENS, contents.tokens},
                            {PREF_TOKENS_MIN, contents.minTokens},
                            {PREF_TOKENS_MAX, contents.maxTokens}});
  if (contents.crystals > 0) data.set(PREF_CRYSTALS, contents.crystals);
  if (firstLevelTutorial) data.set(PREF_TUTORIAL_CHEST, 1);
  if (isFirstChestFromLevel) data.set(PREF_IS_FIRST_CHEST_FROM_LEVEL, 1);
  return data;
}

std::string Chest::getParams() {
  Json params = getData().copy();
  params.remove(PREF_ID);
  params.set(PREF_START_TIME, Tallyforge::getTimeSinceEpoch());
  return base::writeJson(params);
}

void Chest::updateParamsData(Json& prms, const std::string& id, Chest* c) {
  prms.set(PREF_ID, id);
  if (!c) return;
  if (const int count = c->getAdsCount(); count > 0) prms.set(PREF_ADS_COUNT, count);
  if (const int lastView = c->getAdsLastTimeView(); lastView != 0) prms.set(PREF_ADS_LAST_TIME, lastView);
  if (c->getData().has(PREF_UNLISTED)) prms.set(PREF_UNLISTED, true);
}

}  // namespace kvlib
