/*
 * Checks bundle names, the packed file format and the bundle manager with good and damaged input.
 * BundleGame::build packs small bundles and writes the two manifest files, load asks the manager
 * for one of them and lets time pass, and note turns the outcome into text in `loaded`. The
 * derived fixtures change where bundles come from: a local TLS server, a pack from the native side
 * or a developer's build folder. Files must be on disk before the load that needs them, and tests
 * replace `core` to begin afresh.
 */
#include <filesystem>
#include <fstream>

#include "NativeComm/assets/AssetBundleLoader.h"
#include "NativeComm/components/Misc.h"
#include "base/Crypto.h"
#include "base/Http.h"
#include "tests/NativeComm/BridgeGame.h"
#include "tests/base/TlsServer.h"

namespace NativeComm::assets {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(AssetBundleMetaTest, ReadsNames) {
  const std::string hash = "0123456789abcdef0123456789abcdef";
  const auto parts = [](const AssetBundleMeta& meta) {
    return meta.name + "|" + meta.hash.value_or("") + "|" + meta.variant.value_or("") + "|" + meta.lang.value_or("") +
           "|" + meta.country.value_or("");
  };
  // A tail after "_" is a hash only at exactly 32 digits with a name before it; with 31 or 33 it
  // stays in the name. A language is the last piece after a dash and has two letters, so
  // "x.hd-lo-en" gives hd-lo and en, while "x.hd-eng" keeps hd-eng as its variant.
  const std::pair<std::string, std::string> names[] = {
      {"scenes_" + hash + ".hd-en_US", "scenes|" + hash + "|hd|en|US"},
      {"misc", "misc||||"},
      {"x.hd-en", "x||hd|en|"},
      {"x.hd-lo-en", "x||hd-lo|en|"},
      {"x.hd-eng", "x||hd-eng||"},
      {"x.hd-e", "x||hd-e||"},
      {"x.hd-en_USA", "x||hd-en_USA||"},
      {"x_" + hash + "0", "x_" + hash + "0||||"},
      {"x_" + hash.substr(1), "x_" + hash.substr(1) + "||||"},
      {"_" + hash, "_" + hash + "||||"},
  };
  for (const auto& [name, expected] : names) {
    const AssetBundleMeta meta(name);
    EXPECT_EQ(parts(meta), expected);
    EXPECT_EQ(meta.fullNameWithHash(), name);
  }
  EXPECT_EQ(AssetBundleMeta(names[0].first).fullName(), "scenes.hd-en_US");
  EXPECT_THROW(AssetBundleMeta("a.b.c"), std::runtime_error);
}

TEST(AssetBundleFileTest, BrokenFilesAreRefused) {
  // The second file holds a zero byte and a line break, so its end can't be found by looking for
  // either.
  const std::string whole = AssetBundle::pack({{"Art/Hero.svg", "<svg/>"}, {"b", std::string("\0\n", 2)}});
  const AssetBundle bundle(whole);
  EXPECT_EQ(bundle.load("art/hero.SVG"), "<svg/>");
  EXPECT_EQ(bundle.load("b"), std::string_view("\0\n", 2));
  EXPECT_EQ(bundle.load("c"), std::nullopt);
  for (size_t length = 0; length < whole.size(); ++length) {
    EXPECT_ANY_THROW(AssetBundle(whole.substr(0, length))) << length;
  }
  // Three bytes follow each table. The entries hold a negative number, one beyond these bytes, one
  // that overflows when 1 is added, a missing number and text in place of a number; the last table
  // is incomplete JSON.
  for (const char* table : {R"({"a":[-1,1]})", R"({"a":[0,9]})", R"({"a":[9223372036854775807,1]})", R"({"a":[0]})",
                            R"({"a":["x",1]})", "{"}) {
    EXPECT_ANY_THROW(AssetBundle("BUNDLE1\n" + std::string(table) + "\nabc")) << table;
  }
}

// --- a build with bundles ---

struct Packed {
  std::string name;  // with variant, language and country
  // Where this text contains "i" in quotes, build also writes the file to install/ab_data;
  // otherwise the bytes stay in `files` for the test to deliver.
  std::string delivery = R"({"ltype":"i","tag":null})";
  // Must be part of the same build call, as fullNames.at throws on other names. Their order is
  // free.
  std::vector<std::string> needs;  // names as above
};

// Each bundle holds one file "what" with the bundle's own name.
class BundleGame : public BridgeGame {
 protected:
  explicit BundleGame(Runtime::Player player = Runtime::Player::Windows) : BridgeGame(player) {}

