/*
 * Checks that UI assets are loaded by their type and that a load which fails still answers. Pairs
 * of type and path come from a config written into the test content, and a request is answered
 * through a callback that gets the asset or null. In UIAssetLoading the answers come within the
 * call; with Device they come only as game time passes, so several requests can wait together.
 * Both tests create a PoolManager before they ask for anything.
 */
#include "NativeComm/util/Runtime.h"
#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/GCore/CoreFixture.h"
#include "ui/framework/widgets/UIAsset.h"
#include "ui/framework/widgets/UIAssetLoader.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"

using namespace KTV;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class UIAssetLoading : public kvlib::CoreFixture {
 protected:
  UIAssetLoading() {
    content().write("assets/loader.json5", R"({ PoolExpander: {}, in: { Loader: { UIAssetLoader: { config: [
      { assetType: 'MAP_CONTAINER', path: 'Map' }, { assetType: 'MAP_CONTAINER', path: 'OtherMap' },
      { assetType: 'BASE_CONTAINER', path: 'Lost' } ] } } } })");
    // Scale 3 is there to be undone: placing the asset has to bring it to 1.
    content().write("templates/Map.json5", "{ rect: {}, scale: 3, UIAsset: {} }");
    content().write("templates/Place.json5", "{ rect: {}, UIAssetLoaderBase: {} }");
  }
};

}  // namespace

TEST_F(UIAssetLoading, PlacesWhatIsStillWanted) {
  engine::Object::create("pools").add<PoolManager>();
  engine::Object& place = engine::Template::instantiate(engine::Template::load("Place"));
  auto& loader = *place.get<UIAssetLoaderBase>();
  UIAsset* placed = nullptr;
  loader.OnMessageEnter(UIAssetType::MAP_CONTAINER, [&](UIAsset* asset) { placed = asset; });
  ASSERT_TRUE(placed);
  EXPECT_EQ(placed->object().parent(), &place);
  EXPECT_EQ(placed->object().scale().x, 1);
  loader.OnScreenExit();
  EXPECT_TRUE(placed->object().isDestroyed());

  // What can't be loaded is said, and whoever waits goes on.
  auto& assets = *engine::Assets::only<UIAssetLoader>();
  std::vector<bool> answers;
  assets.LoadUIAssetAsync(UIAssetType::BASE_CONTAINER, [&](UIAsset* asset) { answers.push_back(asset != nullptr); });
  // Of the two paths for MAP_CONTAINER only Map has a template, so an answer that isn't null shows
  // that the second entry doesn't spoil the first.
  assets.LoadUIAssetAsync(UIAssetType::MAP_CONTAINER, [&](UIAsset* asset) { answers.push_back(asset != nullptr); });
  EXPECT_THAT(answers, ElementsAre(false, true));
  EXPECT_THAT(errors.back(), HasSubstr("'Lost' can't be loaded"));
  errors.clear();
  // A type that the config doesn't name throws instead of answering null.
  EXPECT_THROW(assets.LoadUIAssetAsync(UIAssetType::MODE_CAMPAIGN_BGR, {}), std::logic_error);
}

namespace {

// There the large pieces lie in a bundle that takes its time; this one never comes.
struct Device : kvlib::CoreGame {
  Device() {
    NativeComm::Runtime::get().player = NativeComm::Runtime::Player::Windows;
    content().write("assets/loader.json5", R"({ PoolExpander: {}, in: { Loader: { UIAssetLoader: {
      config: [{ assetType: 'MAP_CONTAINER', path: 'Map' }] } } } })");
    start(Until::CoreMade);
    engine::Object::create("pools").add<PoolManager>();
  }
  ~Device() override {
    stop();
    // The runtime is shared by the whole process, so it goes back to its defaults, and only after
    // the game that ran on it has stopped.
    NativeComm::Runtime::get() = {};
  }
};

}  // namespace

TEST(UIAssetsOfADevice, AreLoadedOnceForAllWhoWait) {
  Device game;
  auto& loader = *engine::Assets::only<UIAssetLoader>();
  std::string heard;
  const auto ask = [&](const char* name, std::function<void()> then = {}) {
    loader.LoadUIAssetAsync(UIAssetType::MAP_CONTAINER, [&heard, name, then](UIAsset*) {
      heard += name;
      if (then) then();
    });
  };
  ask("a", [&] { ask("c"); });
  ask("b");
  EXPECT_EQ(heard, "");
  game.pass(1);
  EXPECT_EQ(heard, "abc");
  const auto isOfLoad = [](const std::string& line) { return line.find("'Map' can't be loaded") != std::string::npos; };
  // Three requests but two failures: a and b share one load, and c, asked from within a's answer,
  // starts the second.
  EXPECT_EQ(std::count_if(game.errors.begin(), game.errors.end(), isOfLoad), 2);
}
