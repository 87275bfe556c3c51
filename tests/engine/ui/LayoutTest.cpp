// Rows, columns, grids and fitters: what they make of their children, and that a change is enough to set them going.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/Fitters.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "tests/engine/ui/UiGame.h"

using namespace engine;

namespace {

// Left edge and width of each child along one axis, from the parent's left or upper edge.
std::vector<std::pair<int, int>> spans(const Object& parent, Axis axis = Axis::Horizontal) {
  std::vector<std::pair<int, int>> result;
  const Rect all = UiRect::find(parent)->worldRect();
  for (const auto& child : parent.children()) {
    if (!child->isActive()) continue;
    const Rect own = UiRect::find(*child)->worldRect();
    if (axis == Axis::Horizontal) {
      result.emplace_back(std::lround(own.x - all.x), std::lround(own.width));
    } else {
      result.emplace_back(std::lround(all.max().y - own.max().y), std::lround(own.height));
    }
  }
  return result;
}

using Spans = std::vector<std::pair<int, int>>;

}  // namespace

TEST(UiLayouts, SetOutTheirChildren) {
  UiGame game;
  const char* asks = "LayoutElement: { minWidth: 50, preferredWidth: 150";  // of something without a size
  const struct {
    std::string group, children;
    Spans spans;
  } cases[] = {
      {"HorizontalLayout: { spacing: 10 }",
       "A: { rect: { size: [100, 50] } }, B: { rect: { size: [200, 50] } }",
       {{345, 100}, {455, 200}}},
      {"HorizontalLayout: { spacing: 10, align: 'Left', padding: [20, 0, 0, 0] }",
       "A: { rect: { size: [100, 50] } }, B: { rect: { size: [200, 50] } }",
       {{20, 100}, {130, 200}}},
      {"HorizontalLayout: { spacing: 0, align: 'Right' }",
       "A: { rect: { size: [100, 50] } }, Off: { rect: {}, active: false }, C: { rect: { size: [100, 50] } }",
       {{800, 100}, {900, 100}}},
      {"HorizontalLayout: { spacing: 0 }",
       std::string("A: { rect: {}, ") + asks + ", flexibleWidth: 1 } }, B: { rect: { size: [250, 50] } }",
       {{0, 750}, {750, 250}}},
      {"HorizontalLayout: { spacing: 0 }",
       std::string("A: { rect: {}, ") + asks + "} }, B: { rect: { size: [900, 50] } }",
       {{0, 100}, {100, 900}}},  // too narrow: it gives way
      {"VerticalLayout: {}",
       "A: { rect: { height: 100 } }, B: { rect: { size: [300, 100] } }",
       {{0, 1000}, {350, 300}}},
      {"GridLayout: { cell: [300, 100], spacing: [20, 20], align: 'TopLeft' }",
       "A: { rect: {} }, B: { rect: {} }, C: { rect: {} }, D: { rect: {} }",
       {{0, 300}, {320, 300}, {640, 300}, {0, 300}}},
      {"GridLayout: { cell: [100, 100], spacing: [0, 0], limit: 'Rows', count: 2, downFirst: true, align: 'Left' }",
       "A: { rect: {} }, B: { rect: {} }, C: { rect: {} }",
       {{0, 100}, {0, 100}, {100, 100}}},
  };
  for (const auto& each : cases) {
    Object& screen = game.show("Box: { rect: { size: [1000, 500] }, " + each.group + ", in: {" + each.children + "} }");
    game.frames();
    EXPECT_EQ(spans(*screen.find("Box")), each.spans) << each.group << each.children;
  }
}

TEST(UiLayouts, FollowAScreenThatIsTurned) {
  UiGame game;
  const Object& box = *game.show(R"(Box: { rect: { size: [1000, 500] }, VerticalLayout: {}, in: {
      Wide: { rect: { height: 100, portrait: { size: [300, 100] } } } } })")
                           .find("Box");
  game.frames();
  EXPECT_EQ(spans(box), (Spans{{0, 1000}}));
  game.renderer->resize(1080, 1920);
  game.frames();
  EXPECT_EQ(spans(box), (Spans{{350, 300}}));
}

