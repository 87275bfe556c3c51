#include "tests/play/Month.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/ICardBooster.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/Stats.h"
#include "GCore/economy/BaseOffer.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/SlotsMaster.h"
#include "GCore/economy/StoreManager.h"
#include "base/Clock.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "game/framework/LevelController.h"
#include "game/levels/GameplayLesson.h"
#include "game/levels/Level.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/store/offers/OfferToDataHelper.h"

using KTV::GameState;
using KTV::Level;
using Lesson = KTV::TutorialMessageType;
using kvlib::ChestSlot;
using kvlib::StoreManager;

namespace {

constexpr double HOUR = 3600, MINUTE = 60;
constexpr struct {
  double hour;  // after his first touch of the day
  int minutes;
} SESSIONS[] = {{0, 8}, {5, 8}, {12, 14}};
constexpr int MOST_LOSSES = 3;  // then he looks for something else until he is stronger
constexpr int WEEKLY_REST = 2;  // days between two sieges

kvlib::GCore& core() { return kvlib::GCore::get(); }
kvlib::Inventory& inventory() { return core().getInventory(); }
kvlib::LevelBinderInterface& binder(const Level& level) { return *level.LevelBinderInterface(); }
bool isOpen(const Level& level) { return !binder(level).isLocked(); }
std::string nameOf(const Level& level) {
  constexpr const char* CAMPAIGNS[] = {"", "_hard", "_insane"};
  return level.name().substr(level.name().find('/') + 1) + CAMPAIGNS[static_cast<int>(core().getCampaignDifficulty())];
}

bool hasModes() {
  kvlib::LevelBinder* newest = core().getNewestLevelForType(kvlib::LevelType::Normal);
  return core().getCampaignDifficulty() != kvlib::CampaignDifficulty::Normal ||
         (newest && newest->getTotalIndex() >= KTV::UIHomeScreen::TOTAL_LEVEL_IX);
}

float damagePerSecond() {
  kvlib::ICard* weapon = inventory().getEquippedWeapon();
  const auto& weapons = KTV::PlayerStats::Instance()->Inventory()->WeaponsByIds();
  const auto found = weapon ? weapons.find(weapon->getId()) : weapons.end();
  return found == weapons.end() ? 0
                                : found->second->GetDamagePerSecond(KTV::CardUpgradePropertyValueType::CurrentLevel);
}

}  // namespace

Month::Month(uint32_t seed, KTV::AutomaticPlayer::Skill skill) : career(seed, skill, Game::Save::AsItIs) {
  career.learnsInHub = true;
  career.learnControls();
}

std::map<std::string, Month::Balance> Month::accounts() {
  kvlib::Stats& stats = core().getStats();
  return {
      {"gold",
       {stats.getGoldAcquired(false) + stats.getGoldAcquired(true), stats.getGoldSpent(), inventory().getGold()}},
      {"crystals",
       {stats.getCrystalsAcquired(false) + stats.getCrystalsAcquired(true), stats.getCrystalsSpent(),
        inventory().getCrystals()}},
      {"tokens",
       {stats.getTokensAcquired(false) + stats.getTokensAcquired(true), stats.getTokensSpent(),
        inventory().getTokens()}},
  };
}

void Month::book(const std::string& name, const std::function<void()>& action) {
  const auto before = accounts();
  action();
  if (GameRun::state() == GameState::Hub) career.hearServer();
  for (const auto& [currency, now] : accounts()) {
    const Balance& then = before.at(currency);
    if (const int in = now.in - then.in) day_.sources[currency + " from " + name] += in;
    if (const int out = now.out - then.out) day_.sources[currency + " for " + name] -= out;
  }
}

