#include "GCore/core/ResourceLoader.h"
#include "NativeComm/assets/AssetBundleManager.h"
#include "NativeComm/assets/AssetBundleManifest.h"
#include "NativeComm/assets/AssetBundleMeta.h"
#include "base/Crypto.h"
#include "engine/core/Assets.h"
#include "engine/core/Type.h"
#include "tests/NativeComm/BridgeGame.h"

namespace kvlib {
namespace {

using NativeComm::assets::AssetBundle;
using NativeComm::assets::AssetBundleManifest;

struct Badge : engine::Component {
  int rank = 0;
};
void describe(engine::Type<Badge>& type) { type.field("rank", &Badge::rank); }
engine::Registered<Badge> registeredBadge;

struct BadgeColours : engine::Asset {};
engine::Registered<BadgeColours> registeredColours;

class ResourceLoaderTest : public NativeComm::BridgeGame {
 protected:
  ResourceLoaderTest() : BridgeGame(NativeComm::Runtime::Player::Windows) {}
};

TEST_F(ResourceLoaderTest, ADesktopReadsItsContentFolder) {
  game.write("templates/signs/Badge.json5", "{ Badge: { rank: 3 } }");
  game.write("assets/colours.json5", "{ BadgeColours: {} }");
  game.app.start();
  ResourceLoader loader(nullptr);
  EXPECT_EQ(loader.Load<Badge>("signs/Badge", "template")->rank, 3);
  EXPECT_FALSE(loader.LoadAsync<Badge>("signs/Badge", "template").keepWaiting());
  EXPECT_EQ(loader.Load<BadgeColours>("colours", "asset"), engine::Assets::only<BadgeColours>());
  EXPECT_EQ(loader.Load<Badge>("late/Badge", "template", true), nullptr);
  game.write("templates/late/Badge.json5", "{ Badge: { rank: 5 } }");
  EXPECT_EQ(loader.Load<Badge>("late/Badge", "template"), nullptr) << "it was kept as missing";
}

TEST_F(ResourceLoaderTest, ADeviceReadsItsBundle) {
  const std::string bytes =
      AssetBundle::pack({{"assets/templates/ForceInclude/signs/badge.template", "{ Badge: { rank: 4 } }"}});
  NativeComm::assets::AssetBundleMeta name("misc");
  name.hash = AssetBundleManifest::hashOf(bytes);
  const std::string file = name.fullNameWithHash();
  game.write("install/ab_data/" + file, bytes);
  const auto crc = static_cast<int64_t>(base::crc32(bytes));
  const Json meta = Json::object({{"..URL", "https://127.0.0.1:1"},
                                  {"..QT", "best"},
                                  {file, Json::object({{"ltype", "i"}, {"tag", nullptr}, {"crc", crc}})}});
  game.write("resources/ab_manifest_meta", base::writeJson(meta));
  const Json entry =
      Json::object({{"hash", *name.hash}, {"size", static_cast<int64_t>(bytes.size())}, {"deps", Json::list()}});
  game.write("resources/ab_manifest",
             AssetBundle::pack({{"assetbundlemanifest", base::writeJson(Json::object({{file, entry}}))}}));

  NativeComm::TestCore<NativeComm::Silent> core;
  ResourceLoader loader(&core.getAssetBundleManager());
  EXPECT_EQ(loader.Load<Badge>("signs/Badge", "template"), nullptr) << "the bundle is still on its way";
  pass(1);
  EXPECT_EQ(log, "");
  const auto coming = loader.LoadAsync<Badge>("signs/Badge", "template", true);
  EXPECT_TRUE(coming.keepWaiting());
  pass(0.1f);
  ASSERT_FALSE(coming.keepWaiting());
  EXPECT_EQ(coming.asset()->rank, 4);
  EXPECT_FALSE(loader.LoadAsync<Badge>("signs/Badge", "template").keepWaiting()) << "it is kept";
  EXPECT_EQ(loader.Load<Badge>("signs/None", "template"), nullptr);
}

}  // namespace
}  // namespace kvlib