  // Takes two passes: dependencies are listed by full name with hash, and all hashes are known
  // only once each bundle is packed.
  void build(const std::vector<Packed>& bundles, const std::string& url = "https://127.0.0.1:1") {
    std::map<std::string, std::string> fullNames;
    Json meta = Json::object({{"..URL", url}, {"..QT", "best"}});
    for (const Packed& each : bundles) {
      const std::string bytes = AssetBundle::pack({{"what", each.name}});
      AssetBundleMeta name(each.name);
      name.hash = AssetBundleManifest::hashOf(bytes);
      fullNames[each.name] = name.fullNameWithHash();
      files[name.fullNameWithHash()] = bytes;
      Json entry = base::parseJson(each.delivery);
      entry.set("crc", static_cast<int64_t>(base::crc32(bytes)));
      meta.set(name.fullNameWithHash(), entry);
      if (each.delivery.find(R"("i")") != std::string::npos)
        game.write("install/ab_data/" + name.fullNameWithHash(), bytes);
    }
    Json list = Json::object();
    for (const Packed& each : bundles) {
      const std::string& name = fullNames[each.name];
      Json needs = Json::list();
      for (const std::string& needed : each.needs) needs.push(fullNames.at(needed));
      list.set(name, Json::object({{"hash", AssetBundleManifest::hashOf(files[name])},
                                   {"size", static_cast<int64_t>(files[name].size())},
                                   {"deps", needs}}));
    }
    game.write("resources/ab_manifest_meta", base::writeJson(meta));
    manifest = base::writeJson(list);
    game.write("resources/ab_manifest", AssetBundle::pack({{"assetbundlemanifest", manifest}}));
  }
  AssetBundleManager& manager() { return core->getAssetBundleManager(); }
  // An error is noted with "!" before it, a bundle by the content of "what", and a call with
  // neither as "nothing". Bundles that reach it must therefore hold "what".
  AssetBundleManager::Finished note() {
    return [this](const Bundle& bundle, const Text& error) {
      loaded.push_back(error ? "!" + *error : bundle ? std::string(*bundle->load("what")) : "nothing");
    };
  }
  // Expects `loaded` to be empty beforehand and empties it again, so that exactly one callback is
  // counted for this request.
  std::string load(const std::string& name, const Text& variant = {}, const Text& lang = {}, const Text& country = {}) {
    manager().load(name, {}, {}, variant, lang, country, nullptr, note());
    pass(0.5f);
    EXPECT_EQ(loaded.size(), 1u);
    return loaded.empty() ? "" : std::exchange(loaded, {}).front();
  }