Month::Day Month::playDay() {
  ++number_;
  day_ = {};
  lost_.clear();  // who has slept tries again
  const auto before = accounts();
  const std::set<std::string> known = met();
  const double start = base::Clock::steadySeconds();
  const auto restUntil = [&](double hour) {
    const double left = start + hour * HOUR - base::Clock::steadySeconds();
    if (left <= 0) return;
    book("missions", [&] {
      engine::App::get().setPaused(true);
      base::Clock::advance(left);
      engine::App::get().setPaused(false);
      career.game.pass(0.5f);
    });
  };
  for (const auto& session : SESSIONS) {
    restUntil(session.hour);
    const double begin = base::Clock::steadySeconds();
    sessionEnd_ = begin + session.minutes * MINUTE;
    playSession();
    day_.wishedMinutes += session.minutes;
    day_.minutes += static_cast<int>((base::Clock::steadySeconds() - begin) / MINUTE);
  }

  for (const auto& [currency, now] : accounts()) {
    const Balance& then = before.at(currency);
    const Balance& day = day_.money[currency] = {now.in - then.in, now.out - then.out, now.left, then.left};
    EXPECT_EQ(day.before + day.in, day.out + day.left) << currency << " on day " << number_;
  }
  std::ranges::set_difference(met(), known, std::inserter(day_.firstMet, day_.firstMet.end()));
  day_.levelsWon = static_cast<int>(std::ranges::count_if(way_, [](const Step& step) { return step.health > 0; }));
  for (const auto& card : inventory().getAllCards()) day_.cardLevels += card->canEquip() ? card->getLevel() : 0;
  day_.stars = inventory().getTotalStars();
  day_.xp = inventory().getXP();
  day_.medals = inventory().getMedals();
  day_.damagePerSecond = damagePerSecond();
  restUntil(24);
  return day_;
}

std::set<std::string> Month::met() const {
  std::set<std::string> names = hub_.met;
  for (const Lesson each : lessons_) {
    if (KTV::IsUnderstood(each)) names.insert(engine::Enum<Lesson>::nameOf(each));
  }
  return names;
}

std::set<std::string> Month::missed() const {
  std::set<std::string> names = hub_.missed();
  for (const Lesson each : lessons_) {
    if (!KTV::IsUnderstood(each)) names.insert(engine::Enum<Lesson>::nameOf(each));
  }
  return names;
}

void Month::playSession() {
  while (true) {
    arrive();
    const bool isHome = GameRun::state() == GameState::Hub;  // the first levels begin by themselves
    if (isHome) {
      collect();
      spend();
      if (base::Clock::steadySeconds() >= sessionEnd_) return;
    }
    const Choice next = choose();
    if (!next.level) {
      ++day_.did["nothing to do"];
      return;
    }
    play(next);
  }
}

static int closedMissions() {
  const base::Json cycles = core().getFBManager().getCycles();
  return static_cast<int>(std::ranges::count_if(cycles.entries(), [](const auto& cycle) {
    return cycle.value.get(kvlib::FBManager::PREF_C_COMPLETED).asBool();
  }));
}

// What missions have earned comes by itself.
void Month::arrive() {
  book("missions", [&] { hub_.goHome(); });
  const int closed = closedMissions();
  day_.did["mission reward"] += std::max(closed - closedMissions_, 0);  // old ones are forgotten
  closedMissions_ = closed;
  EXPECT_TRUE(career.game.until(
      "hub or level", [] { return GameRun::state() == GameState::Hub || GameRun::state() == GameState::Gameplay; }));
}

void Month::collect() {
  const auto take = [&](const char* from, const char* what, int (HubVisit::*way)()) {
    if (GameRun::state() == GameState::Hub) book(from, [&] { day_.did[what] += (hub_.*way)(); });
  };
  take("chests", "chest", &HubVisit::openChests);
  take("daily rewards", "daily reward", &HubVisit::takeDailyRewards);
  take("store gifts", "store gift", &HubVisit::takeStoreGifts);
  take("timelines", "timeline reward", &HubVisit::walkRoads);
  if (GameRun::state() != GameState::Hub) return;
  hub_.lookAround();
  day_.did["new hero"] += hub_.takeNewHero();
}

void Month::loadStore() {
  const auto isLoaded = std::make_shared<bool>(false);
  core().getStoreManager().getProducts([isLoaded](StoreManager::Catalogue&, const kvlib::Text&) { *isLoaded = true; });
  EXPECT_TRUE(career.game.until("store", [&] { return *isLoaded; }));
}

void Month::spend() {
  const float before = damagePerSecond();
  spendCrystals();
  spendGold();
  if (damagePerSecond() > before * 1.02f) lost_.clear();
}

