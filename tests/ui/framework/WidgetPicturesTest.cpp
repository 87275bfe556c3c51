// All widgets at work, for the eye: ui_tests --gtest_filter='WidgetPictures*' leaves them in the build folder under
// pictures/ui/widgets.png.

#include <gmock/gmock.h>

#include <filesystem>

#include "base/Roots.h"
#include "engine/core/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/framework/widgets/PlayerStatsProgressBar.h"
#include "ui/framework/widgets/UIAdsButton.h"
#include "ui/framework/widgets/UIDotColorImagesContainer.h"
#include "ui/framework/widgets/UIHomeInventoryContainer.h"
#include "ui/framework/widgets/UIHomeSelectedItemTile.h"
#include "ui/framework/widgets/UILevelSelectButton.h"
#include "ui/framework/widgets/UIScrollViewTabsPanel.h"

using namespace KTV;

namespace {

// The names in this tree are the paths the test looks up, so both change together. A more negative
// top lies lower: the first rows begin at -72, -480 and -888, 408 apart. Panel begins at -1008, 24
// units before the tabs end at -888 - 144 = -1032, so the two overlap. Cards is left empty for the
// test to fill: cells of 256 with gaps of 12 put ten in a row of 2700, so 18 cards need two rows,
// 2 * 256 + 12 = 524 of the 560 units of height.
constexpr const char* SHEET = R"({
  rect: {}, Canvas: { order: 200 }, Image: { color: '#5a2750' },
  in: {
    Levels: { rect: { left: 72, top: -72, size: [1400, 300] }, HorizontalLayout: { spacing: 96, align: 'Left' }, in: {
      A: { use: 'ui/LevelButton' }, B: { use: 'ui/LevelButton' }, C: { use: 'ui/LevelButton' }, D: { use: 'ui/LevelButton' },
    } },
    Stars: { rect: { left: 1200, top: -72, size: [1000, 300] }, HorizontalLayout: { spacing: 48, align: 'Left' }, in: {
      A: { use: 'ui/Stars' }, B: { use: 'ui/Stars' },
    } },
    Spinners: { rect: { left: 2400, top: -72, size: [1300, 300] }, HorizontalLayout: { spacing: 72, align: 'Left' }, in: {
      A: { use: 'screens/Loading' }, B: { use: 'screens/Loading' }, C: { use: 'screens/Loading' }, D: { use: 'screens/Loading' }, E: { use: 'screens/Loading' },
    } },
    Tiles: { rect: { left: 72, top: -480, size: [1400, 300] }, HorizontalLayout: { spacing: 48, align: 'Left' }, in: {
      A: { use: 'ui/NewsTile', icon: 'ui/icons/cards', text: 'Weapons' },
      B: { use: 'ui/NewsTile', icon: 'ui/icons/store', text: 'Store', UIInventoryButtonTile: { isRedIndicator: true } },
      C: { use: 'ui/NewsTile', icon: 'ui/icons/home', text: 'Base' },
    } },
    Chosen: { rect: { left: 1200, top: -480, size: [1400, 300] }, HorizontalLayout: { spacing: 48, align: 'Left' }, in: {
      A: { use: 'ui/ChosenItem' }, B: { use: 'ui/ChosenItem' },
    } },
    Ads: { rect: { left: 2400, top: -480, size: [1300, 300] }, HorizontalLayout: { spacing: 48, align: 'Left' }, in: {
      A: { use: 'ui/AdButton', text: 'Free' }, B: { use: 'ui/AdButton', text: 'Free' },
    } },
    Tabs: { rect: { left: 72, top: -888, size: [1500, 144] }, HorizontalLayout: { spacing: 0, align: 'Left' }, in: {
      A: { use: 'ui/SectionTab', text: 'Chests' }, B: { use: 'ui/SectionTab', text: 'Gold' }, C: { use: 'ui/SectionTab', text: 'Boosters' },
    } },
    Panel: { use: 'ui/Panel', rect: { left: 24, top: -1008, size: [1300, 300] } },
    Bars: { rect: { left: 1440, top: -888, size: [700, 500] }, VerticalLayout: { spacing: 48, align: 'Top' }, in: {
      A: { use: 'screens/Timeline', icon: 'ui/icons/star' }, B: { use: 'screens/Timeline', icon: 'ui/icons/medal' },
      C: { use: 'screens/Timeline', icon: 'ui/icons/star' },
    } },
    Heroes: { rect: { left: 72, top: -1416, size: [1400, 500] }, HorizontalLayout: { spacing: 48, align: 'Left' }, in: {
      A: { use: 'ui/HeroTile', in: { Equipped: { active: true }, Face: { in: { Place: { in: { Head: { picture: 'ui/faces/brann' } } }, Label: { text: 'Brann' } } } } },
      B: { use: 'ui/HeroTile', Image: { material: 'locked' }, in: { Face: { in: { Place: { in: { Head: { picture: 'ui/faces/brann', Image: { material: 'locked' } } } }, Label: { text: 'Biff' } } } } },
    } },
    Cards: { rect: { left: 1000, top: -1416, size: [2700, 560] }, GridLayout: { cell: [256, 256], spacing: [12, 12] } },
    Balances: { rect: { left: 2400, top: -888, size: [600, 500] }, VerticalLayout: { spacing: 72, align: 'Top' }, in: {
      A: { use: 'screens/Balance', icon: 'ui/icons/gold', text: '12,450' }, B: { use: 'screens/Balance', icon: 'ui/icons/crystal', text: '320' },
    } },
  },
})";

}  // namespace

