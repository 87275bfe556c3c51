// Questions, messages and ways in from outside: what carries the game on must come, whatever came between.

#include <gmock/gmock.h>

#include "NativeComm/storage2/Storage2.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIDeepLinkController.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/framework/UINoticeScreen.h"
#include "ui/framework/UIOverallTimmer.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/level/UIGameplayScreen.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/shop/UIStoreScreen.h"

using namespace KTV;
using testing::ElementsAre;

namespace {

class Popups : public testing::Test {
 protected:
  Popups() { game.open(*screens.Get<UIHomeScreen>()); }
  void ask(ConfirmType type, bool persistant, const std::string& item, const std::string& name) {
    manager.OpenScreen(&question,
                       UIConfirmScreenData(
                           type, [this, name](bool yes) { answer(name, yes); }, persistant, item),
                       true);
    game.pass(0.5f);
  }
  void answer(const std::string& name, bool yes) {
    EXPECT_FALSE(manager.IsScreenOnTop(&question) && !question.IsAnimating);
    answers.push_back(name + (yes ? " yes" : " no"));
  }
  void tap(const char* button) {
    game.tap(*question.object().find(button));
    game.pass(0.5f);
  }
  bool isDimmed() { return UIOverallTimmer::Instance()->get<engine::Image>()->isEnabled(); }
  std::string text(ScreenBase& screen, const char* label) {
    return screen.object().find(label)->getInChildren<engine::Label>()->text();
  }

  HubGame game;
  ScreenRegistry& screens = game.screens();
  ScreenManagerBase& manager = *game.main().Manager();
  UIConfirmScreen& question = *screens.Get<UIConfirmScreen>();
  UIErrorMessagePopupScreen& message = *screens.Get<UIErrorMessagePopupScreen>();
  std::vector<std::string> answers;
};

}  // namespace

TEST_F(Popups, EachQuestionGetsItsOwnAnswer) {
  ask(ConfirmType::CT_GOLD_STORE, true, "Shotgun", "shotgun");
  EXPECT_EQ(text(question, "Question"), "Shotgun for your gold?");
  ask(ConfirmType::CT_APP_QUIT, false, "", "quit");  // waits
  EXPECT_TRUE(isDimmed());
  question.PerformBack();  // is no answer
  tap("Yes");
  EXPECT_THAT(answers, ElementsAre("shotgun yes"));
  EXPECT_EQ(text(question, "Yes"), "Leave");
  tap("No");
  EXPECT_THAT(answers, ElementsAre("shotgun yes", "quit no"));
  EXPECT_FALSE(isDimmed());
  EXPECT_TRUE(screens.Get<UIHomeScreen>()->IsInteractable());

  ask(ConfirmType::CT_CRYSTALS_STORE, true, "Chest", "chest");  // the next screen keeps the dark
  tap("Yes");
  EXPECT_TRUE(isDimmed());
  ask(ConfirmType::CT_CRYSTALS_STORE, true, "Chest", "chest");
  tap("No");
  EXPECT_FALSE(isDimmed());
}

// By keys: whoever presses twice at once has bought nothing, though he said yes the last time.
TEST_F(Popups, EachQuestionBeginsAtNo) {
  game.useKeys();
  game.press("down");
  ask(ConfirmType::CT_CRYSTALS, false, "Chest", "first");
  game.press("right");
  game.press("return");
  ask(ConfirmType::CT_CRYSTALS, false, "Chest", "second");
  game.press("return");
  EXPECT_THAT(answers, ElementsAre("first yes", "second no"));
}

TEST_F(Popups, MessagesGoTwoSecondsAfterTheLast) {
  for (const char* text : {"one", "two", "three"}) {
    message.OpenScreenWithMessage(text, true);
    game.pass(1);
  }
  EXPECT_EQ(text(message, "Text"), "three");
  game.pass(0.9f);
  EXPECT_TRUE(manager.IsScreenOpen(&message));
  game.pass(0.2f);
  EXPECT_FALSE(manager.IsScreenOpen(&message));

  // One that still waited when all was closed must not silence the next.
  manager.OpenScreen(screens.Get<UIStoreScreen>(), {}, true);
  message.OpenScreenWithMessage("lost", true);
  manager.CloseAllScreensAndClearQueue({});
  game.pass(1);
  EXPECT_FALSE(message.ErrorMessageScreenOpened());
  message.OpenScreenWithMessage("heard", false);
  game.pass(0.5f);
  EXPECT_EQ(text(message, "Text"), "heard");
  game.tap(message.object());  // anywhere
  game.pass(0.5f);
  EXPECT_FALSE(message.ErrorMessageScreenOpened());
}

