#include "GCore/economy/Timeline.h"

#include <algorithm>
#include <span>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Rounding.h"

namespace kvlib {

namespace {

using Type = TimelineGoodie::GoodieType;
using enum TimelineGoodie::GoodieType;

struct Row {
  int progress;
  Type type;
  int value;            // the number of the chest, the level of gold or card, the rank
  const char* id = "";  // of the card or the trooper
};

constexpr Row XP_GOODIES[] = {
    {0, CardUnlock, 0, Inventory::WEAPON_PISTOL},
    {0, CardUnlock, 0, Inventory::GEAR_GRENADE},
    {50, CardUnlock, 0, Inventory::WEAPON_M16},
    {100, Chest, 1},
    {250, CardUnlock, 0, Inventory::WEAPON_SHOTGUN},
    {250, Rank, 1},
    {300, Gold, 1},
    {400, CardUnlock, 0, Inventory::GEAR_MOLOTOV},
    {550, Chest, 2},
    {750, CardUnlock, 0, Inventory::GEAR_GAS_TANK},
    {1000, Gold, 2},
    {1000, Rank, 2},
    {1800, CardUnlock, 0, Inventory::GEAR_BEAR_TRAP},
    {2700, Chest, 3},
    {3900, CardUnlock, 0, Inventory::WEAPON_REVOLVER},
    {5200, Gold, 3},
    {6500, Chest, 4},
    {8000, CardUnlock, 0, Inventory::WEAPON_BURNER},
    {8000, Rank, 3},
    {10000, Gold, 4},
    {12500, Chest, 5},
    {16000, CardUnlock, 0, Inventory::WEAPON_RIOTGUN},
    {20000, Gold, 5},
    {25000, Chest, 6},
    {32000, CardUnlock, 0, Inventory::WEAPON_SAWGUN},
    {40000, Gold, 6},
    {40000, Rank, 4},
    {50000, Chest, 7},
    {60000, CardUnlock, 0, Inventory::WEAPON_MORTAR},
    {72000, Gold, 7},
    {85000, Chest, 8},
    {100000, CardUnlock, 0, Inventory::GEAR_LASER_MINE},
    {116000, Gold, 8},
    {132000, Chest, 9},
    {132000, Rank, 5},
    {150000, CardUnlock, 0, Inventory::WEAPON_BAZOOKA},
    {200000, Gold, 9},
    {250000, Chest, 10},
    {300000, Gold, 10},
    {350000, Chest, 11},
    {400000, Gold, 11},
    {450000, Chest, 12},
    {500000, Gold, 12},
    {500000, Rank, 6},
};

constexpr Row MEDALS_GOODIES[] = {
    {1, Trooper, 0, Troopers::TROOPER_RIVU},
    {50, CardUpgrade, 2, Inventory::BOOSTER_SPEED},
    {100, Chest, 1},
    {100, Rank, 1},
    {150, CardUpgrade, 2, Inventory::BOOSTER_VEST},
    {225, CardUnlock, 0, Inventory::WEAPON_AK47},
    {300, CardUpgrade, 2, Inventory::BOOSTER_DRONE},
    {375, Chest, 2},
    {450, CardUpgrade, 2, Inventory::BOOSTER_TURRET},
    {550, CardUnlock, 0, Inventory::GEAR_BOMB},
    {650, CardUpgrade, 3, Inventory::BOOSTER_SPEED},
    {750, Chest, 3},
    {750, Rank, 2},
    {850, CardUpgrade, 3, Inventory::BOOSTER_VEST},
    {1000, Trooper, 0, Troopers::TROOPER_BIFF},
    {1150, CardUpgrade, 4, Inventory::BOOSTER_SPEED},
    {1250, Chest, 4},
    {1400, CardUpgrade, 2, Inventory::VEHICLE_TANK},
    {1550, CardUnlock, 0, Inventory::GEAR_DUMMY},
    {1700, CardUpgrade, 4, Inventory::BOOSTER_VEST},
    {1850, Chest, 5},
    {1850, Rank, 3},
    {2000, CardUpgrade, 2, Inventory::VEHICLE_MECH},
    {2175, Trooper, 0, Troopers::TROOPER_BERTA},
    {2350, CardUpgrade, 3, Inventory::BOOSTER_DRONE},
    {2525, Chest, 6},
    {2700, CardUpgrade, 3, Inventory::VEHICLE_TANK},
    {2900, CardUnlock, 0, Inventory::WEAPON_RAILGUN},
    {3100, Chest, 7},
    {3300, CardUpgrade, 3, Inventory::BOOSTER_TURRET},
    {3300, Rank, 4},
    {3500, Trooper, 0, Troopers::TROOPER_RAM},
    {3750, Chest, 8},
    {4000, CardUpgrade, 3, Inventory::VEHICLE_MECH},
    {4250, CardUnlock, 0, Inventory::WEAPON_TESLAGUN},
    {4500, Chest, 9},
    {4800, CardUpgrade, 4, Inventory::BOOSTER_DRONE},
    {5100, Trooper, 0, Troopers::TROOPER_VASKA},
    {5400, Chest, 10},
    {5400, Rank, 5},
    {5700, CardUpgrade, 4, Inventory::VEHICLE_TANK},
    {6000, CardUnlock, 0, Inventory::WEAPON_MINIGUN},
    {6500, Chest, 11},
    {7000, CardUpgrade, 4, Inventory::BOOSTER_TURRET},
    {7500, Trooper, 0, Troopers::TROOPER_K47},
    {8000, Chest, 12},
    {8500, CardUpgrade, 4, Inventory::VEHICLE_MECH},
    {9000, CardUnlock, 0, Inventory::WEAPON_BFG},
    {9000, Rank, 6},
};

std::span<const Row> rowsOf(TimelineType type) {
  switch (type) {
    case TimelineType::XP:
      return XP_GOODIES;
    case TimelineType::Medals:
      return MEDALS_GOODIES;
  }
  throw std::runtime_error("Unknown timeline type: " + std::to_string(static_cast<int>(type)));
}

std::unique_ptr<TimelineGoodie> goodieOf(Timeline& timeline, const Row& row) {
  const auto card = [&]() -> ICard& { return *timeline.getCore().getInventoryInternal().getCardById(Text(row.id)); };
  switch (row.type) {
    case CardUnlock:
      return TimelineGoodie::unlocking(timeline, row.progress, card());
    case Chest: {
      const ChestSlot first =
          timeline.getTimelineType() == TimelineType::XP ? ChestSlot::XPSlot1 : ChestSlot::EventSlot1;
      return TimelineGoodie::chest(timeline, row.progress,
                                   static_cast<ChestSlot>(static_cast<int>(first) + row.value - 1));
    }
    case Gold:
      return TimelineGoodie::withGold(timeline, row.progress, Cifri::timelineGetGoldForLevel(row.value));
    case Trooper:
      return TimelineGoodie::ofTrooper(timeline, row.progress, row.id);
    case CardUpgrade:
      return TimelineGoodie::upgrading(timeline, row.progress, card(), row.value);
    case Rank:
      return TimelineGoodie::withRank(timeline, row.progress, row.value);
  }
  throw std::runtime_error("Unknown goodie type: " + std::to_string(static_cast<int>(row.type)));
}

int progressOf(const Timeline::Goodies& group) { return group.front()->getTimelineProgress(); }

}  // namespace

Timeline::Timeline(GCore& core, Tallyforge& tallyforge, TType type)
    : type_(type), core_(core), tallyforge_(tallyforge) {
  for (const Row& row : rowsOf(type)) {
    if (goodies_.empty() || progressOf(goodies_.back()) != row.progress) goodies_.emplace_back();
    goodies_.back().push_back(goodieOf(*this, row));
  }
}

Timeline::~Timeline() = default;

// --- how far the player is ---

std::string Timeline::getPrefKey() const { return std::string("tml_") + nameOf(type_); }
Json Timeline::getData() { return objectUnder(core_.getTransactionsLog(), getPrefKey()); }
int Timeline::getProgress() { return intIn(getData(), PREF_PROGRESS); }
int Timeline::getUnseenProgress() {
  InventoryInternal& inventory = core_.getInventoryInternal();
  return type_ == TType::XP ? inventory.getXP() : inventory.getMedals();
}
bool Timeline::hasUnseenProgress() { return getProgress() < getUnseenProgress(); }

size_t Timeline::currentGroup() {
  const int progress = getProgress();
  const auto above = std::ranges::find_if(goodies_, [&](const Goodies& group) { return progressOf(group) > progress; });
  return above == goodies_.begin() ? 0 : above - goodies_.begin() - 1;
}

bool Timeline::hasMaxProgress() { return currentGroup() + 1 == goodies_.size(); }

int Timeline::getProgressToNextGoodiePercent(std::vector<TimelineGoodie*>& nextGoodies) {
  nextGoodies.clear();
  if (hasMaxProgress()) return 100;
  const int progress = getProgress(), live = getUnseenProgress();
  int last = 0;
  for (const Goodies& group : goodies_) {
    if (progressOf(group) <= progress) {
      last = progressOf(group);
      continue;
    }
    for (const auto& goodie : group) {
      if (goodie->getType() != Type::Rank && !goodie->isGoodieConsumed()) nextGoodies.push_back(goodie.get());
    }
    if (nextGoodies.empty()) continue;
    const int target = progressOf(group);
    if (live >= target) return 100;
    if (live <= last) return 0;
    return base::roundEven(static_cast<float>(live - last) / static_cast<float>(target - last) * 100.0f);
  }
  return 100;
}

bool Timeline::hasUnopenedGoodies() {
  std::vector<TimelineGoodie*> next;
  return hasUnseenProgress() && !hasMaxProgress() && getProgressToNextGoodiePercent(next) >= 100 && !next.empty();
}

TimelineGoodie* Timeline::findEarliestCardUnlockByRarity(Rarity rarity) {
  for (const Goodies& group : goodies_) {
    for (const auto& goodie : group) {
      if (goodie->getType() == Type::CardUnlock && goodie->getUnlockCard()->getRarity() == rarity) return goodie.get();
    }
  }
  return nullptr;
}

// --- opening ---

std::vector<TimelineGoodieOpenResult> Timeline::setProgressSeen() {
  std::vector<TimelineGoodieOpenResult> opened;
  if (!hasUnseenProgress()) return opened;
  int seen = getUnseenProgress();
  if (hasUnopenedGoodies()) {
    core_.getSlotsMasterInternal().openInDeal([&] { seen = openReached(seen, opened); });
  }
  see(seen);
  return opened;
}

// Opens what the progress has reached and returns how much of it the player has seen then.
int Timeline::openReached(int live, std::vector<TimelineGoodieOpenResult>& opened) {
  size_t i = currentGroup();
  if (goodies_[i].front()->isGoodieConsumed()) ++i;
  for (; i < goodies_.size() && progressOf(goodies_[i]) <= live; ++i) {
    std::vector<TimelineGoodie*> reached;
    for (const auto& goodie : goodies_[i]) {
      if (!goodie->isGoodieConsumed()) reached.push_back(goodie.get());
    }
    // The first chest of the game hides all others while it is shown: theirs wait for the next visit.
    const bool mustWait = std::ranges::any_of(
        reached, [](TimelineGoodie* goodie) { return goodie->getType() == Type::Chest && !goodie->getChest(); });
    if (mustWait) return getProgress();
    getData().set(PREF_PROGRESS, progressOf(goodies_[i]));  // at once: should one fail, none is given again
    for (TimelineGoodie* goodie : reached) opened.push_back(open(*goodie));
  }
  return live;
}

TimelineGoodieOpenResult Timeline::generateOpenGoodieResult(TimelineGoodie& goodie) {
  if (goodie.isGoodieConsumed()) {
    throw std::runtime_error(std::string("WTF? Goodie already consumed, timeline: ") + nameOf(type_) +
                             ", goodieProgress: " + std::to_string(goodie.getTimelineProgress()) +
                             ", currentProgress: " + std::to_string(getProgress()));
  }
  return open(goodie);
}

TimelineGoodieOpenResult Timeline::open(TimelineGoodie& goodie) {
  TimelineGoodieOpenResult result(goodie);
  const auto deal =
      core_.getInventoryInternal().onlyOnce(getPrefKey() + "_" + std::to_string(goodie.getTimelineProgress()));
  switch (goodie.getType()) {
    case Type::CardUnlock: {
      ICard& card = *goodie.getUnlockCard();
      if (!card.isAvailable()) card.upgradeToNextLevel();
      core_.getOfferManager().askWeaponUp(card);
      break;
    }
    case Type::Chest:
      result.getChestOpenResult();
      break;
    case Type::Gold:
      core_.getInventoryInternal().addGold(goodie.getGold(), false, false, false);
      break;
    case Type::Trooper:
      core_.getTroopers().unlock({goodie.getTrooper()});
      break;
    case Type::CardUpgrade: {
      ICard& card = *goodie.getUpgradeCard();
      while (card.getLevel() < goodie.getCardUpgradeLevel()) card.upgradeToNextLevel();
      break;
    }
    case Type::Rank:
      setTimelineRank(goodie.getRank());
      break;
  }
  tallyforge_.addEvent(ProgressEventType::TimelineGoodie, static_cast<int>(type_), goodie.getTimelineProgress(),
                       TimelineGoodie::nameOf(goodie.getType()));
  return result;
}

void Timeline::setProgress() {
  if (hasUnseenProgress()) see(getUnseenProgress());
}

void Timeline::see(int progress) {
  getData().set(PREF_PROGRESS, progress);
  core_.getTransactionsLog().commit();
}

bool Timeline::initialSetup() {
  bool hasGranted = false;
  if (progressOf(goodies_.front()) != 0) return false;
  for (const auto& goodie : goodies_.front()) {
    if (goodie->getType() != Type::CardUnlock || goodie->getUnlockCard()->isAvailable()) continue;
    goodie->getUnlockCard()->upgradeToNextLevel();
    hasGranted = true;
  }
  return hasGranted;
}

// --- the rank that the game server knows ---

int Timeline::getTimelineRank() { return intIn(getData(), PREF_RANK); }
int Timeline::getServerRank() { return intIn(getData(), PREF_SERVER_RANK); }

void Timeline::setTimelineRank(int rank) {
  getData().set(PREF_RANK, rank);
  checkServerRank();
}

void Timeline::checkServerRank() {
  if (!inReq_ && getTimelineRank() != getServerRank()) setServerRank(getTimelineRank());
}

void Timeline::setServerRank(int rank) {
  inReq_ = true;
  tallyforge_.saveTimelineRank(type_, rank, [this, rank](bool status) {
    inReq_ = false;
    if (!status) return;
    getData().set(PREF_SERVER_RANK, rank);
    core_.getTransactionsLog().commit();
  });
}

void Timeline::merge(const Json& newData) {
  Json data = getData();
  for (const auto& [key, value, line] : newData.entries()) {
    if (data.has(key) && (key == PREF_PROGRESS || key == PREF_RANK || key == PREF_SERVER_RANK)) {
      NativeComm::storage2::CloudStorage2::mergeBiggerInt(data, key, value);
    } else {
      data.set(key, value);
    }
  }
}

}  // namespace kvlib
