// Every screen of the hub with its own content, and pictures of them for the eye.

#include <gmock/gmock.h>

#include <filesystem>
#include <set>

#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"
#include "base/Roots.h"
#include "base/Tasks.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/text/Font.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiState.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "tests/ui/framework/HubGame.h"
#include "tests/ui/framework/RandomPlay.h"
#include "tests/ui/framework/ScreenRecords.h"
#include "tests/ui/framework/ScreenShapes.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"
#include "ui/home/map/UIMapScreen.h"
#include "ui/store/shop/UIStoreScreen.h"

using namespace KTV;
using testing::IsEmpty;

TEST(HubScreens, ComeToRestWhateverHappens) {
  HubGame game;
  const auto pass = [&](int frames) { game.frames(frames); };
  playAtRandom(*game.main().Manager(), game.screens().All(), pass, 60, recordFor);

  UIInstancePermanent& permanent = *engine::Assets::only<UIInstancePermanent>();
  playAtRandom(*permanent.Manager(), permanent.Screens().All(), pass, 10, {});
  UIInstancePlayerStatus& status = *engine::Assets::only<UIInstancePlayerStatus>();
  status.Manager()->CloseAllScreensAndClearQueue({});
  game.pass(1);
  playAtRandom(*status.Manager(), status.Screens().All(), pass, 10, {});
}

TEST(HubScreens, KeysLeadThroughThemAndBack) {
  HubGame game;
  game.useKeys();
  const auto press = [&](const char* key) { game.press(key); };
  const auto selected = [&] { return game.main().Manager()->CurrentSelectedGameObject(); };
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
  UISettingsScreen& settings = *game.screens().Get<UISettingsScreen>();
  game.open(home);
  EXPECT_FALSE(selected());  // a finger needs none

  press("right");
  ASSERT_TRUE(selected());
  EXPECT_FALSE(home.ScreenCanvas()->isTouchable());
  press("up");
  const engine::Object* chosen = selected();
  EXPECT_NE(chosen, home.object().find("Play"));
  game.open(settings);
  EXPECT_EQ(selected(), settings.object().find("Sound"));
  press("escape");
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(&home));
  EXPECT_EQ(selected(), chosen);

  game.tap(home.object());
  EXPECT_TRUE(home.ScreenCanvas()->isTouchable());
  EXPECT_THAT(game.errors, IsEmpty());
}