TEST_F(Popups, WhoseProgressFindsNoPlaceIsToldAtHome) {
  const std::filesystem::path folder = std::filesystem::path(game.folder()).parent_path();
  std::filesystem::remove_all(folder);
  std::ofstream(folder) << "something else";
  game.core().getMiscStorage().set("a", 1).forceCommit(false);
  game.core().getMiscStorage().finishSaves();
  auto& notice = *game.main().Manager()->object().getInChildren<UINoticeScreen>();
  game.pass(10);
  ASSERT_TRUE(notice.IsOpen()) << "until he has read it";
  EXPECT_TRUE(text(notice, "Text").starts_with("This device is full"));
  game.tap(*notice.object().find("Window/Content/Read"));
  game.pass(4);
  EXPECT_FALSE(notice.IsOpen()) << "once is enough";
  std::filesystem::remove(folder);
}

TEST_F(Popups, ALevelIsNotDisturbedByErrors) {
  const UIInstancePermanent& levels = *engine::Assets::only<UIInstancePermanent>();
  levels.Manager()->OpenScreen(levels.Screens().Get<UIGameplayScreen>(), {}, false);
  message.OpenScreenWithMessage("no connection", true);
  EXPECT_FALSE(message.ErrorMessageScreenOpened());
  message.OpenWithChestOpenMessage();
  EXPECT_TRUE(message.ErrorMessageScreenOpened());
}

TEST_F(Popups, AMessageBelowIsNoPlaceToGoBackTo) {
  manager.CloseAllScreensAndClearQueue([&] { message.OpenScreenWithMessage("hello", false); });
  manager.OpenScreen(screens.Get<UIDailyScreen>(), {}, true);
  game.pass(1);
  ASSERT_TRUE(manager.IsScreenOnTop(screens.Get<UIDailyScreen>()) && manager.IsScreenOpen(&message));
  screens.Get<UIDailyScreen>()->PerformBack();
  game.pass(3);
  EXPECT_TRUE(manager.IsScreenOnTop(screens.Get<UIHomeScreen>()));
}

TEST_F(Popups, ANotificationLeadsToItsScreenWithNothingBehind) {
  auto& links = *engine::Assets::only<UIDeepLinkController>();
  const auto open = [&] { return manager.GetScreenOnTop(); };
  links.DoDeepLink(screens.Get<UIHomeScreen>());  // where the player is already
  EXPECT_FALSE(links.IsInDeepLinkState());
  game.open(*screens.Get<UIStoreScreen>());
  links.DoDeepLink(screens.Get<UIDailyScreen>());
  links.DoDeepLink(screens.Get<UIHomeScreen>());  // one at a time
  EXPECT_TRUE(links.IsInDeepLinkState());
  game.pass(1);
  EXPECT_EQ(open(), screens.Get<UIDailyScreen>());
  EXPECT_EQ(manager.OpenScreensCount(), 1);
  EXPECT_FALSE(links.IsInDeepLinkState());

  links.DoDeepLink(screens.Get<UIHomeScreen>());
  manager.CloseAllScreensAndClearQueue({});  // and forgets it
  game.pass(1);
  EXPECT_EQ(manager.OpenScreensCount(), 0);
  EXPECT_FALSE(links.IsInDeepLinkState());

  manager.OpenScreen(screens.Get<UIStoreScreen>(), {}, true);
  manager.CloseAllScreensAndClearQueue({});  // somebody else is at it
  links.DoDeepLink(screens.Get<UIHomeScreen>());
  game.pass(1);
  EXPECT_FALSE(links.IsInDeepLinkState());
}