// What lasts comes first: he saves for it. Then the offers that he can pay easily.
void Month::spendCrystals() {
  const auto buy = [&](const std::string& name, const std::function<bool()>& way) {
    book(name, [&] { day_.did[name] += way(); });
  };
  struct Wish {
    int price;
    std::string name;
    std::function<bool()> way;
  };
  std::vector<Wish> wishes;
  kvlib::SlotsMaster& slots = core().getSlotsMaster();
  for (const ChestSlot slot : {ChestSlot::Slot3, ChestSlot::Slot4}) {
    if (!slots.isSlotLocked(slot)) continue;
    wishes.push_back(
        {slots.getSlotUnlockPriceInCrystals(slot), "chest slot", [this, slot] { return hub_.buyChestPlace(slot); }});
  }
  kvlib::HomeBase& base = core().getHomeBase();
  if (hasModes() && !base.isMaxLevel()) {
    wishes.push_back({base.getNextUpgradePriceInCrystals(), "home base", [this] { return hub_.buildBase(); }});
  }
  std::ranges::stable_sort(wishes, {}, &Wish::price);
  for (const Wish& wish : wishes) {
    if (inventory().getCrystals() < wish.price) break;
    buy(wish.name, wish.way);
  }
  const int saved = wishes.empty() ? 0 : wishes.front().price;
  for (const kvlib::OfferSlot slot : {kvlib::OfferSlot::HomeSlot1, kvlib::OfferSlot::HomeSlot2}) {
    int price = 0;
    core().getOfferManager().getOfferAtSlot(slot, [&](const std::shared_ptr<kvlib::BaseOffer>& offer, bool) {
      const bool hasEnough =
          KTV::OfferToDataHelper::GetOfferCurrencies(*offer).tokens > 0 && inventory().getTokens() > 1000;
      price = hasEnough ? 0 : offer->getPriceInCrystals();
    });
    if (price > 0 && inventory().getCrystals() >= price + saved) buy("offer", [&] { return hub_.takeOffer(slot); });
  }
}

void Month::spendGold() {
  const auto upgrade = [&] { book("upgrades", [&] { day_.did["upgrade"] += hub_.improveCards(); }); };
  upgrade();
  // Copies of cards, from what their next upgrade leaves.
  constexpr const char* STACKS[] = {StoreManager::PRODUCT_CARD_SLOT_1, StoreManager::PRODUCT_CARD_SLOT_2,
                                    StoreManager::PRODUCT_CARD_SLOT_3, StoreManager::PRODUCT_CARD_SLOT_4};
  loadStore();
  const auto isWorthIt = [&](int shelf) {
    const auto stack = core().getStoreManager().getMetaProductFromLoadedProducts(STACKS[shelf]);
    kvlib::ICard* card = stack->product && stack->cardMeta ? &stack->cardMeta->card() : nullptr;
    if (!card || card->isMaxLevel()) return false;
    return inventory().getGold() >= std::stoi(stack->product->price) + card->getUpgradeGoldCost();
  };
  int bought = 0;
  book("cards", [&] { bought = hub_.buyCards(isWorthIt); });
  day_.did["card stack"] += bought;
  if (bought > 0) upgrade();
}

// One of each that helps there, and the better vehicle, as far as his tokens go.
void Month::takeBoosters(Level& level) {
  if (!inventory().boostersAvailable() || level.isBoosterlessLevel()) return;
  const auto type = binder(level).getLevelType();
  std::vector<kvlib::ICard*> cards = inventory().getCardsByType(kvlib::ObjectType::Vehicle, false), wanted;
  std::ranges::reverse(cards);
  std::ranges::copy(inventory().getCardsByType(kvlib::ObjectType::Booster, false), std::back_inserter(cards));
  for (kvlib::ICard* card : cards) {
    const bool hasVehicle = !wanted.empty() && wanted.front()->isVehicle();
    if (!card->isIncludedInBuild() || !core().getInventoryInternal().boosterIsAvailableForLevel(type, *card)) continue;
    if (!(card->isVehicle() && hasVehicle)) wanted.push_back(card);
  }
  book("boosters", [&] { day_.did["booster"] += hub_.takeAlong(wanted); });
}

