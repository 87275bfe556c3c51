#include <gmock/gmock.h>

#include "TestGame.h"
#include "engine/core/Assets.h"
#include "engine/core/Checked.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"

using engine::Object;
using engine::Template;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

enum class Side { Left, Right };
[[maybe_unused]] void describe(engine::Enum<Side>& side) { side.value("Left", Side::Left).value("Right", Side::Right); }

struct Price {
  int gold = 0;
  Object* shownOn = nullptr;
};
[[maybe_unused]] void describe(engine::Type<Price>& type) {
  type.field("gold", &Price::gold).required();
  type.field("shownOn", &Price::shownOn);
}

class Shelf : public engine::Asset, public engine::Checked {
 public:
  void onCreate() override { createdAlone = next == nullptr; }
  void onLinked() override { linked = true; }
  void onEnable() override { enabledWithNext = next && next->linked; }
  std::string fault() const override { return size < 0 ? "nothing fits on it" : ""; }
  int size = 0;
  Shelf* next = nullptr;
  std::vector<Shelf*> below;
  bool createdAlone = false, linked = false, enabledWithNext = false;

 private:
  friend void describe(engine::Type<Shelf>& type) {
    type.field("size", &Shelf::size);
    type.field("next", &Shelf::next);
    type.field("below", &Shelf::below);
  }
};

class Sticker : public engine::Component {
 public:
  std::string text;

 private:
  friend void describe(engine::Type<Sticker>& type) { type.field("text", &Sticker::text); }
};

class Goods : public engine::Component {
 public:
  void onConfigure() override { ++configured, total = static_cast<int>(prices.size()); }
  void sell(int count) { sold += count; }

  Sticker* label = nullptr;
  std::vector<Sticker*> labels;
  std::vector<Price> prices;
  std::map<Side, float> weights;
  Object* refill = nullptr;
  Shelf* shelf = nullptr;
  engine::Binding onSold;
  int total = 0, configured = 0, sold = 0;

 private:
  friend void describe(engine::Type<Goods>& type) {
    type.field("label", &Goods::label).fromChildren().required();
    type.field("labels", &Goods::labels).fromChildren();
    type.field("prices", &Goods::prices);
    type.field("weights", &Goods::weights);
    type.field("refill", &Goods::refill);
    type.field("shelf", &Goods::shelf);
    type.field("onSold", &Goods::onSold);
    type.field("total", &Goods::total);
    type.method("sell", &Goods::sell);
  }
};

engine::Registered<Sticker> label;
engine::Registered<Goods> goods;
engine::Registered<Shelf> shelf;

class Contents : public testing::Test {
 protected:
  std::string problem(const std::string& json5) {
    try {
      Template::read(json5, "shop.json5");
    } catch (const std::exception& error) {
      return error.what();
    }
    return "none";
  }
  TestGame game;
};

TEST_F(Contents, TemplatesAreReadOverriddenAndCopied) {
  game.write("templates/Crate.json5", R"({
    at: [1, 2], scale: 2,
    Goods: { prices: [{ gold: 5, shownOn: '#Tag' }], weights: { Left: 0.5 }, onSold: ['sell', 3] },
    in: { Tag: { Sticker: { text: 'cheap' } } },
  })");
  game.write("templates/Rich.json5", R"({
    use: 'Crate', active: false,
    Goods: { weights: { Right: 2 }, refill: 'Crate' },
    in: { Tag: { Sticker: { text: 'dear' }, in: { Small: { Sticker: {} } } } },
  })");
  Object& rich = Template::load("Rich");
  EXPECT_EQ(&Template::load("Rich"), &rich);
  Object& copy = Template::instantiate(rich, {7, 0});
  EXPECT_EQ(copy.name(), "Rich");
  EXPECT_FALSE(copy.isActive());
  EXPECT_EQ(copy.position(), (engine::Vec3{7, 0}));
  EXPECT_EQ(copy.scale().x, 2);

  const Goods& own = *copy.get<Goods>();
  Object* tag = copy.find("Tag");
  ASSERT_TRUE(tag);
  EXPECT_EQ(own.label, tag->get<Sticker>());  // found by rule, in the copy
  EXPECT_EQ(own.label->text, "dear");
  EXPECT_THAT(own.labels, ElementsAre(tag->get<Sticker>(), tag->find("Small")->get<Sticker>()));
  EXPECT_EQ(own.prices.at(0).gold, 5);
  EXPECT_EQ(own.prices.at(0).shownOn, tag);
  EXPECT_THAT(own.weights, ElementsAre(testing::Pair(Side::Right, 2.0f)));
  EXPECT_EQ(own.refill, &Template::load("Crate"));
  EXPECT_EQ(own.configured, 0);  // only the template computes
  EXPECT_EQ(own.total, 1);
  own.onSold();
  EXPECT_EQ(own.sold, 3);
  EXPECT_EQ(Template::load("Crate").find("Tag")->get<Sticker>()->text, "cheap");
  EXPECT_THAT(game.errors, ElementsAre());
}

