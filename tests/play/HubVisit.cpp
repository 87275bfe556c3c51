#include "tests/play/HubVisit.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/RejimManager.h"
#include "GCore/core/Stats.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/SlotsMaster.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"
#include "base/Tasks.h"
#include "engine/core/Assets.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/player/PlayerSkin.h"
#include "tests/play/Career.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/framework/ScreenBase.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/SkinAccessTile.h"
#include "ui/framework/widgets/UILevelSelectButton.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapObject.h"
#include "ui/home/map/MapObjectLevels.h"

using kvlib::ChestSlot;
using kvlib::ObjectType;
using Mode = kvlib::RejimManager::RejimiType;

namespace {

constexpr float LOOK = 0.25f;  // seconds between two looks at the screen
constexpr int PATIENCE = 80;   // looks
constexpr int CALM = 5;        // looks at home: what waited for him comes by then

kvlib::GCore& core() { return kvlib::GCore::get(); }
KTV::UIInstanceMain& screens() { return *engine::Assets::only<KTV::UIInstanceMain>(); }

bool hasFreePlace() {
  kvlib::SlotsMaster& slots = core().getSlotsMaster();
  constexpr ChestSlot PLACES[] = {ChestSlot::Slot1, ChestSlot::Slot2, ChestSlot::Slot3, ChestSlot::Slot4};
  return std::ranges::any_of(PLACES,
                             [&](ChestSlot each) { return !slots.isSlotLocked(each) && !slots.hasChestAtSlot(each); });
}

bool canImprove(kvlib::ICard& card) {
  return card.isAvailable() && card.canUpgrade() && core().getInventory().getGold() >= card.getUpgradeGoldCost();
}

}  // namespace

// --- looking ---

std::string HubVisit::settle() {
  for (int i = 0; i < PATIENCE; ++i) {
    base::Tasks::waitUntilIdle();  // the server has answered
    game_.pass(LOOK);
    if (GameRun::state() != KTV::GameState::Hub) return {};
    const KTV::ScreenManagerBase* manager = screens().Manager();
    const KTV::ScreenBase* top = manager ? manager->GetScreenOnTop() : nullptr;
    if (!top || manager->IsAnyScreenAnimating() || !(top->IsInteractable() || GameRun::find("Arrow"))) continue;
    met.insert(top->object().name());
    return top->object().name();
  }
  const KTV::ScreenBase* top = screens().Manager() ? screens().Manager()->GetScreenOnTop() : nullptr;
  ADD_FAILURE() << "He waits in vain at " << (top ? top->object().name() : "a screen without a name");
  return {};
}

bool HubVisit::waitFor(const std::string& screen) {
  for (int i = 0; i < PATIENCE / 4; ++i) {
    const std::string top = settle();
    if (top == screen) return true;
    if (top.empty()) return false;
  }
  return false;
}

std::set<std::string> HubVisit::missed() const {
  std::set<std::string> names;
  for (const KTV::ScreenBase* screen : screens().Manager()->object().allInChildren<KTV::ScreenBase>()) {
    if (!met.contains(screen->object().name())) names.insert(screen->object().name());
  }
  return names;
}

// --- and touching ---

bool HubVisit::press(const std::string& button, const std::string& place) {
  if (!game_.press(button, place)) return false;
  settle();
  return true;
}

bool HubVisit::open(const std::string& button, const std::string& screen) {
  return game_.press(button) && waitFor(screen);
}

// One step back or on from whatever is open.
void HubVisit::leave() {
  for (const char* button : {"Home", "GoHome", "On", "Go", "Tap", "Next", "Yes", "Close", "Back"}) {
    if (game_.press(button)) return;
  }
}

void HubVisit::backTo(const std::string& screen) {
  for (int i = 0; i < PATIENCE; ++i) {
    const std::string top = settle();
    if (top == screen || top.empty() || top == "Home") return;
    leave();
  }
}

bool HubVisit::goHome() {
  int calm = 0;
  std::string top;
  for (int i = 0; i < 5 * PATIENCE; ++i) {
    top = settle();
    if (top.empty()) return false;
    if (game_.tapArrow()) {
      calm = 0;
    } else if (top != "Home") {
      calm = 0;
      leave();
    } else if (++calm == CALM) {
      return true;
    }
  }
  ADD_FAILURE() << "There is no way home from " << top;
  game_.savePicture("no_way_home");
  return false;
}