namespace {

std::set<engine::Selectable*> reachedByKeys() {
  std::set<engine::Selectable*> reached{engine::Selectable::first()};
  std::vector<engine::Selectable*> waiting{reached.begin(), reached.end()};
  while (!waiting.empty()) {
    const engine::Selectable* from = waiting.back();
    waiting.pop_back();
    for (const auto way :
         {engine::Direction::Left, engine::Direction::Right, engine::Direction::Up, engine::Direction::Down}) {
      engine::Selectable* next = from ? from->findNext(way) : nullptr;
      if (next && reached.insert(next).second) waiting.push_back(next);
    }
  }
  return reached;
}

// What a finger may touch of it, in units.
engine::Vec2 touched(const engine::Selectable& control) {
  engine::Vec2 result;
  for (const auto* each : control.object().allInChildren<engine::Graphic>(false)) {
    if (!each->isTouchable()) continue;
    const engine::Vec2 size = each->rect().size();
    result = {std::max(result.x, size.x), std::max(result.y, size.y)};
  }
  return result;
}

bool isInList(const engine::UiElement& control) {
  return control.object().parent()->getInParents<engine::ScrollRect>();
}

// What has been scrolled out of its list is not on the screen.
bool isScrolledOut(const engine::UiElement& control) {
  const auto* list = control.object().parent()->getInParents<engine::ScrollRect>();
  if (!list) return false;
  const engine::Rect own = control.rect().worldRect(), seen = list->rect().worldRect();
  return !seen.contains(own.min()) || !seen.contains(own.max());
}

bool isSeenWhenSelected(engine::Selectable& control) {
  engine::EventSystem::get().select(&control.object());
  const auto children = control.object().allInChildren<engine::Image>(false);
  const bool isSeen =
      std::any_of(children.begin(), children.end(), [](auto* each) { return each->object().name() == "Focus"; });
  engine::EventSystem::get().select(nullptr);
  return isSeen;
}

constexpr float LEAST_TEXT = 61;  // units: 11 points of a phone

// What no notch covers.
engine::Rect clearPart() {
  engine::Rect seen = engine::Ui::camera()->view();
  const engine::Edges& covered = engine::UiState::get().covered;
  const float pixel = seen.height / engine::Ui::screenSize().y;
  seen.x += covered.low.x * pixel;
  seen.y += covered.low.y * pixel;
  seen.width -= (covered.low.x + covered.high.x) * pixel;
  seen.height -= (covered.low.y + covered.high.y) * pixel;
  return seen;
}

// Every text fits its place, and can be read.
void expectReadable(const engine::Object& root, const std::string& what) {
  const engine::Rect seen = clearPart();
  for (auto* label : root.allInChildren<engine::Label>(false)) {
    if (!label->canvas()->isShown()) continue;
    const engine::Vec2 room = label->rect().size() + engine::Vec2{1, 1}, needed = label->textSize();
    EXPECT_TRUE(needed.x <= room.x && needed.y <= room.y) << what << ": no room for " << label->text();
    const engine::Vec2 middle = label->rect().worldCentre();
    const bool isSeen = engine::CanvasGroup::at(label->rect()).alpha > 0 && !label->text().empty();
    EXPECT_TRUE(!isSeen || label->shownSize() >= LEAST_TEXT)
        << what << ": " << label->shownSize() << " is too small to read: " << label->object().name() << " "
        << label->text();
    EXPECT_TRUE(!isSeen || isInList(*label) || seen.contains(middle)) << what << ": a notch covers " << label->text();
    const size_t tag = label->text().find("<sprite=");
    EXPECT_TRUE(tag == std::string::npos || engine::Font::picture(std::atoi(label->text().c_str() + tag + 8)))
        << what << ": no such picture: " << label->text();
  }
}

// Every control is whole on the screen, clear of notches, large enough for a finger, lies over no other one and can be
// reached by keys.
void expectOrder(const engine::Object& root, const std::string& what) {
  const engine::Rect seen = clearPart();
  const std::set<engine::Selectable*> reached = reachedByKeys();
  std::vector<engine::Selectable*> controls;
  for (auto* each : root.allInChildren<engine::Selectable>(false)) {
    const engine::Canvas* canvas = each->canvas();
    const bool isSeen = canvas->isShown() && engine::CanvasGroup::at(each->rect()).alpha > 0;
    if (!isSeen || each->rect().worldRect().width >= seen.width) continue;
    EXPECT_TRUE(!each->canBeSelected() || reached.count(each)) << what << ": no key leads to " << each->object().name();
    EXPECT_TRUE(!each->canBeSelected() || isSeenWhenSelected(*each))
        << what << ": nothing marks the selected " << each->object().name();
    if (!isScrolledOut(*each)) controls.push_back(each);
  }
  for (size_t i = 0; i < controls.size(); ++i) {
    const engine::Rect own = controls[i]->rect().worldRect();
    const std::string& name = controls[i]->object().name();
    EXPECT_TRUE(isInList(*controls[i]) || (seen.contains(own.min()) && seen.contains(own.max())))
        << what << ": " << name << " hangs out";
    const engine::Vec2 size = touched(*controls[i]);
    EXPECT_TRUE(size.x >= 144 && size.y >= 144) << what << ": " << name << " is too small to touch";
    for (size_t j = 0; j < i; ++j) {
      if (controls[i]->canvas() != controls[j]->canvas()) continue;
      const engine::Rect other = controls[j]->rect().worldRect();
      const bool isApart = own.min().x >= other.max().x || other.min().x >= own.max().x ||
                           own.min().y >= other.max().y || other.min().y >= own.max().y;
      EXPECT_TRUE(isApart) << what << ": " << name << " lies over " << controls[j]->object().name();
    }
  }
  for (const auto* panel : root.allInChildren<LoadingPanel>()) {
    EXPECT_TRUE(panel->object().isActiveSelf()) << what << ": its spinner would never show";
  }
  expectReadable(root, what);
}

}  // namespace

