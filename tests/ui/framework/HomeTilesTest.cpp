// What the player has chosen, as the home screen shows it, and questions that any scene may ask.

#include <gmock/gmock.h>

#include "GCore/core/Inventory.h"
#include "GCore/economy/Daily.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "engine/core/Template.h"
#include "engine/render/Material.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/PlayerSkinController.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/widgets/GenericPopup.h"
#include "ui/framework/widgets/SkinAccessTile.h"
#include "ui/framework/widgets/UIHomeSelectedItemTile.h"
#include "ui/home/UIHomeScreen.h"

using namespace KTV;
using testing::ElementsAre;

namespace {

class HomeTiles : public testing::Test {
 protected:
  engine::Object& add(const std::string& json5) {
    templates.push_back(engine::Template::read(json5, "test"));
    return engine::Template::instantiate(*templates.back(), {}, {}, &game.screens().Get<UIHomeScreen>()->object());
  }
  HubGame game;
  std::vector<std::unique_ptr<engine::Object>> templates;
};

}  // namespace

TEST_F(HomeTiles, FollowWhatThePlayerEquips) {
  engine::Object& object = add("{ use: 'ui/ChosenItem' }");
  auto& tile = *object.get<UIHomeSelectedItemTile>();
  const auto title = [&] { return object.getInChildren<engine::Label>()->text(); };
  tile.InitalizeWithGear(false);
  EXPECT_EQ(title(), "GRENEDE");
  kvlib::ICard& shotgun = game.card("w_sg");
  shotgun.upgradeToNextLevel();
  shotgun.equip();
  tile.InitalizeWithWeapon(true);
  game.pass(0.5f);
  EXPECT_EQ(title(), "GRENEDE");  // still fades
  game.pass(0.8f);
  EXPECT_EQ(title(), "Shotgun");
  EXPECT_EQ(object.find("Picture")->get<engine::Image>()->alpha(), 1);
  tile.InitalizeWithWeapon(true);  // the same: nothing moves
  game.pass(0.5f);
  EXPECT_EQ(object.find("Picture")->get<engine::Image>()->alpha(), 1);
}

TEST_F(HomeTiles, TheDayTellsWhatItGivesAsSoonAsItDoes) {
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
  using Reward = kvlib::Daily::Reward;
  for (const Reward each : {Reward::Card, Reward::Gold, Reward::Tokens}) {
    game.core().getDailyReward()->setStartTimeSinceEpoch(each, false, false);
  }
  game.open(home);
  const engine::Object& dot = *home.object().find("Daily")->find("Badge");
  game.pass(1.5f);
  EXPECT_FALSE(dot.isActive());
  game.sleep(kvlib::Daily::TIME_GOLD_SECONDS);
  game.pass(1.5f);
  EXPECT_TRUE(dot.isActive());
}

TEST_F(HomeTiles, FollowTheProgressOfAnotherDevice) {
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
  game.open(home);
  const engine::Object& lock = *home.object().find("Slot3")->find("Buy");
  EXPECT_TRUE(lock.isActive());
  game.core().getSlotsMasterInternal().merge(kvlib::Json::object({{"spp_4", false}}));  // bought there
  home.ReloadAll();
  EXPECT_FALSE(lock.isActive());
}

TEST_F(HomeTiles, HeroesStandInTheDarkUntilTheyAreWon) {
  templates.push_back(
      engine::Template::read(R"({ active: false, TrooperLoader: {}, PlayerSkinController: { playerSkins: [
    { trooperId: 'brann', playerSkinType: 'Brann', skinName: 'Brann', trooperLoader: '#', trooperAsset: 'TROOPER_PREFAB_BRANN',
      armorUpgradeInfo: '@player/Uniform', uiPlayerSkinHead: 'ui/faces/brann' },
    { trooperId: 'biff', playerSkinType: 'Biff', skinName: 'Biff', trooperLoader: '#', trooperAsset: 'TROOPER_PREFAB_BIFF',
      armorUpgradeInfo: '@player/Uniform', uiPlayerSkinHead: 'ui/faces/brann' } ] } })",
                             "heroes"));
  engine::Template::instantiate(*templates.back());
  const auto& skins = engine::Assets::only<PlayerSkinControllerInfo>()->PlayerSkinController()->PlayerSkinByTrooperId();
  engine::Object& object = add("{ use: 'ui/HeroTile' }");
  auto& tile = *object.get<SkinAccessTile>();
  const struct {
    const char* id;
    bool isReward;
    const char *name, *look;
  } cases[] = {{"brann", false, "Brann", "lit, chosen"},
               {"brann", true, "", "lit"},
               {"biff", false, "Biff", "dark"},
               {"biff", true, "", "lit"}};
  for (const auto& each : cases) {
    tile.InitWithSkin(*skins.at(each.id), each.isReward);
    const std::string chosen = object.find("Equipped")->isActiveSelf() ? ", chosen" : "";
    EXPECT_EQ((object.get<engine::Image>()->material() ? "dark" : "lit") + chosen, each.look)
        << each.id << each.isReward;
    EXPECT_EQ(object.getInChildren<engine::Label>()->text(), each.name);
  }
}

TEST_F(HomeTiles, AQuestionAnswersBeforeAndAfterItCloses) {
  engine::Object& object = add(R"({ use: 'screens/Popup',
    GenericPopup: { titleText: '#Title', descriptionText: '#Text', confirmButton: '#Yes', cancelButton: '#No' },
    in: { Window: { in: { Content: { in: { Text: { use: 'ui/Text' }, Yes: { use: 'ui/GreenButton', rect: { x: 300 } },
      No: { use: 'ui/RedButton', rect: { x: -300 } } } } } } } })");
  auto& popup = *object.get<GenericPopup>();
  ScreenManagerBase& manager = *game.main().Manager();
  popup.Initialize(&game.main());
  std::vector<std::string> answers;
  const auto note = [&](const char* what) {
    return [&, what] { answers.push_back(std::string(what) + (manager.IsScreenOpen(&popup) ? "" : ", closed")); };
  };
  GenericPopup::GenericPopupData question{"Sure?", "", note("yes"), note("yes"), note("no"), note("no"), true};
  game.open(popup, question);
  popup.PerformBack();
  game.pass(1);
  EXPECT_THAT(answers, ElementsAre("no", "no, closed"));
  question.HasCancelButton = false;
  game.open(popup, question);
  popup.PerformBack();  // the only button
  game.pass(1);
  EXPECT_THAT(answers, ElementsAre("no", "no, closed", "yes", "yes, closed"));
  game.open(popup, question);
  manager.CloseAllScreensAndClearQueue({});  // is no answer, least of all the last one
  game.pass(1);
  EXPECT_EQ(answers.back(), "no, closed");
}
