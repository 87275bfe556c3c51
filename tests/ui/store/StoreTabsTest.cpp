// The shelves of the store: what stands on them, and which tab is lit while several are in view.
#include <gmock/gmock.h>

#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Ui.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/widgets/UIScrollViewTabsPanel.h"
#include "ui/store/shop/UIStoreItemPanel.h"
#include "ui/store/shop/UIStoreScreen.h"

using namespace KTV;

TEST(StoreTabs, TheTappedOneStaysLit) {
  for (const auto& [width, height] : {std::pair(1680, 720), std::pair(720, 1280)}) {
    HubGame game(HubGame::Mode::Nothing, width, height);
    UIStoreScreen& store = *game.screens().Get<UIStoreScreen>();
    game.open(store, UIStoreScreenData(UIStoreScreenData::SECTION_SPECIAL));
    game.pass(3);
    const auto& tabs = store.object().getInChildren<UIScrollViewTabsPanel>()->Tabs();
    for (const UIScrollViewTabConfig& tapped : tabs) {
      if (!tapped.btnTab->object().isActive()) continue;
      game.tap(tapped.btnTab->object());
      game.pass(2);
      for (const UIScrollViewTabConfig& each : tabs) {
        const bool isLit = each.btnTab->object().find("Lit")->get<engine::Image>()->alpha() > 0.5f;
        EXPECT_EQ(isLit, &each == &tapped) << each.btnTab->object().name();
      }
    }
  }
}

TEST(StoreTabs, ShowTheirWaresClearOfANotch) {
  constexpr float NOTCH = 94;  // pixels
  for (const auto& [width, height] : {std::pair(1688, 780), std::pair(720, 1280)}) {
    engine::Ui::setCovered({{NOTCH, 42}, {NOTCH, 0}});  // from the start
    HubGame game(HubGame::Mode::Nothing, width, height);
    UIStoreScreen& store = *game.screens().Get<UIStoreScreen>();
    game.open(store, UIStoreScreenData(UIStoreScreenData::SECTION_SPECIAL));
    game.pass(3);
    for (const UIScrollViewTabConfig& tapped : store.object().getInChildren<UIScrollViewTabsPanel>()->Tabs()) {
      game.tap(tapped.btnTab->object());
      game.pass(2);
      const engine::UiRect& shelf = *tapped.panelInScrollView;
      const engine::Rect seen = shelf.worldRect();
      EXPECT_GE(shelf.canvas()->camera()->worldToScreen(seen.min()).x, NOTCH) << shelf.object().name();
      for (const auto& ware : shelf.object().find("Goods")->children()) {
        const engine::Rect place = engine::UiRect::of(*ware).worldRect();
        if (!ware->isActiveSelf()) continue;
        EXPECT_TRUE(place.y >= seen.y && place.x + place.width <= seen.x + seen.width + 1) << ware->name();
      }
    }
  }
}

TEST(StoreShelves, CardsThatCantGetBetterGiveUpTheirPlace) {
  HubGame game;
  UIStoreScreen& store = *game.screens().Get<UIStoreScreen>();
  const auto& cards = game.core().getInventory().getAllCards();
  const auto improve = [&](auto isMeant) {
    for (const auto& card : cards) {
      while (isMeant(*card) && !card->isMaxLevel()) card->upgradeToNextLevel();
    }
  };
  const auto placesTomorrow = [&] {
    game.sleep(86401);
    game.open(store);
    game.pass(12);  // the simulated store refuses its first answers
    std::string result;
    for (const char* name : {"First", "Second", "Third", "Fourth"}) {
      const engine::Object& place = *store.object().find(name);
      result += !place.isActive() ? '-' : place.find("Complete")->isActive() ? 'C' : 'o';
    }
    game.main().Manager()->CloseScreen(&store, false);
    game.frames();
    return result;
  };
  improve([](const kvlib::ICard& card) { return card.getRarity() == kvlib::Rarity::Common; });
  EXPECT_EQ(placesTomorrow(), "-ooo");
  improve([](const kvlib::ICard&) { return true; });
  EXPECT_EQ(placesTomorrow(), "C---");
}

TEST(StoreShelves, AGiftThatAnotherDeviceTookIsWaitedFor) {
  HubGame game;
  UIStoreScreen& store = *game.screens().Get<UIStoreScreen>();
  game.open(store);
  game.pass(12);
  UIStoreFreePanel& gift = *store.StoreFreeCrystalsPanel();
  gift.MetaProduct()->saveTime();
  gift.OnBuyButtonClick();
  EXPECT_TRUE(gift.object().find("Wait")->isActive());
}