TEST(UiLayouts, RunAgainAfterAnyChange) {
  UiGame game;
  Object& screen = game.show(R"(List: { rect: { top: 0, size: [600, 10], pivot: [0.5, 1] },
      VerticalLayout: { spacing: 10 }, ContentFitter: { vertical: 'Preferred' }, in: {
        A: { rect: { height: 100 } },
        Text: { rect: {}, Label: { text: 'One', size: 50 } },
        Row: { rect: {}, HorizontalLayout: {}, in: { Icon: { rect: { size: [80, 80] } } } } } })");
  Object& list = *screen.find("List");
  UiRect& rect = *UiRect::find(list);
  const auto height = [&] {
    game.frames();
    return std::lround(rect.height());
  };
  const long first = height();
  const long line = spans(list, Axis::Vertical)[1].second;
  EXPECT_EQ(first, 100 + 10 + line + 10 + 80);
  EXPECT_EQ(line, std::lround(50 * TextStyle().lineHeight));

  screen.find("Text")->get<Label>()->setText("Long enough to need a second line in a narrow list like this");
  EXPECT_GE(height(), first + line - 2);
  screen.find("Text")->get<Label>()->setText("One");
  screen.find("Icon")->get<UiRect>()->setHeight(180);  // two groups further down
  EXPECT_EQ(height(), first + 100);
  screen.find("A")->setActive(false);
  EXPECT_EQ(height(), first - 10);
  screen.find("A")->setActive(true);
  Object& added = list.addChild("New");
  UiRect::of(added).setAnchors({0.5f, 0.5f});
  UiRect::of(added).setSize(Vec2{10, 50});
  EXPECT_EQ(height(), first + 100 + 60);
  added.setIndex(0);
  game.frames();
  EXPECT_EQ(spans(list, Axis::Vertical)[0], (std::pair<int, int>{0, 50}));
  added.destroy();
  EXPECT_EQ(height(), first + 100);
  screen.find("Icon")->setParent(&screen);
  EXPECT_EQ(height(), first - 80);

  auto& wish = screen.find("A")->add<LayoutElement>();
  wish.setPreferredHeight(300);
  Layout::rebuildNow(rect);  // for those who can't wait for the frame's end
  EXPECT_EQ(std::lround(rect.height()), first - 80 + 200);
  wish.setIgnored(true);
  EXPECT_EQ(height(), first - 80 - 110);
}

TEST(UiLayouts, FollowTheLanguage) {
  UiGame game;
  Texts::setLanguage("en");
  Object& screen = game.show(R"(Row: { rect: {}, HorizontalLayout: {}, in: {
      Text: { rect: {}, text: '$chest/common' }, Price: { rect: {}, Label: { text: '<size=20>$4.99' } } } })");
  Label& text = *screen.find("Text")->get<Label>();
  game.frames();
  const float width = text.rect().width();
  EXPECT_EQ(text.text(), "Common chest");
  EXPECT_EQ(text.characters(), 12);
  EXPECT_EQ(screen.find("Price")->get<Label>()->characters(), 5);  // tags don't count
  Texts::setLanguage("de");
  game.frames();
  EXPECT_EQ(text.text(), "Eine ganz gewöhnliche Truhe");
  EXPECT_GT(text.rect().width(), width * 1.5f);
  Texts::setLanguage("en");
}

TEST(UiLayouts, KeepProportions) {
  UiGame game;
  Object& screen = game.show(R"(Box: { rect: { size: [1000, 500] }, in: {
      Cover: { rect: { size: [100, 100] }, CoverFitter: {} },
      Cast: { rect: { size: [100, 100] }, CoverFitter: { inSight: 80 } } } })");
  game.frames();
  EXPECT_EQ(screen.find("Cover")->scale().x, 10);
  EXPECT_EQ(screen.find("Cast")->scale().x, 6.25f);
  UiRect::find(*screen.find("Box"))->setSize(Vec2{300, 800});
  game.frames();
  for (const char* each : {"Cover", "Cast"}) EXPECT_EQ(screen.find(each)->scale().x, 8) << each;
}
