// Several shelves of the store may be in view: lit is the one whose tab was tapped.
#include <gmock/gmock.h>

#include "engine/ui/Image.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/widgets/UIScrollViewTabsPanel.h"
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