// --- what waits for him ---

int HubVisit::openChests() {
  int opened = 0;
  for (int i = 0; i < 20; ++i) {
    if (game_.press("Open")) {
      opened += waitFor("OpenChest");
      while (watchesVideos && settle() == "OpenChest" && !press("Advert")) leave();
      if (!goHome()) return opened;
    } else if (!(hasFreePlace() && press("Take")) && !press("Unlock")) {
      return opened;
    }
  }
  return opened;
}

int HubVisit::takeDailyRewards() {
  if (!open("Daily", "Daily")) return 0;
  int taken = 0;
  while (taken < 6 && (press("Take") || press("Open"))) {
    ++taken;
    game_.pass(1);  // they are counted up
    backTo("Daily");
  }
  goHome();
  return taken;
}

int HubVisit::takeStoreGifts() {
  if (!open("Store", "Store")) return 0;
  int taken = 0;
  for (const char* shelf : {"CrystalsTab", "GoldTab"}) {
    press(shelf);
    game_.pass(1);
    if (!press("Buy", "store/FreeWare")) continue;
    ++taken;
    backTo("Store");
  }
  goHome();
  return taken;
}

int HubVisit::walkRoads() {
  int taken = 0;
  for (const auto& [bar, road] :
       {std::pair("Xp", &core().getXPTimeline()), std::pair("Medals", &core().getMedalsTimeline())}) {
    if (!road->hasUnopenedGoodies() || !open(bar, "Timeline")) continue;
    for (int calm = 0; calm < CALM;) {
      const std::string top = settle();
      if (top.empty()) return taken;
      calm = top == "Timeline" ? calm + 1 : 0;
      if (top == "Timeline") continue;
      taken += top == "TimelineClaim" || top == "Rewards";
      leave();
    }
    goHome();
  }
  return taken;
}

void HubVisit::lookAround() {
  for (const char* button : {"Map", "Heroes", "Settings", "Best"}) {
    if (opened_.contains(button) || !game_.press(button)) continue;
    opened_.insert(button);
    if (settle() == "Skins") openHero(core().getTroopers().getCurrentTrooper());
    goHome();
  }
  if (!met.contains("ChestDetails") && press("Press", "Slot1")) goHome();
}

bool HubVisit::openHero(const std::string& hero) {
  for (auto* tile : screens().Screens().Get<KTV::UISkinksScreen>()->object().allInChildren<KTV::SkinAccessTile>()) {
    if (tile->PlayerSkin()->TrooperId() != hero) continue;
    game_.tap(tile->object());
    return waitFor("SkinDetails");
  }
  return false;
}

bool HubVisit::takeNewHero() {
  kvlib::Troopers& troopers = core().getTroopers();
  const std::string now = troopers.getCurrentTrooper();
  opened_.insert(now);
  constexpr const char* HEROES[] = {kvlib::Troopers::TROOPER_RIVU,  kvlib::Troopers::TROOPER_BIFF,
                                    kvlib::Troopers::TROOPER_BERTA, kvlib::Troopers::TROOPER_RAM,
                                    kvlib::Troopers::TROOPER_VASKA, kvlib::Troopers::TROOPER_K47};
  for (const std::string hero : HEROES) {
    if (troopers.isLocked(hero) || opened_.contains(hero) || !open("Heroes", "Skins")) continue;
    if (openHero(hero)) press("Choose");
    goHome();
    break;
  }
  return troopers.getCurrentTrooper() != now;
}

// --- what he buys ---

// What a button says last, after the picture of the currency: "<sprite=3> 1,200".
static int priceOn(const engine::Object& button) {
  const std::string text = button.allInChildren<engine::Label>(false).back()->text();
  int price = 0;
  for (const char each : text.substr(text.find('>') + 1)) {
    if (std::isdigit(each)) price = price * 10 + each - '0';
  }
  return price;
}

// And says yes, if he is asked. It takes what it says.
bool HubVisit::pay(const std::string& button, const std::string& place) {
  engine::Object* found = game_.findButton(button, place);
  if (!found) return false;
  const auto spent = [] {
    kvlib::Stats& stats = core().getStats();
    return stats.getGoldSpent() + stats.getCrystalsSpent() + stats.getTokensSpent();
  };
  const int price = priceOn(*found), before = spent();
  game_.tap(*found);
  if (settle() == "Confirm") press("Yes");
  EXPECT_EQ(spent() - before, price) << "by " << button << " " << place;
  return true;
}