  std::map<std::string, std::string> files;  // by full name with hash
  std::string manifest;
  std::vector<std::string> loaded;
  std::unique_ptr<TestCore<Silent>> core = std::make_unique<TestCore<Silent>>();
};

TEST_F(BundleGame, TheFittingBundleIsChosen) {
  struct Case {
    std::vector<const char*> bundles;
    Text variant, lang, country;
    const char* chosen;
  };
  const char* none = "!Could not resolve asset bundle";
  // The rules behind the cases: an unknown variant falls back to one that exists. A missing
  // language falls back to a bundle without language, not to English. With no language given,
  // plain English serves, but neither en_GB nor German. A missing country falls back to the
  // language alone, so en with AU takes a.hd-en and not a.hd-en_GB.
  const Case cases[] = {
      {{"a"}, "hd", "fr", {}, "a"},
      {{"a.hd-en", "a.hd-de", "a.sd"}, "hd", {}, {}, "a.hd-en"},
      {{"a.hd-en", "a.hd-de", "a.sd"}, "hd", "fr", {}, none},
      {{"a.hd-en", "a.hd-de", "a.hd"}, "hd", "fr", {}, "a.hd"},
      {{"a.sd", "a.hd"}, "xx", {}, {}, "a.hd"},
      {{"a.sd-de", "a.sd-en"}, "xx", "en", {}, "a.sd-en"},
      {{"a.hd-en", "a.hd-en_GB", "a.hd-en_US"}, "hd", "en", "GB", "a.hd-en_GB"},
      {{"a.hd-en_GB", "a.hd-en", "a.hd"}, "hd", "en", "AU", "a.hd-en"},
      {{"a.hd-en_GB", "a.hd-de"}, "hd", {}, {}, none},
      {{"b"}, {}, {}, {}, none},
  };
  for (const Case& each : cases) {
    std::vector<Packed> bundles;
    for (const char* name : each.bundles) bundles.push_back({name});
    // Ends the old core before the next one is made; the assignment below alone would construct
    // the new one while the old still lives.
    core = nullptr;
    core = std::make_unique<TestCore<Silent>>();
    build(bundles);
    EXPECT_EQ(load("a", each.variant, each.lang, each.country), each.chosen) << each.bundles[0];
  }
}

// Art is claimed by scenes, by level and by its own load, and must stay until the last claim goes.
// Scenes also names itself and "off", which has no installed file; neither may hold it up.
TEST_F(BundleGame, WhatABundleNeedsComesAndGoesWithIt) {
  build({{"scenes", R"({"ltype":"i","tag":null})", {"art", "scenes", "sounds", "off"}},
         {"level", R"({"ltype":"i","tag":null})", {"art"}},
         {"art"},
         {"sounds"},
         {"off", R"({"ltype":"n","tag":null})"}});
  // The second argument leaves sounds out: it counts as loaded without a bundle behind it, so its
  // own load below ends with neither bundle nor error.
  manager().load("scenes", {"sounds"}, {}, nullptr, note());
  manager().load("scenes", {}, {}, nullptr, note());
  pass(0.5f);
  EXPECT_THAT(std::exchange(loaded, {}), ElementsAre("scenes", "scenes"));
  EXPECT_EQ(manager().getQualityTag(), "best");
  EXPECT_EQ(load("sounds"), "nothing") << "it counts as loaded";
  EXPECT_EQ(load("level"), "level");
  EXPECT_EQ(load("art"), "art");

  // Of art's three claims each goes by itself.
  std::filesystem::remove_all(Runtime::get().installContent());
  // With the installed files gone, art can load only while it is still in memory. The second
  // unload throws although scenes and level still hold art, because art's own claim is used up.
  manager().unload("art", false);
  EXPECT_THROW(manager().unload("art", false), std::runtime_error);
  // Scenes was loaded twice, yet one unload gives up its claim; otherwise the last load below
  // would still find art.
  manager().unload("scenes", false);
  EXPECT_EQ(load("art"), "art");
  manager().unload("art", false);
  manager().unload("level", false);
  EXPECT_EQ(load("art"), "!Could not load internal AssetBundle 'art'");
}

// Hero needs gun, gun needs shot and shot needs hero. The ring is entered at two places, the
// second time after it was unloaded.
TEST_F(BundleGame, BundlesThatNeedEachOtherLoad) {
  const char* packed = R"({"ltype":"i","tag":null})";
  build({{"hero", packed, {"gun"}}, {"gun", packed, {"art", "shot"}}, {"shot", packed, {"hero", "art"}}, {"art"}});
  for (const char* each : {"hero", "shot"}) {
    EXPECT_EQ(load(each), each);
    manager().unload(each, false);
    EXPECT_THROW(manager().unload("gun", false), std::runtime_error) << "it went, too";
  }
}

TEST_F(BundleGame, DamagedFilesAreRefused) {
  build({{"scenes", R"({"ltype":"i","tag":null})", {"art"}}, {"art"}});
  const std::string file = Runtime::get().installContent() + "/ab_data/";
  for (const auto& [name, bytes] : files) {
    // The replacement is a well-formed bundle, so reading its format can't reveal the damage. The
    // temporary stream closes with the statement, before the load.
    if (name.starts_with("art")) std::ofstream(file + name) << AssetBundle::pack({{"what", "bad art"}});
  }
  EXPECT_EQ(load("scenes"), "!Could not load internal AssetBundle 'art'");
  for (const auto& [name, bytes] : files) std::ofstream(file + name) << bytes;
  EXPECT_EQ(load("scenes"), "scenes") << "asked again, it is tried again";
}

// One core goes through all steps, so a failed reading must not be remembered. Each step gets past
// the last fault and meets the next one, from the missing meta file to a list bundle without its
// asset.
TEST_F(BundleGame, WithoutTheListNothingLoadsUntilItIsThere) {
  EXPECT_EQ(load("a"), "!Error loading manifest meta data");
  game.write("resources/ab_manifest_meta", R"({"a":{"ltype":"i"}})");
  EXPECT_THAT(load("a"), HasSubstr("tag"));
  build({{"a"}});
  game.write("resources/ab_manifest", "");
  EXPECT_EQ(load("a"), "!Error loading manifest bytes");
  game.write("resources/ab_manifest", "no bundle");
  EXPECT_EQ(load("a"), "!Error loading manifest bundle");
  game.write("resources/ab_manifest", AssetBundle::pack({}));
  EXPECT_EQ(load("a"), "!Error loading manifest bundle asset");
  build({{"a"}});
  EXPECT_EQ(load("a"), "a");
}

// --- from the web ---

class WebBundleTest : public BundleGame {
 protected:
  // The certificate must be written before Http is pointed to it, and build needs the server's
  // address. The handler looks at `fault` on each request, so tests can switch it between loads.
  WebBundleTest()
      : server("IP:127.0.0.1", [this](httplib::Server& pages) {
          pages.Get("/ab/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
            ++requests;
            std::string bytes = files[request.matches[1]];
            if (fault == "late") return server.silence();
            if (fault == "endless") return server.talkForever(response);
            if (fault == "altered") bytes.back() ^= 1;
            // The right bytes still follow, so the status alone must lead to a refusal.
            if (fault == "missing") response.status = 404;
            if (fault == "cut") {
              return response.set_content_provider(bytes.size(), "x", [bytes](size_t, size_t, httplib::DataSink& sink) {
                sink.write(bytes.data(), bytes.size() / 2);
                return false;
              });
            }
            response.set_content(bytes, "application/octet-stream");
          });
        }) {
    server.writeCertificate(file);
    base::Http::setExtraCertificates(file);
    build({{"scenes", web, {"art"}}, {"art", web}, {"misc"}}, server.url("/ab"));
  }
  // These settings belong to Http and would otherwise reach into later tests.
  ~WebBundleTest() override {
    base::Http::setExtraCertificates("");
    base::Http::setSilenceLimit(15);
  }

