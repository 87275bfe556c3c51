#include "tests/play/Career.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/SlotsMaster.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"
#include "base/Clock.h"
#include "base/Tasks.h"
#include "engine/core/Assets.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TouchPads.h"
#include "engine/ui/UiRect.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/framework/UIInstanceMain.h"

using KTV::GameState;
using Skill = KTV::AutomaticPlayer::Skill;
using kvlib::ChestSlot;

namespace {

constexpr float LONG_BREAK = 48 * 3600;  // every chest is ready by then
constexpr float MOST_SECONDS = 400;      // in a level
constexpr float STANDS_SECONDS = 150;    // for who never moves: he waits for nobody any more

kvlib::GCore& core() { return kvlib::GCore::get(); }

template <class Cards>
kvlib::ICard* bestOf(const Cards& cards) {
  kvlib::ICard* best = nullptr;
  float most = -1;
  for (const auto& [id, item] : cards) {
    kvlib::ICard* card = core().getInventory().getCardById(id);
    if (!card || !card->isAvailable()) continue;
    const float worth = item->GetDamagePerSecond(KTV::CardUpgradePropertyValueType::CurrentLevel);
    if (worth <= most) continue;
    best = card;
    most = worth;
  }
  return best;
}

}  // namespace

Career::Career(uint32_t seed, KTV::AutomaticPlayer::Skill skill, Game::Save save, Game::Options options)
    : game(save, options), player_(seed, skill) {
  base::seedSharedRandom(seed);
  game.frameTime = 1.0f / 30;
  if (save != Game::Save::Returning) return;
  EXPECT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  core().getXPTimeline().initialSetup();
}

float Career::learnControls() {
  EXPECT_TRUE(game.until("controls tutorial", [] { return GameRun::state() == GameState::Gameplay; }));
  const double start = base::Clock::steadySeconds();
  EXPECT_TRUE(game.followHints());
  const double end = base::Clock::steadySeconds();
  EXPECT_TRUE(game.until("first level", [] { return GameRun::state() == GameState::Gameplay; }));
  return static_cast<float>(end - start);
}

std::vector<KTV::Level*> Career::campaign() {
  std::vector<KTV::Level*> result;
  for (const KTV::World* world : KTV::LevelController::Instance()->Worlds()) {
    result.insert(result.end(), world->Levels().begin(), world->Levels().end());
  }
  return result;
}

Career::Outcome Career::play(KTV::Level& level, int most) {
  Outcome outcome;
  while (outcome.tries < most && !outcome.fight.isWon) {
    if (!tryOnce(level, outcome)) return outcome;
    if (GameRun::state() == GameState::Hub) rest();
  }
  return outcome;
}

bool Career::tryOnce(KTV::Level& level, Outcome& outcome) {
  ++outcome.tries;
  const bool isThere = GameRun::state() == GameState::Gameplay;  // the first level begins, and repeats, by itself
  if (!isThere && !game.enter(level, game.missionOf(level))) return false;
  KTV::WeaponBase* weapon = KTV::PlayerStats::Instance()->Inventory()->CurrentWeapon();
  if (weapon) {
    outcome.weapon = weapon->getId();
    if (kvlib::ICard* card = core().getInventory().getCardById(outcome.weapon)) outcome.weaponLevel = card->getLevel();
  }
  if (kvlib::ICard* gear = core().getInventory().getEquippedGear()) outcome.gearLevel = gear->getLevel();
  player_.begin();
  if (player_.skill().fire == Skill::Fire::Taps) findSticks();
  const float most = player_.skill().feet == Skill::Feet::Stands ? STANDS_SECONDS : MOST_SECONDS;
  for (float time = 0; GameRun::state() == GameState::Gameplay && time < most; time += player_.TICK) {
    player_.act();
    game.pass(player_.TICK);
    if (std::fmod(time + player_.TICK / 2, 5.0f) < player_.TICK) {  // the sum of ticks is never quite round
      game.savePicture(level.name().substr(level.name().find('/') + 1) + "_" + std::to_string(std::lround(time)));
    }
  }
  outcome.fight = player_.end();
  // Only on the endless road has who holds out for so long won.
  if (GameRun::state() == GameState::Gameplay && level.LevelType() != KTV::LevelType::Endless)
    outcome.fight.isWon = false;
  if (GameRun::state() == GameState::Gameplay) KTV::LevelController::Instance()->FailCurrentLevel(nullptr);
  goHome();
  return true;
}

void Career::findSticks() {
  const auto pixelOf = [&](const char* stick, engine::Vec2 offset) {
    const engine::Object* object = game.find(stick);  // none where the vehicle goes by itself
    if (!object) return engine::Vec2();
    const engine::UiRect& rect = object->get<engine::Joystick>()->base();
    return rect.canvas()->camera()->worldToScreen(rect.worldCentre() + offset * (rect.worldRect().height / 2));
  };
  player_.aimPixel = pixelOf("Aim", {});
  player_.movePixel = pixelOf("Move", {});
  player_.moveRadius = pixelOf("Move", {1, 0}).x - player_.movePixel.x;
}

void Career::skip(KTV::Level& level) {
  const bool isThere = GameRun::state() == GameState::Gameplay;  // who has lost the first level is in it again
  if (!isThere && !game.enter(level)) return;
  KTV::LevelController::Instance()->CompleteCurrentLevel();
  goHome();
  rest();
}

