// Two days with the game through its real screens, by thumbs, mouse, keyboard or gamepad alone: the lessons, the first
// levels, a chest over night, the daily gifts, a card made better, and on.
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "base/Clock.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/ui/Selectable.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "tests/play/GameRun.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/framework/ScreenBase.h"
#include "ui/framework/UIInstanceMain.h"

using KTV::GameState;

namespace {

kvlib::GCore& core() { return kvlib::GCore::get(); }

class TwoDays : public testing::TestWithParam<Hands::Kind> {
 protected:
  TwoDays() { game.playWith(GetParam()); }

  // What the tutorials of the hub point at, and through each level, until it holds.
  void followHub(const std::string& what, const std::function<bool()>& holds) {
    const auto isPlaying = [] { return GameRun::state() == GameState::Gameplay; };
    while (!holds()) {
      ASSERT_TRUE(game.followArrows(what, [&] { return holds() || isPlaying(); }));
      if (isPlaying()) winLevel();
    }
  }
  void winLevel() {
    game.leastHealth = 0;
    for (int tries = 0; tries < 4; ++tries) {
      ASSERT_TRUE(game.playLevel());
      const bool isWon = GameRun::state() == GameState::GameOverWon;
      ASSERT_TRUE(game.until("hub or next try", [] {
        return GameRun::state() == GameState::Hub || GameRun::state() == GameState::Gameplay;
      }));
      if (GameRun::state() == GameState::Hub) ASSERT_TRUE(game.goHome());
      wins += isWon;
      if (isWon) return;
      game.leastHealth = 60;  // how hard a level is doesn't matter here
      if (GameRun::state() == GameState::Hub) ASSERT_TRUE(game.goOn());
    }
    ADD_FAILURE() << "lost again and again";
  }
  // Until nothing asks for him at home.
  void comeToRest() {
    followHub("rest", [&] {
      if (!GameRun::isOpen("Home")) return false;
      game.pass(1.5f);
      return GameRun::isOpen("Home") && !GameRun::find("Arrow");
    });
  }
  void winNextLevel() {
    ASSERT_TRUE(game.goOn());
    winLevel();
  }
  void sleep() {
    engine::App::get().setPaused(true);
    base::Clock::advance(16 * 3600);
    engine::App::get().setPaused(false);
    game.pass(1);
  }

  // An offer or news, over the screen with what he is looking for.
  static bool isSomethingBetween(const engine::Object* wanted) {
    const auto* control = wanted ? wanted->getInParents<engine::Selectable>() : nullptr;
    const KTV::ScreenBase* top = engine::Assets::only<KTV::UIInstanceMain>()->Manager()->GetScreenOnTop();
    return control && !control->isInteractable() && top && top->IsInteractable() && top->object().name() != "Home";
  }
  // Presses whichever of these he finds first, again if need be, as people do who see nothing happen; but before all
  // what an arrow points at. Whether that led to what he wants.
  bool tries(const std::vector<std::string>& buttons, const std::function<bool()>& holds) {
    for (int i = 0; i < 12 && !holds(); ++i) {
      const auto button = std::find_if(buttons.begin(), buttons.end(), GameRun::find);
      if (isSomethingBetween(button == buttons.end() ? nullptr : GameRun::find(*button))) {
        game.goBack();
      } else if (!game.tapArrow() && button != buttons.end()) {
        game.tap(*button);
      }
      game.pass(1);
    }
    game.savePicture("day_after_" + buttons.back());
    return holds();
  }
  void press(const std::string& button, const std::function<bool()>& holds) {
    EXPECT_TRUE(tries({button}, holds)) << button << " does nothing";
  }