bool HubVisit::buyChestPlace(ChestSlot slot) {
  pay("Buy", slot == ChestSlot::Slot3 ? "Slot3" : "Slot4");
  goHome();
  return !core().getSlotsMaster().isSlotLocked(slot);
}

bool HubVisit::buildBase() {
  const int level = core().getHomeBase().getLevel();
  chooseMode(Mode::DefendYourHome);  // only who defends it can go there
  if (open("Base", "BaseDetails")) pay("Build");
  goHome();
  return core().getHomeBase().getLevel() > level;
}

bool HubVisit::takeOffer(kvlib::OfferSlot slot) {
  const bool isTaken = pay("Buy", slot == kvlib::OfferSlot::HomeSlot1 ? "First" : "Second");
  goHome();
  return isTaken;
}

bool HubVisit::openStoreChest() {
  constexpr const char* SHELF = "store/ChestWare";
  if (!open("Store", "Store")) return false;
  for (int i = 0; i < PATIENCE && !game_.findButton("Touch", SHELF); ++i) press("ChestsTab");
  if (!press("Open", SHELF) && press("Touch", SHELF)) pay("BuyStore");
  backTo("OpenChest");
  const bool isOpened = GameRun::isOpen("OpenChest");
  goHome();
  return isOpened;
}

bool HubVisit::buyTokens() {
  if (open("Store", "Store")) press("TokensTab");
  game_.pass(1);
  const bool isBought = pay("Buy", "Tokens");
  goHome();
  return isBought;
}

int HubVisit::buyCards(const std::function<bool(int)>& isWorthIt) {
  constexpr const char* SHELVES[] = {"First", "Second", "Third", "Fourth"};
  int bought = 0;
  bool isThere = false;
  for (int shelf = 3; shelf >= 0; --shelf) {
    while (bought < 20 && isWorthIt(shelf)) {
      if (!isThere && !(isThere = open("Store", "Store"))) return bought;
      if (!pay("Buy", SHELVES[shelf])) break;
      ++bought;
      backTo("Store");
    }
  }
  if (isThere) goHome();
  return bought;
}

int HubVisit::takeAlong(const std::vector<kvlib::ICard*>& boosters, const std::string& pack) {
  static const std::map<std::string, const char*> PLACES = {{"b_sp", "Fast"},   {"b_ve", "Vest"}, {"b_dro", "Drone"},
                                                            {"b_tu", "Turret"}, {"v_t", "Tank"},  {"v_me", "Mech"}};
  int taken = 0;
  for (kvlib::ICard* card : boosters) {
    const std::string place = PLACES.at(card->getId());
    if (card->boosterIsActive() || !game_.press(place)) continue;
    if (settle() == "BoosterCardDetails") {
      if (core().getInventory().getTokens() >= card->boosterGetCostInTokens()) pay(pack);
      backTo("Boosters");
      if (!card->boosterIsActive() && card->boosterCanActivate()) press(place);
    }
    taken += card->boosterIsActive();
  }
  return taken;
}

// --- his cards ---

// He pushes the shelves until he sees it.
bool HubVisit::openCard(kvlib::ICard& card) {
  engine::Object& tile = screens().Screens().Get<KTV::UIInventoryScreen>()->GetCardAccessTile(card.getId())->object();
  const engine::UiRect& rect = engine::UiRect::of(tile);
  const engine::Camera& camera = *rect.canvas()->camera();
  const auto y = [&] { return camera.worldToScreen(rect.worldCentre()).y; };
  for (int i = 0; i < 20 && (y() < 200 || y() > 620); ++i) {
    const float way = std::clamp(400 - y(), -300.0f, 300.0f);
    engine::Input& input = *engine::Input::get();
    input.touchDown(0, {900, 400 - way / 2});
    for (int step = 1; step <= 10; ++step) {
      game_.pass(0.04f);
      input.touchMove(0, {900, 400 - way / 2 + way * static_cast<float>(step) / 10});
    }
    game_.pass(0.2f);
    input.touchUp(0);
    game_.pass(0.5f);
  }
  game_.tap(tile);
  return waitFor("CardDetails");
}