Month::Choice Month::choose() {
  KTV::LevelController& levels = *KTV::LevelController::Instance();
  const std::vector<Level*> campaign = Career::campaign();
  const auto isHopeful = [&](Level* level) { return isOpen(*level) && lost_[level] < MOST_LOSSES; };
  const auto isNew = [&](Level* level) { return isHopeful(level) && !binder(*level).isComplete(); };
  const auto isDue = [&](const char* mission, int rest) {
    return hasModes() && (!lastPlayed_.contains(mission) || number_ - lastPlayed_[mission] >= rest);
  };
  if (isDue("daily mission", 1)) return {levels.EndlessWorld()->Levels().front(), "daily mission"};
  if (isDue("weekly mission", WEEKLY_REST)) return {levels.DefenseWorld()->Levels().front(), "weekly mission"};
  const auto arcade = [&]() -> Choice {
    for (const auto& [world, name] :
         {std::pair(levels.ChallengesWorld(), "challenge"), std::pair(levels.ArenaWorld(), "arena")}) {
      const auto next = std::ranges::find_if(world->Levels(), isNew);
      if (next != world->Levels().end() && isDue(name, 1)) return {*next, name};
    }
    return {};
  };
  if (const Choice next = arcade(); next.level) return next;  // something else, once a day
  if (const auto next = std::ranges::find_if(campaign, isNew); next != campaign.end()) return {*next, "campaign"};
  const auto lacksStars = [&](Level* level) {
    return isOpen(*level) && lost_[level] == 0 && binder(*level).getStars() < 3;  // one more try a day
  };
  if (const auto next = std::ranges::find_if(campaign, lacksStars); next != campaign.end()) return {*next, "stars"};
  // The best that he can win again: for its chest, while there is room for one, or for the gold that an upgrade lacks.
  const auto best = std::find_if(campaign.rbegin(), campaign.rend(), isHopeful);
  const bool hasRoom = !core().getSlotsMaster().hasChestAtSlot(ChestSlot::Temp);
  const bool lacksGold =
      std::ranges::any_of(inventory().getAllCards(), [](const auto& card) { return card->canUpgrade(); });
  if (best != campaign.rend() && (hasRoom || lacksGold)) return {*best, hasRoom ? "chest hunt" : "gold hunt"};
  // Another try for a better place among his rivals.
  for (const KTV::World* world : {levels.EndlessWorld(), levels.DefenseWorld()}) {
    if (hasModes() && lost_[world->Levels().front()] < MOST_LOSSES) return {world->Levels().front(), "better place"};
  }
  return {};
}

void Month::play(const Choice& choice) {
  Level& level = *choice.level;
  const bool isCampaign = choice.name == "campaign";
  const int stars = binder(level).getStars();
  const Step now{.level = nameOf(level), .day = number_, .damagePerSecond = damagePerSecond()};
  lastPlayed_[choice.name] = number_;
  Career::Outcome outcome;
  if (GameRun::state() == GameState::Hub) {
    hub_.enter(level, [&] {
      const bool isHard = lost_[&level] > 0 || level.LevelType() >= KTV::LevelType::Arena;
      if (isHard || choice.name == "stars") takeBoosters(level);
    });
  }
  engine::Scenes::eachRoot([&](engine::Object& root) {
    for (const auto* each : root.allInChildren<KTV::GameplayLesson>(false)) lessons_.insert(each->Message());
  });
  book("levels", [&] { career.tryOnce(level, outcome); });
  const bool hasGained = choice.name == "stars" ? binder(level).getStars() > stars : outcome.fight.isWon;
  ++day_.did[choice.name + (hasGained ? " won" : " lost")];
  if (!hasGained) ++lost_[&level];
  if (!isCampaign) return;
  if (way_.empty() || way_.back().level != now.level) way_.push_back(now);
  ++way_.back().tries;
  way_.back().day = number_;
  way_.back().damagePerSecond = now.damagePerSecond;
  way_.back().health = outcome.fight.isWon ? outcome.fight.health : 0;
}