  const char* web = R"({"ltype":"w","tag":null})";
  std::string file = game.app.dataFolder() + "server.pem";
  std::atomic<int> requests = 0;
  std::string fault;
  // Declared last, so that it is destroyed before the members that its handler uses.
  TlsServer server;
};

TEST_F(WebBundleTest, ABadDownloadIsRefusedAndTriedAgain) {
  base::Http::setSilenceLimit(0.3);
  for (const char* each : {"altered", "cut", "late", "endless", "missing"}) {
    fault = each;
    EXPECT_THAT(load("scenes"), HasSubstr("!Could not load AssetBundle 'art'. Error: ")) << each;
  }
  // The server behaves again and the limit is long, so only the unknown certificate can make the
  // next load fail.
  base::Http::setExtraCertificates("");
  fault = "";
  base::Http::setSilenceLimit(15);
  EXPECT_THAT(load("scenes"), HasSubstr("!Could not load AssetBundle 'art'. Error: ")) << "a stranger's certificate";
  base::Http::setExtraCertificates(file);

  std::vector<int> progress;
  manager().load(
      "scenes", {}, {}, [&](int percent) { progress.push_back(percent); }, note());
  pass(0.5f);
  EXPECT_THAT(std::exchange(loaded, {}), ElementsAre("scenes"));
  EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
}