int HubVisit::improveCards() {
  int improved = 0;
  for (const auto& [shelf, type] : {std::pair("Weapons", ObjectType::Weapon), std::pair("Gear", ObjectType::Gear)}) {
    std::vector<kvlib::ICard*> cards = core().getInventory().getCardsByType(type, false);
    std::ranges::stable_partition(cards, [](kvlib::ICard* card) { return card->isEquipped(); });  // these first
    kvlib::ICard* best = Career::bestCard(type);
    if (std::ranges::none_of(cards, [](kvlib::ICard* card) { return canImprove(*card); }) && best->isEquipped())
      continue;
    if (!open(shelf, "Inventory")) continue;
    for (kvlib::ICard* card : cards) {
      if (!canImprove(*card) || !openCard(*card)) continue;
      for (int level = card->getLevel(); canImprove(*card) && pay("Upgrade") && card->getLevel() > level;) {
        level = card->getLevel();
        ++improved;
        game_.pass(1);
      }
      backTo("Inventory");
    }
    kvlib::ICard* chosen = Career::bestCard(type);
    if (!chosen->isEquipped() && openCard(*chosen)) press("Equip");
    goHome();
  }
  return improved;
}

// --- into a level ---

void HubVisit::chooseMode(Mode mode) {
  if (core().getRejimManager().getCurrentRejim() == mode || !open("Modes", "Modes")) return;
  press(mode == Mode::EnemyTerritories ? "Endless" : mode == Mode::DefendYourHome ? "Defence" : "Campaign");
  goHome();
}

// On the map of the country, or on one of its islands.
void HubVisit::chooseLevel(KTV::Level& level) {
  KTV::Map& map = *KTV::Map::GetMap();
  const KTV::World* world = KTV::LevelController::Instance()->GetWorldById(level.LevelBinderInterface()->getWorldId());
  for (KTV::MapObject* island : map.object().allInChildren<KTV::MapObject>()) {
    const KTV::MapObjectLevels* levels = island->MapObjectLevels();
    if (!levels || levels->World() != world) continue;
    if (!map.SelectedWorld()) return game_.tap(*island->object().find("Touch"));
    if (map.SelectedWorld() != world) return void(game_.press("Map"));
    if (map.SelectedLevelIx() == level.LevelIndex()) return void(game_.press("Play"));
    return game_.tap(levels->LevelButtons().at(static_cast<size_t>(level.LevelIndex()))->object());
  }
}

bool HubVisit::enter(KTV::Level& level, const std::function<void()>& prepare) {
  const KTV::LevelType type = level.LevelType();
  const bool isChallenge = type == KTV::LevelType::Challenge, isArcade = isChallenge || type == KTV::LevelType::Arena;
  chooseMode(type == KTV::LevelType::Endless   ? Mode::EnemyTerritories
             : type == KTV::LevelType::Defense ? Mode::DefendYourHome
                                               : Mode::Campaign);
  std::string way;
  for (int i = 0; i < PATIENCE; ++i) {
    const std::string top = settle();
    if (top.empty()) break;
    way += " " + top;
    if (game_.tapArrow()) continue;
    if (top == "WorldMap" || top == "WorldMapDetails") {
      chooseLevel(level);
    } else if (top == "ArcadeMap") {
      game_.tap(*GameRun::find(isChallenge ? "Challenges" : "Arena")->find("Touch"));
    } else if (isArcade && (top == "Home" || top == "Modes")) {
      game_.press(top == "Home" ? "Modes" : "Arcade");
    } else if (top == "Home" || top == "Boosters" || top == "ArcadeMapDetails") {
      if (top == "Boosters" && prepare) prepare();
      game_.press("Play");
    } else {
      leave();
    }
  }
  if (game_.until("start of the level", [] { return GameRun::state() == KTV::GameState::Gameplay; })) return true;
  ADD_FAILURE() << "His way to " << level.name() << " was" << way;
  game_.savePicture("no_way_into_" + level.name().substr(level.name().find('/') + 1));
  return false;
}

bool HubVisit::tryAgain(const std::function<void()>& prepare) {
  for (int i = 0; i < PATIENCE && !press("Again"); ++i) press("Tap");
  if (prepare && waitFor("Boosters")) prepare();
  game_.press("Play");
  return game_.until("another try", [] { return GameRun::state() == KTV::GameState::Gameplay; });
}