// Builds the sheet, brings each group of widgets into different states side by side, lets a little
// time pass and saves what is drawn. The looks are left to the eye; the test itself fails only if
// the game reported errors on the way.
TEST(WidgetPictures, AtWork) {
  HubGame game(HubGame::Mode::Memory, 1920, 1080);
  const std::unique_ptr<engine::Object> sheet = engine::Template::read(SHEET, "widgets");
  engine::Object& root = engine::Template::instantiate(*sheet);
  game.frames(2);
  // The result of find is used without a check, so a path given here has to exist in SHEET.
  const auto at = [&](const char* path) -> engine::Object& { return *root.find(path); };

  int level = 0;
  for (auto* button : at("Levels").allInChildren<UILevelSelectButton>()) {
    button->SetColors(engine::Color(0.94f, 0.89f, 0.81f), engine::Color(0.36f, 0.27f, 0.4f));
    // The counter doubles as the state, so the four buttons go through the values 0 to 3, and a
    // fifth button would need a fifth state. The labels read 9 to 12, since a button shows one
    // more than the number it gets.
    button->Initialize(static_cast<LevelSelectButtonState>(level), level == 1, true, 8 + level, 0);
    ++level;
  }
  const auto& cards = *engine::Assets::only<CardTileInfo>();
  for (const char* id : {"w_m16", "w_rev", "w_ak47", "w_bur", "w_rg", "w_mor", "w_mg", "w_sag", "w_bz", "w_tg", "w_rag",
                         "w_bfg", "g_mol", "g_bt", "b_dro", "b_tu", "v_t", "v_me"}) {
    // A card is a bare object named by its id with a picture on it; the grid of the parent gives
    // it its place and size.
    at("Cards").addChild(id).add<engine::Image>().setPicture(cards.GetCardSpriteById(id));
  }
  at("Stars/A").get<UIStarReplayContainer>()->PopulateWithStars(1);
  at("Stars/B").get<UIStarReplayContainer>()->PopulateWithStars(3);
  int color = 0;
  for (auto* panel : at("Spinners").allInChildren<LoadingPanel>()) {
    // Five spinners take the color values 0 to 4 in turn. The cast isn't checked, so another
    // spinner in SHEET needs another color in the enum.
    panel->StartLoadingWithColor(static_cast<LoadingPanel::LoadingColor>(color++));
  }
  // Both get their indicator switched on, but only B has isRedIndicator in SHEET, so the two kinds
  // stand next to each other, with C left as its template has it.
  for (const char* tile : {"Tiles/A", "Tiles/B"}) at(tile).get<UIInventoryButtonTile>()->UpdateIndicatorImage(true);
  at("Chosen/A").get<UIHomeSelectedItemTile>()->InitalizeWithWeapon(false);
  at("Chosen/B").get<UIHomeSelectedItemTile>()->InitalizeWithGear(false);
  at("Ads/A").get<UIAdsButton>()->Initialize();
  // Goes straight to waiting, without Initialize, to stand beside the button that was only
  // initialized.
  at("Ads/B").get<UIAdsButton>()->OnWaitingForAd(true, true);
  at("Tabs/A").get<UIScrollViewTabButton>()->SetSelected(true);
  at("Tabs/B").get<UIScrollViewTabButton>()->SetNotificationIndicatorActive(true);
  for (const auto& [bar, percent] : {std::pair("Bars/A", 40), std::pair("Bars/B", 100), std::pair("Bars/C", 2)}) {
    at(bar).get<PlayerStatsProgressBar>()->Initalize(percent);
    // The bar doesn't set its number here, so it is given one that grows with the fill: 40 percent
    // shows 1240, 100 shows 3100 and 2 shows 62.
    at(bar).getInChildren<NumberAnimator>()->SetNumberInstant(percent * 31);
  }
  game.pass(0.3f);
  // Started late on purpose: a flash is near its height after a quarter of a second, which is when
  // the picture is taken. Balances/B stays at rest for comparison.
  at("Balances/A").get<UIDotColorImagesContainer>()->Animate({}, false);
  game.pass(0.25f);
  const std::string folder = base::buildPath("pictures/ui/");
  // Makes the missing parents too and accepts a folder that is already there, so the test can run
  // again and replace its picture.
  std::filesystem::create_directories(folder);
  engine::Renderer::get()->savePicture(folder + "widgets.png");
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