TEST_F(WebBundleTest, DownloadsAreKeptForTheNextStart) {
  EXPECT_EQ(load("scenes"), "scenes");
  // One request each for scenes and art; the next core finds the kept copies and adds none.
  EXPECT_EQ(requests, 2);
  core = nullptr;
  core = std::make_unique<TestCore<Silent>>();
  EXPECT_EQ(load("scenes"), "scenes");
  EXPECT_EQ(requests, 2);

  // A damaged copy is fetched anew, one that no build needs any more goes.
  for (const auto& each : std::filesystem::directory_iterator(game.app.dataFolder() + "bundles")) {
    std::ofstream(each.path()) << "damaged";
  }
  std::ofstream(game.app.dataFolder() + "bundles/00") << "of an older version";
  core = nullptr;
  core = std::make_unique<TestCore<Silent>>();
  EXPECT_EQ(load("scenes"), "scenes");
  EXPECT_EQ(requests, 4);
  EXPECT_FALSE(std::filesystem::exists(game.app.dataFolder() + "bundles/00"));
}

// --- from a pack that the store delivers ---

class PackBundleTest : public BundleGame {
 protected:
  PackBundleTest() : BundleGame(Runtime::Player::Android) {}
  // Status 1 brings progress, 2 sets off the question about cell data, and 3 ends the request with
  // a path in "p" or an error in "e".
  void answer(int status, int progress, const char* data = "null") {
    core->receive(4, 8, request, status, progress, base::parseJson(data));
  }
  // Must be the number of the waiting load: the second load below is request 2.
  int request = 1;
};

TEST_F(PackBundleTest, APackIsFetchedOpenedAndReleased) {
  build({{"scenes.hd", R"({"ltype":"d","dmet":"o","tag":"t1","patch":1})"}});
  game.write("install/ab_data/ab_manifest_meta.json", [&] {
    std::stringstream text;
    text << std::ifstream(Runtime::get().applicationData() + "/resources/ab_manifest_meta").rdbuf();
    return text.str();
  }());
  std::vector<int> progress;
  int questions = 0;
  manager().setOnCellDataConfirmCB([&] { ++questions; });
  manager().load(
      "scenes", {}, {}, "hd", [&](int percent) { progress.push_back(percent); }, note());
  pass(0.5f);
  // The pack's tag joins a prefix, the delivery's tag t1 and the bundle's name, with "_" in place
  // of the dot.
  EXPECT_EQ(core->native().last(), (Message{4, 11, 1, 1, 0, Json::object({{"t", "k47ass_t1_scenes_hd"}})}));
  answer(2, 0);
  EXPECT_EQ(questions, 1);
  answer(1, 40);
  answer(3, 0, R"({"e":"No space left"})");
  EXPECT_THAT(std::exchange(loaded, {}), ElementsAre("!No space left"));
  EXPECT_THAT(progress, ElementsAre(40));

  manager().load("scenes", {}, {}, "hd", nullptr, note());
  request = 2;
  const std::string pack = game.app.dataFolder() + "pack";
  std::filesystem::create_directories(pack + "/ab_data");
  for (const auto& [name, bytes] : files) std::ofstream(pack + "/ab_data/" + name + ".obb") << bytes;
  answer(3, 0, base::writeJson(Json::object({{"p", pack}})).c_str());
  pass(0.5f);
  EXPECT_THAT(loaded, ElementsAre("scenes.hd"));
  manager().unload("scenes", false);
  EXPECT_EQ(core->native().last(), (Message{4, 12, 0, 1, 0, Json::object({{"t", "k47ass_t1_scenes_hd"}})}));
}