  // Through these buttons, each of which opens a screen, into a level.
  void enter(std::initializer_list<std::pair<const char*, const char*>> way) {
    for (const auto& [button, screen] : way) press(button, [&] { return GameRun::isOpen(screen); });
    ASSERT_TRUE(game.until("way into the level", [this] {
      for (const char* screen : {"ArcadeMapDetails", "Boosters"}) {
        if (GameRun::isOpen(screen)) game.tap("Play");
      }
      if (GameRun::isOpen("Home")) game.stepOn();
      return GameRun::state() == GameState::Gameplay;
    }));
  }
  // What many evenings bring.
  static void learnAll() {
    for (const auto& [name, part] : engine::Enum<KTV::TutorialPart>::get().values()) {
      if (part != KTV::TutorialPart::None) core().completeTutorial(static_cast<int>(part));
    }
  }
  void skip(const char* level) {
    ASSERT_TRUE(game.enter(*dynamic_cast<KTV::Level*>(engine::Assets::find(level))));
    KTV::LevelController::Instance()->CompleteCurrentLevel();
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));
    ASSERT_TRUE(game.goHome());
  }

  static bool hasRunningChest() {
    using enum kvlib::ChestSlot;
    for (const kvlib::ChestSlot slot : {Slot1, Slot2, Slot3, Slot4}) {
      const auto chest = core().getSlotsMaster().getChestAtSlot(slot);
      if (chest && chest->hasStartedTimer()) return true;
    }
    return false;
  }

  // Thumbs hold an upright phone with a notch, the others sit before a window.
  static Game::Options screen() {
    if (GetParam() != Hands::Kind::Thumbs) return {};
    return {.width = 390, .height = 844, .covered = {{0, 34}, {0, 47}}};
  }

  GameRun game{Game::Save::AsItIs, screen()};
  int wins = 0;
};

}  // namespace

TEST_P(TwoDays, ThroughTheRealScreens) {
  ASSERT_TRUE(game.until("controls tutorial", [] { return GameRun::state() == GameState::Gameplay; }));
  ASSERT_TRUE(game.followHints());
  ASSERT_TRUE(game.until("first level", [] { return GameRun::state() == GameState::Gameplay; }));
  winLevel();
  followHub("first rifle", [] {
    return GameRun::state() == GameState::Hub && core().hasCompletedTutorial(400) && GameRun::isOpen("Home");
  });
  EXPECT_TRUE(core().getInventory().getCardById("w_m16")->isEquipped());
  comeToRest();
  while (!HasFailure() && (wins < 4 || !tries({"Take", "Unlock"}, hasRunningChest))) {
    winNextLevel();
    comeToRest();
  }
  sleep();

  press("Open", [] { return GameRun::isOpen("OpenChest"); });
  ASSERT_TRUE(game.goHome());
  comeToRest();
  press("Daily", [] { return GameRun::isOpen("Daily"); });
  const int tokens = core().getInventory().getTokens();
  press("Take", [&] { return core().getInventory().getTokens() > tokens; });
  ASSERT_TRUE(game.goHome());

  comeToRest();
  kvlib::Inventory& inventory = core().getInventory();
  core().getInventoryInternal().addGold(1000, false, false, false);  // the hub may have led him to spend his
  kvlib::ICard* card = nullptr;
  for (const auto& each : inventory.getAllCards()) {
    if (each->getObjectType() == kvlib::ObjectType::Weapon && each->canUpgrade()) card = each.get();
  }
  ASSERT_TRUE(card) << "the chest and the gifts make no weapon better";
  press("Weapons", [] { return GameRun::isOpen("Inventory"); });
  game.tap(engine::Assets::only<KTV::UIInstanceMain>()
               ->Screens()
               .Get<KTV::UIInventoryScreen>()
               ->GetCardAccessTile(card->getId())
               ->object());
  const int level = card->getLevel();
  press("Upgrade", [&] { return card->getLevel() > level; });
  ASSERT_TRUE(game.goHome());
  winNextLevel();

  comeToRest();
  learnAll();
  enter({{"Modes", "Modes"}, {"Endless", "Home"}});
  game.pass(5);
  game.pause();
  game.pass(1);
  press("Leave", [] { return GameRun::state() != GameState::Gameplay; });
  ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
  ASSERT_TRUE(game.goHome());
  for (const char* level : {"worlds/Act1Level5", "worlds/Act2Level2", "worlds/Act3Level6"}) skip(level);
  enter({{"Modes", "Modes"}, {"Arcade", "ArcadeMap"}, {"Arena", "ArcadeMapDetails"}});
  game.leastHealth = 60;
  ASSERT_TRUE(game.playLevel());
  EXPECT_EQ(GameRun::state(), GameState::GameOverWon);
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

static std::string nameOf(const testing::TestParamInfo<Hands::Kind>& info) {
  constexpr const char* NAMES[] = {"Thumbs", "Mouse", "Keyboard", "Gamepad"};
  return NAMES[info.index];
}
using enum Hands::Kind;
INSTANTIATE_TEST_SUITE_P(By, TwoDays, testing::Values(Thumbs, Mouse, Keyboard, Gamepad), nameOf);