void Career::mount(const std::string& vehicleId) {
  kvlib::ICard& card = *core().getInventory().getCardById(vehicleId);
  if (card.boosterIsActive()) return;  // the last level had no place for it
  if (card.getLevel() == 0) card.upgradeToNextLevel();
  card.boosterAddActivationsComradesLetsGiveToGive();
  card.boosterActivate();
}

void Career::fortify(int level) {
  kvlib::HomeBase& base = core().getHomeBase();
  while (base.getLevel() < level) {
    core().getInventoryInternal().addCrystals(base.getNextUpgradePriceInCrystals(), false, false, false);
    base.purchaseUpgrade()->hasSuccess();
  }
}

void Career::goHome() {
  if (!learnsInHub &&
      GameRun::state() == GameState::GameOverWon) {  // he does at home what those of the hub would show him
    for (int step : {100, 200, 300, 400}) core().completeTutorial(step);
  }
  const auto isThere = [] { return GameRun::state() == GameState::Hub || GameRun::state() == GameState::Gameplay; };
  EXPECT_TRUE(game.until("hub", isThere));
  // Who left before its first screen has come would take that screen along.
  EXPECT_TRUE(game.until("hub's first screen", [] {
    const KTV::ScreenManagerBase* screens = engine::Assets::only<KTV::UIInstanceMain>()->Manager();
    return GameRun::state() != GameState::Hub ||
           (screens && screens->GetScreenOnTop() && !screens->IsAnyScreenAnimating());
  }));
  game.pass(1);  // the core has told what the level gave
}

void Career::rest() {
  tendChests();
  base::Clock::advance(LONG_BREAK);
  tendChests();
  core().getXPTimeline().setProgressSeen();
  if (habits.upgrades) upgradeCards();
  equipBest();
  dress();
}

void Career::dress() {
  kvlib::Inventory& inventory = core().getInventory();
  const auto wear = [&](const std::string& id, kvlib::ICard* usual) {
    if (id.empty()) return;
    kvlib::ICard* card = inventory.getCardById(id);
    if (habits.isGiven) {
      const int wanted = std::min(card->getMaxLevel(), std::max(1, habits.givenLevel > 0 ? habits.givenLevel
                                                                   : usual               ? usual->getLevel()
                                                                                         : 1));
      while (card->getLevel() < wanted) card->upgradeToNextLevel();
    }
    if (card->isAvailable() && !card->isEquipped()) card->equip();
  };
  wear(habits.weapon, inventory.getEquippedWeapon());
  wear(habits.gear, inventory.getEquippedGear());
  if (!habits.hero.empty()) {
    kvlib::Troopers& troopers = core().getTroopers();
    if (troopers.isLocked(habits.hero) && habits.isGiven) troopers.unlock({habits.hero});
    if (!troopers.isLocked(habits.hero)) troopers.setCurrentTrooper(habits.hero);
  }
}

int Career::tendChests() {
  kvlib::SlotsMaster& slots = core().getSlotsMaster();
  const auto opened = std::make_shared<int>(0);
  const auto open = [&](kvlib::Chest& chest) {
    chest.openChest([opened](bool isOpen, const auto&) { *opened += isOpen; });
    hearServer();
  };
  constexpr ChestSlot SLOTS[] = {ChestSlot::Slot1, ChestSlot::Slot2, ChestSlot::Slot3, ChestSlot::Slot4};
  for (const ChestSlot slot : SLOTS) {
    const auto chest = slots.getChestAtSlot(slot);
    if (chest && chest->hasStartedTimer() && chest->getTimeLeft() <= 0) open(*chest);
  }
  for (const ChestSlot slot : SLOTS) {
    if (const auto won = slots.getChestAtSlot(ChestSlot::Temp);
        won && !slots.isSlotLocked(slot) && !slots.hasChestAtSlot(slot)) {
      slots.moveChestOnSlot(slot, *won);
    }
    const auto chest = slots.getChestAtSlot(slot);
    if (!chest || chest->hasStartedTimer()) continue;
    chest->startTimer([](bool) {});
    hearServer();
  }
  if (const auto star = slots.getChestAtSlot(ChestSlot::Star); star && star->canOpenStarChest()) open(*star);
  return *opened;
}

void Career::hearServer() {
  for (int i = 0; i < 2; ++i) {  // an answer may lead to another question
    base::Tasks::waitUntilIdle();
    game.pass(0.05f);
  }
}

// What he fights with comes first.
int Career::upgradeCards() {
  int upgrades = 0;
  const auto upgrade = [&](kvlib::ICard* card) {
    while (card && card->canUpgrade() && card->upgrade()->hasSuccess()) ++upgrades;
  };
  upgrade(core().getInventory().getEquippedWeapon());
  upgrade(core().getInventory().getEquippedGear());
  for (const auto& card : core().getInventory().getAllCards()) upgrade(card.get());
  return upgrades;
}

kvlib::ICard* Career::bestCard(kvlib::ObjectType type) {
  KTV::Inventory& inventory = *KTV::PlayerStats::Instance()->Inventory();
  return type == kvlib::ObjectType::Weapon ? bestOf(inventory.WeaponsByIds()) : bestOf(inventory.GearByIds());
}

void Career::equipBest() {
  for (const kvlib::ObjectType type : {kvlib::ObjectType::Weapon, kvlib::ObjectType::Gear}) {
    kvlib::ICard* best = bestCard(type);
    if (best && !best->isEquipped()) best->equip();
  }
}