// --- a developer's own build ---

class OwnBuildTest : public BundleGame {
 protected:
  OwnBuildTest() : BundleGame(Runtime::Player::Linux) {}
};

TEST_F(OwnBuildTest, LoadsAsTheSettingsSay) {
  build({{"a.hd-en"}, {"a.low-en"}, {"a.low-fr"}});
  const std::string folder = Runtime::get().applicationData();
  EXPECT_THAT(load("a"), HasSubstr("!EditorTargetPlatform not set."));
  // The project folder lies beside AssetBundles, where the list is a file named after the target,
  // in a folder of the same name.
  Runtime::get().applicationDataPath = folder + "/project";
  Runtime::get().editorTarget = "Phone";
  game.write("project/asset_bundle_settings.json", "");
  game.write("AssetBundles/Phone/Phone",
             AssetBundle::pack({{"assetbundlemanifest", R"({"a.b.c":{"hash":"0","size":1,"deps":[]}})"}}));
  core = nullptr;
  core = std::make_unique<TestCore<Silent>>();
  core->initCore(nullptr);
  EXPECT_THAT(load("a"), HasSubstr("Must have 1 dot only in: a.b.c"));
  // With 1 the "over_" entry lets low and fr replace the hd and en that are asked for; with 0 the
  // request stands.
  for (const char* on : {"0", "1"}) {
    game.write("AssetBundles/Phone/Phone", AssetBundle::pack({{"assetbundlemanifest", manifest}}));
    for (const auto& [name, bytes] : files) game.write("AssetBundles/Phone/" + name, bytes);
    game.write("project/asset_bundle_settings.json",
               R"({"ov_Phone":"low","ol_Phone":"fr","over_Phone":)" + std::string(on) + "}");
    core = nullptr;
    core = std::make_unique<TestCore<Silent>>();
    core->initCore(nullptr);
    EXPECT_EQ(load("a", "hd", "en"), on[0] == '1' ? "a.low-fr" : "a.hd-en");
  }
}

// --- the start-up with a first scene in a bundle ---

TEST_F(BundleGame, TheFirstScenesBundleHoldsTheStartUp) {
  int starts = 0;
  std::vector<std::string> reports;
  core->initCore([&] { ++starts; },
                 [] {
                   return std::make_unique<InitialSceneLoader>("scenes", "hd", InitialSceneLoader::Names(),
                                                               InitialSceneLoader::Names());
                 },
                 [&](int progress, const Action<>&, const Text& error) {
                   reports.push_back(std::to_string(progress) + error.value_or(""));
                 });
  EXPECT_THROW(core->startInitialSceneLoad(), std::runtime_error) << "nobody asked for a bundle yet";
  // The third number is the request that is answered; each component counts its own, so 1 and 2
  // occur more than once.
  core->receive(2, 5, 1, 1);
  core->receive(4, 5, 1, 2, 2);
  core->receive(4, 4, 2, 0, 0);
  core->receive(1, 23, 1, 2);
  core->receive(1, 28, 2, 2);
  pass(1);
  core->receive(4, 11, 3, 2);
  EXPECT_THROW(core->startInitialSceneLoad(), std::runtime_error) << "it is under way";
  pass(1);
  EXPECT_THAT(reports, ElementsAre("-1Error loading manifest meta data"));
  pass(10);
  EXPECT_THAT(log, HasSubstr("The start-up still waits for the first scene's bundle"));
  build({{"scenes.hd"}, {"scenes.low"}});
  // After a failure the load may be asked for again; this time it goes through and adds no report.
  core->startInitialSceneLoad();
  pass(1);
  core->receive(5, 6, 0, 1, 1);
  EXPECT_EQ(starts, 1);
  EXPECT_EQ(reports.size(), 1u);
}

}  // namespace
}  // namespace NativeComm::assets