// SCREEN=Settings ui_tests --gtest_filter='HubPictures*' also leaves pictures of that screen in the build folder, under
// pictures/screens/; SCREEN=all those of every screen.
TEST(HubPictures, OnAllScreens) {
  const std::string folder = base::buildPath("pictures/screens/");
  std::filesystem::create_directories(folder);
  const char* drawn = std::getenv("SCREEN");
  HubGame game(drawn ? HubGame::Mode::Memory : HubGame::Mode::Nothing);

  const auto take = [&](ScreenBase* screen, std::any data) {
    const std::string& name = screen->object().name();
    if (drawn && drawn != std::string("all") && name != drawn) return;
    if (!game.main().Manager()->IsScreenOpen(screen)) game.open(*screen, std::move(data));
    game.pass(0.4f);
    if (screen == game.screens().Get<UILeaderboardPopupScreen>()) base::Tasks::waitUntilIdle(1);  // the server's answer
    game.pass(0.4f);
    for (const ScreenShape& shape : SCREEN_SHAPES) {
      shape.show();
      game.pass(0.2f);
      if (drawn) engine::Renderer::get()->savePicture(folder + name + shape.name + ".png");
      expectOrder(screen->object(), name + shape.name);
      expectOrder(game.statusBar(), name + shape.name);
    }
    if (auto* map = dynamic_cast<UIMapScreen*>(screen)) map->CloseMap(0, {});  // the black is there for the next one
    game.main().Manager()->CloseScreen(screen, false);
    game.frames();
    EXPECT_FALSE(game.main().Manager()->IsScreenOpen(screen)) << name;
  };
  // The simulated store refuses its first answers.
  for (int i = 0; i < 3; ++i) {
    game.core().getStoreManager().getProducts([](auto&, const auto&) {});
    game.CoreGame::pass(3.2f);
  }
  // Somebody who has played for a year.
  kvlib::InventoryInternal& inventory = game.core().getInventoryInternal();
  inventory.addGold(1234567, false, false, false);
  inventory.addCrystals(98765, false, false, false);
  inventory.addTokens(4321, false, false, false);
  inventory.addXP(20000, false);
  inventory.addMedals(500, false);
  for (const char* id : {"w_m16", "w_sg", "g_gre"}) game.core().getInventory().getCardById(id)->upgradeToNextLevel();
  game.core().getTroopers().unlock({"rivu"});
  game.core().getTroopers().setCurrentTrooper("rivu");
  World* marsh = LevelController::Instance()->Worlds()[1];
  LevelController::Instance()->UpdateCurrentLevel(marsh, marsh->Levels().back());
  game.core().getXPTimeline().setProgressSeen();  // it would show them one by one
  game.core().getMedalsTimeline().setProgressSeen();
  UIPlayerStatusScreen& status = *engine::Assets::only<UIInstancePlayerStatus>()->Screens().Get<UIPlayerStatusScreen>();
  status.UpdateGoldAmountAnimated(0, 0.1f, {});
  status.UpdateCrystalsAmountAnimated(0, 0.1f, {});
  status.UpdateTokensAmountAnimated(0, 0.1f, {});
  status.PopulateWithData(24, 0);
  status.ReloadBars();

  ScreenRegistry& screens = game.screens();
  game.open(*screens.Get<UIHomeScreen>());
  for (int i = 0; i < 20 && !game.core().getTallyforgeId(); ++i) game.pass(0.5f);
  for (ScreenBase* screen : screens.All()) {
    const std::set<std::string> others{"Home", "Confirm", "Message", "OpenChest"};
    if (!others.count(screen->object().name())) take(screen, recordFor(screen));
  }
  take(screens.Get<UIConfirmScreen>(), UIConfirmScreenData(ConfirmType::CT_APP_QUIT, {}, false, 0));
  UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage("No connection. Please try again.", true);
  take(screens.Get<UIErrorMessagePopupScreen>(), {});
  take(screens.Get<UIHomeScreen>(), {});

  UIInstancePermanent& level = *engine::Assets::only<UIInstancePermanent>();  // the pause, and what a level shows
  for (ScreenBase* screen : level.Screens().All()) {
    level.Manager()->OpenScreen(screen, {}, false);
    for (const ScreenShape& shape : SCREEN_SHAPES) {
      shape.show();
      game.pass(0.2f);
      expectReadable(screen->object(), screen->object().name() + shape.name);
    }
    level.Manager()->CloseScreen(screen, false);
    game.frames();
  }
  EXPECT_THAT(game.errors, IsEmpty());
}