TEST_F(Contents, MistakesNameFileLineAndHelp) {
  const std::pair<const char*, const char*> cases[] = {
      {"{\n  Stickr: {},\n}",
       "shop.json5:2: 'Stickr' is neither a component nor a short form (children stand under 'in'); "
       "did you mean 'Sticker'?"},
      {"{ Sticker: {\n txt: 'a' } }", "shop.json5:2: Sticker has no field 'txt'; did you mean 'text'?"},
      {"{ Sticker: { text: 3 } }", "shop.json5:1: expected a text for 'text'"},
      {"{ Sticker: {}, Goods: { prices: [{ gold: 'a' }] } }", "shop.json5:1: expected a whole number for 'gold'"},
      {"{ Sticker: {}, Goods: { prices: [5] } }", "shop.json5:1: expected { ... } for 'prices'"},
      {"{ Sticker: 5 }", "shop.json5:1: expected { ... } or [ ... ] for 'Sticker'"},
      {"{ Goods: {} }", "shop.json5:1: Goods on 'shop.json5' needs 'label'"},
      {"{ Sticker: {}, Goods: { prices: [\n{}] } }", "shop.json5:2: Price needs 'gold'"},
      {"{ Sticker: {}, Goods: {\n weights: { Up: 1 } } }", "shop.json5:2: 'Up' is none of Left, Right"},
      {"{ Sticker: {}, Goods: {\n refill: '#Tga' }, in: { Tag: {} } }",
       "shop.json5:2: there is no object '#Tga' in this tree; did you mean 'Tag'?"},
      {"{ Sticker: {}, Goods: { label: '#Tag' }, in: { Tag: {} } }", "shop.json5:1: '#Tag' has no Sticker"},
      {"{ Sticker: {}, Goods: { shelf: '@big' } }", "shop.json5:1: there is no asset '@big'"},
      {"{ Sticker: {}, Goods: { refill: 'Crate' } }",
       "shop.json5:1: template 'Crate' can't be loaded: there is no template 'Crate'"},
      {"{ Sticker: {}, Goods: { onSold: 'sel' } }",
       "shop.json5:1: nothing here has a method 'sel'; did you mean 'sell'?"},
      {"{ Sticker: {}, Sticker: {} }", "shop.json5:1: "},
  };
  for (const auto& [text, expected] : cases) EXPECT_THAT(problem(text), testing::StartsWith(expected)) << text;
}

TEST_F(Contents, TemplatesMayReferToEachOtherButNotUseEachOther) {
  game.write("templates/Hen.json5", "{ Sticker: {}, Goods: { refill: 'Egg' } }");
  game.write("templates/Egg.json5", "{ Sticker: {}, Goods: { refill: 'Hen' } }");
  EXPECT_EQ(Template::load("Hen").get<Goods>()->refill->get<Goods>()->refill, &Template::load("Hen"));

  game.write("templates/A.json5", "{ Sticker: {}, Goods: { refill: 'B' } }");
  game.write("templates/B.json5", "{ use: 'A' }");
  EXPECT_THROW(Template::load("A"), engine::ContentError);
  EXPECT_THROW(Template::load("B"), engine::ContentError);
  Template::forgetAll();
  EXPECT_THROW(Template::load("B"), engine::ContentError);
  EXPECT_EQ(Template::find("A"), nullptr);
}

