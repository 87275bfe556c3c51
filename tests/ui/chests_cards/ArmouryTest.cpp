#include <gmock/gmock.h>

#include "engine/ui/UiRect.h"
#include "tests/ui/framework/HubGame.h"
#include "tests/ui/framework/ScreenShapes.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"

using namespace KTV;

// On every screen all cards are in sight, and what is left free below them is hardly higher than one of them.
TEST(Armoury, CardsFillTheShelvesInSight) {
  HubGame game;
  UIInventoryScreen& armoury = *game.screens().Get<UIInventoryScreen>();
  for (const ScreenShape& shape : SCREEN_SHAPES)
    for (const auto tab : {UIInventoryScreenTab::Weapons, UIInventoryScreenTab::Gear}) {
      SCOPED_TRACE(std::string(tab == UIInventoryScreenTab::Gear ? "gear" : "weapons") + shape.name);
      shape.show();
      game.open(armoury, UIInventoryScreenData{tab});
      game.pass(0.5f);
      const engine::Rect wall = engine::UiRect::of(armoury.object()).worldRect();
      float lowest = wall.max().y, height = 0;
      for (const CardAccessTile* tile : armoury.AssetTiles()) {
        if (!tile->object().isActive()) continue;
        const engine::Rect card = engine::UiRect::of(tile->object()).worldRect();
        EXPECT_GE(card.min().x, wall.min().x);
        EXPECT_LE(card.max().x, wall.max().x);
        lowest = std::min(lowest, card.min().y);
        height = card.max().y - card.min().y;
      }
      EXPECT_GE(lowest, wall.min().y);
      EXPECT_LT(lowest - wall.min().y, height * 1.15f);
      game.main().Manager()->CloseScreen(&armoury, false);
      game.frames();
    }
  SCREEN_SHAPES[0].show();
}
