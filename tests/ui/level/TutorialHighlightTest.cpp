#include <gmock/gmock.h>

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/level/tutorial/TutorialCanvasGroupHighlighter.h"

using namespace KTV;

// One arrow follows the other: the hub stays dark between them instead of flashing up, also while a tap waits for its
// answer.
TEST(TutorialHighlight, TheNextOneKeepsTheHubDark) {
  HubGame game;
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
  game.open(home);
  engine::Object& play = *home.object().find("Play");
  TutorialHighlight highlight;
  highlight.tapArrowParentTransform = &play;
  highlight.tapArrowTargetUiRect = engine::UiRect::find(play);
  highlight.highlightObjects = {&play};
  TutorialCanvasGroupHighlighter& highlighter =
      *engine::Assets::only<TutorialCanvasGroupHighlighterInfo>()->TutorialCanvasGroupHighlighter();
  const auto light = [&] { return game.main().Manager()->MainCanvas()->object().get<engine::CanvasGroup>()->alpha(); };

  highlighter.Highlight(highlight, {}, 0, false);
  game.pass(0.5f);
  const float dark = light();
  EXPECT_LT(dark, 0.5f);
  highlighter.CompleteHighlight();
  game.frames();
  highlighter.Highlight(highlight, {}, 0, false);
  for (int frame = 0; frame < 20; ++frame) {
    game.frames();
    ASSERT_LT(light(), dark + 0.2f) << "frame " << frame;
  }
  highlighter.Highlight(
      highlight, [&] { highlighter.StayDark(); }, 0, false);
  highlighter.CompleteHighlight();
  game.pass(0.5f);
  EXPECT_EQ(light(), dark);
  highlighter.AbandonHighlight();
  game.pass(0.5f);
  EXPECT_EQ(light(), 1);
}