TEST_F(Contents, AssetsAreAllCreatedThenLinkedThenEnabled) {
  game.write("assets/one.json5", "{ Shelf: { size: 3, next: '@deep/two' } }");
  game.write("assets/deep/two.json5", "{ Shelf: { next: '@one' } }");
  game.write("assets/rack.json5",
             "{ Shelf: { next: '#top' }, in: { top: { Shelf: { below: ['@one', { Shelf: { size: 9, next: '@rack' } }] "
             "} } } }");
  game.write("assets/broken.json5", "{ Shelf: { size: 'big' } }");
  game.write("assets/loose.json5", "{ Shelf: { below: ['#top', null, '@one'] } }");
  game.app.start();
  const auto find = [](const char* name) { return dynamic_cast<Shelf*>(engine::Assets::find(name)); };
  ASSERT_TRUE(find("one") && find("rack/top"));
  EXPECT_EQ(find("one")->next->next, find("one"));
  EXPECT_TRUE(find("one")->createdAlone && find("one")->enabledWithNext);
  const auto& below = find("rack/top")->below;
  ASSERT_EQ(below.size(), 2u);
  EXPECT_EQ(below[0], find("one"));
  EXPECT_EQ(below[1]->size, 9);
  EXPECT_TRUE(below[1]->createdAlone && below[1]->enabledWithNext);
  EXPECT_EQ(below[1]->next, find("rack"));
  EXPECT_THAT(find("loose")->below, ElementsAre(nullptr, find("one")));  // one slip costs one reference
  EXPECT_EQ(engine::Assets::failures(), 2);
  EXPECT_THAT(game.errors, ElementsAre(HasSubstr("broken.json5:1: expected a whole number"),
                                       HasSubstr("loose.json5:1: there is no asset '@loose/top'")));
}

TEST_F(Contents, AnAssetTakesFromAnotherWhatItLeavesOut) {
  game.write("assets/long.json5", "{ Shelf: { use: '@rack/wide', next: '@rack' } }");
  game.write("assets/rack.json5",
             "{ Shelf: {}, in: { wide: { Shelf: { use: '#plain', size: 8 } },"
             " plain: { Shelf: { size: 2, below: [{ size: 1 }, {}] } } } }");
  game.write("assets/slip.json5", "{\n Shelf: { use: '@long', size: -1 } }");
  game.app.start();
  const auto* longShelf = dynamic_cast<Shelf*>(engine::Assets::find("long"));
  ASSERT_TRUE(longShelf);
  EXPECT_EQ(longShelf->size, 8);
  ASSERT_EQ(longShelf->below.size(), 2u);
  EXPECT_EQ(longShelf->below[0]->size, 1);  // where only one class can stand, its name may be left out
  EXPECT_EQ(longShelf->next, engine::Assets::find("rack"));
  EXPECT_THAT(game.errors, ElementsAre(HasSubstr("slip.json5:2: Shelf: nothing fits on it")));
}

TEST_F(Contents, ASceneReplacesTheOldOneUnlessItIsBroken) {
  game.write("scenes/town.json5", "{ in: { Shop: { Sticker: { text: 'open' } }, Keeper: {} } }");
  game.write("scenes/woods.json5", "{ in: { Tree: {} } }");
  game.write("scenes/ruin.json5", "{ in: { Tree: { Stone: {} } } }");
  const auto roots = [] {
    std::vector<std::string> names;
    engine::Scenes::eachRoot([&](Object& root) { names.push_back(root.name()); });
    return names;
  };
  engine::Scenes::load("town");
  EXPECT_THAT(roots(), ElementsAre("Shop", "Keeper"));
  EXPECT_EQ(engine::Scenes::find<Sticker>()->text, "open");
  engine::Scenes::find<Sticker>()->object().keepAcrossLoads();
  EXPECT_THROW(engine::Scenes::load("ruin"), engine::ContentError);

  std::vector<bool> results;
  engine::Scenes::loadOverFrames("ruin", [&](bool loaded) { results.push_back(loaded); });
  game.frames(3);
  EXPECT_THAT(roots(), ElementsAre("Keeper", "Shop"));
  EXPECT_EQ(engine::Scenes::active(), "town");
  engine::Scenes::loadOverFrames("woods", [&](bool loaded) { results.push_back(loaded); });
  EXPECT_TRUE(engine::Scenes::isLoading());
  game.frames(3);
  EXPECT_THAT(results, ElementsAre(false, true));
  EXPECT_THAT(roots(), ElementsAre("Tree", "Shop"));
  EXPECT_EQ(engine::Scenes::active(), "woods");
}

}  // namespace
