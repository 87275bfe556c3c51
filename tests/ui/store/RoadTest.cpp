/*
 * Checks the XP road in the running hub: where its milestone markers stand and what its story text
 * says. Each test builds its own game and opens the road there. The first goes through the screen
 * shapes with the road open; the second opens it anew for each reading, so that the text is made
 * from the current XP.
 */
#include <gmock/gmock.h>

#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Timeline.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "tests/ui/framework/HubGame.h"
#include "tests/ui/framework/ScreenShapes.h"
#include "ui/store/timelines/UITimelineGoodieItem.h"
#include "ui/store/timelines/UITimelineScreen.h"

using namespace KTV;

TEST(Road, KeepsItsMarkersAtTheirRewardsWhenThePhoneIsTurned) {
  HubGame game;
  UITimelineScreen& road = *game.screens().Get<UITimelineScreen>();
  game.open(road, TimelineScreenData(TimelineType::TL_XP));
  game.pass(2);
  const auto milestones = road.object().allInChildren<UITimelineGoodieItem>();
  ASSERT_FALSE(milestones.empty());
  for (const ScreenShape& shape : SCREEN_SHAPES) {
    shape.show();
    game.pass(0.1f);
    for (const UITimelineGoodieItem* each : milestones) {
      ASSERT_NEAR(each->Marker().object().worldPosition().x, each->PivotPoint().object().worldPosition().x, 1)
          << shape.name;
    }
  }
  SCREEN_SHAPES[0].show();
}

TEST(Road, InvitesNobodyWhoHasComeToItsEnd) {
  HubGame game;
  UITimelineScreen& road = *game.screens().Get<UITimelineScreen>();
  const auto story = [&] {
    game.open(road, TimelineScreenData(TimelineType::TL_XP));
    const std::string text = road.object().find("Story")->get<engine::Label>()->text();
    game.main().Manager()->CloseScreen(&road, false);
    game.frames(2);
    return text;
  };
  const std::string invitation = story();
  kvlib::Timeline& ranks = game.core().getXPTimeline();
  // The last group of rewards marks the end. If that is at 5000, then 4999 XP must still show the
  // invitation and one more must change it. This counts on a new game starting without XP.
  const int end = ranks.getAllGoodies().back().front()->getTimelineProgress();
  game.core().getInventoryInternal().addXP(end - 1, false);
  ranks.setProgressSeen();
  EXPECT_EQ(story(), invitation);
  game.core().getInventoryInternal().addXP(1, false);
  ranks.setProgressSeen();
  EXPECT_NE(story(), invitation);
}
