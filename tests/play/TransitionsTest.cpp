// The fades and changes of scene that a plain evening doesn't show.
#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/BaseOffer.h"
#include "GCore/economy/OfferInfo.h"
#include "GCore/economy/Troopers.h"
#include "engine/core/Assets.h"
#include "engine/input/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/LevelController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "tests/play/GameRun.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/store/offers/UISpecialOfferScreen.h"

using KTV::GameState;
using KTV::LevelController;
using testing::IsEmpty;

namespace {

class Transitions : public testing::Test {
 protected:
  Transitions() : game(Game::Save::Returning) {
    EXPECT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  }
  KTV::SceneTransitionController& transitions() { return *engine::Assets::only<KTV::SceneTransitionController>(); }
  GameRun game;
};

}  // namespace

TEST_F(Transitions, AMapThatClosesWhileItOpensIsInTransitionUntilTheScreenIsBlack) {
  int closed = 0;
  transitions().OnMapOpened();
  transitions().OnMapOpened();
  game.pass(0.15f);
  transitions().OnMapClosed(0.3f, [&] { ++closed; });
  game.pass(0.2f);
  EXPECT_FALSE(transitions().CanStartTransition());
  EXPECT_EQ(closed, 0);
  game.pass(0.2f);
  EXPECT_TRUE(transitions().CanStartTransition());
  EXPECT_EQ(closed, 1);
  transitions().OnMapOpened();
  game.pass(0.4f);
  EXPECT_TRUE(transitions().CanStartTransition());
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Transitions, TheHeroFadesWithHisCamp) {
  game.tap("Store");
  EXPECT_TRUE(game.until(
      "half a hero",
      [] {
        const engine::Object* hero = GameRun::find("Hero");
        const float alpha = hero ? engine::CanvasGroup::at(*engine::UiRect::find(*hero)).alpha : 0;
        return alpha > 0 && alpha < 1;
      },
      1));
}

TEST_F(Transitions, TheFirstTouchAfterAKeyCounts) {
  engine::Input::get()->key("escape", true);
  game.pass(0.1f);
  engine::Input::get()->key("escape", false);
  ASSERT_TRUE(game.until("question", [] { return GameRun::isOpen("Confirm"); }));
  game.tap("No");
  EXPECT_TRUE(game.until(
      "home screen", [] { return GameRun::isOpen("Home"); }, 5));
}

TEST_F(Transitions, TheFirstWinOfAWorldsLastLevelLeadsToTheNextWorld) {
  const std::vector<KTV::World*>& worlds = LevelController::Instance()->Worlds();
  for (const size_t world : {1u, 0u}) {
    ASSERT_TRUE(game.enter(*worlds[0]->Levels().back()));
    LevelController::Instance()->CompleteCurrentLevel();
    EXPECT_EQ(LevelController::Instance()->CurrentWorld(), worlds[world]);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));
  }
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Transitions, TheStoreCanFollowALostLevel) {
  ASSERT_TRUE(game.enter(*LevelController::Instance()->Worlds()[0]->Levels()[0]));
  transitions().OnOpenStoreSceneFromGameOverLost();
  ASSERT_TRUE(game.until("store", [] { return GameRun::isOpen("Store"); }));
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Transitions, WhoTriedAHeroIsAskedAgainWhetherHeWantsHim) {
  kvlib::GCore& core = kvlib::GCore::get();
  const kvlib::OfferInfo info(7200, 2500, std::string(kvlib::Troopers::TROOPER_K47),
                              core.getInventory().getCardById("w_mg"));
  const std::shared_ptr<kvlib::BaseOffer> offer =
      kvlib::BaseOffer::createNewOffer(core.getOfferManager(), info.offerType);
  offer->initialize(info, nullptr, nullptr, kvlib::OfferSlot::HomeSlot1);
  KTV::UIInstanceMain& main = *engine::Assets::only<KTV::UIInstanceMain>();
  main.Manager()->OpenScreen(main.Screens().Get<KTV::UISpecialOfferScreen>(),
                             KTV::UIOfferScreenData(KTV::UIOfferType::OFFER_GUN_TROOPER_1, offer), true);
  ASSERT_TRUE(game.until("offer", [] { return GameRun::isOpen("SpecialOffer"); }));
  game.pass(0.5f);

  game.tap("Try");
  ASSERT_TRUE(game.until("his level", [] { return GameRun::state() == GameState::Gameplay; }));
  EXPECT_EQ(LevelController::Instance()->CurrentLevel()->getLevelType(), kvlib::LevelType::TryTrooper);
  EXPECT_EQ(transitions().TryCardId(), "w_mg");
  LevelController::Instance()->FailCurrentLevel(nullptr);
  ASSERT_TRUE(game.until("the same offer", [] { return GameRun::isOpen("SpecialOffer"); }));
  game.pass(0.5f);
  EXPECT_EQ(GameRun::find("Title")->get<engine::Label>()->text(), "K47 and his gun");

  game.tap("Close");
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  game.pass(2);
  EXPECT_TRUE(GameRun::isOpen("Home"));  // asked once
  EXPECT_THAT(game.errors, IsEmpty());
}
