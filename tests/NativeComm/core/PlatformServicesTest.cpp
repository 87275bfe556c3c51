#include "NativeComm/storage2/Storage2.h"
#include "NativeComm/util/MarketInfo.h"
#include "tests/NativeComm/BridgeGame.h"

namespace NativeComm {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Player = Runtime::Player;

// A phone whose native side is the test; the start-up is through.
class PlatformServicesTest : public BridgeGame {
 protected:
  PlatformServicesTest() : BridgeGame(Player::Android) { start(); }

  struct Core : TestCore<Silent> {
    std::vector<StoreProductRequestInfo> getConsumableInAppProducts() override { return {{2, "gems"}}; }
    void onInAppCallback(bool status, const std::string& id, bool restored,
                         std::shared_ptr<StoreTransaction> transaction, Action<> finishTRCB) override {
      purchases.push_back(id + (status ? " ok" : " failed") + (restored ? " again" : "") + (transaction ? "" : " -"));
      finishTRCB();
    }
    void onConsentChanged(bool npa) override { consents.push_back(npa); }
    std::vector<std::string> purchases;
    std::vector<bool> consents;
  };

  void start() {
    core.initCore(nullptr);
    core.receive(2, 5, 1, 1);
    core.receive(4, 5, 1, 2, 2);
    core.receive(4, 4, 2, 1, 1);
    core.receive(1, 23, 1, 1);
    core.receive(1, 28, 2, 2);
    pass(1);
    core.receive(4, 11, 3, 2);
    core.receive(5, 6, 0, 1, 1);
    core.native().take();
  }
  void answer(int reply, int arg1, int arg2 = 0, const char* data = "null") {
    const Message request = core.native().last();
    core.receive(request.component, reply, request.reqId, arg1, arg2, base::parseJson(data));
  }
  Action<bool> flag() {
    return [this](bool on) { heard.push_back(on ? "yes" : "no"); };
  }
  std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }

  std::vector<std::string> heard;
  Core core;
};

TEST_F(PlatformServicesTest, RatingIsOfferedOncePerVersion) {
  const auto ask = [&](const char* version) {
    core.isRateAvailable(flag());
    answer(10, 1, 2, R"({"m":1})");
    answer(6, 1, 0, version);
  };
  ask(R"({"v":"1.0"})");
  core.isRateAvailable(flag());  // known
  core.rate(MarketInfo(2, "game"));
  core.rate(MarketInfo(2, "game"));
  EXPECT_THAT(takeHeard(), ElementsAre("yes", "yes"));
  EXPECT_EQ(core.native().last().command, 1);
  EXPECT_EQ(core.native().take().size(), 3u) << "the store's page opens once";
  ask(R"({"v":"1.0"})");
  ask(R"({"v":"1.1"})");
  EXPECT_THAT(takeHeard(), ElementsAre("no", "yes"));
}

TEST_F(PlatformServicesTest, RatingIsOfferedAgainAfterThreeWeeks) {
  base::Clock::setWall(1'577'836'800);  // 2020-01-01 00:00 UTC
  core.saveRateData();
  EXPECT_EQ(core.getMiscStorage().get("__rtd_t", Json()), Json(int64_t{-8586237700854775807 - 1}));
  for (const double days : {20.95, 21.0}) {
    base::Clock::setWall(1'577'836'800 + days * 86'400);
    core.checkOneTimeRateAvailable(flag(), "msk");
  }
  EXPECT_THAT(heard, ElementsAre("no", "yes"));
}

TEST_F(PlatformServicesTest, ProductsKeepWhatTheGameGaveThem) {
  const auto ask = [&](int available, int ok, const char* list) {
    core.getProductsData({{2, "a", 1}, {2, "b", 5}, {2, "a", 2}},
                         [this](const std::optional<BaseCore::Products>& products, const Text& error) {
                           if (error) return heard.push_back(*error);
                           for (const auto& [id, each] : *products)
                             heard.push_back(id + base::writeJson(each->userData));
                         });
    answer(4, available);
    if (available == 1) answer(6, ok, 0, list);
  };
  ask(1, 1, R"({"l":[{"i":"a","p":"","t":"","d":"","y":2},{"i":"A","p":"","t":"","d":"","y":2}]})");
  ask(1, 1, R"({"l":[]})");
  ask(1, 2, "null");
  ask(2, 2, "null");
  EXPECT_THAT(heard, ElementsAre("a2", "Anull", BaseCore::INAPP_ERROR_NO_PRODUCTS, BaseCore::INAPP_ERROR_CONNECT,
                                 "In-App purchases disabled."));
}

TEST_F(PlatformServicesTest, OneProduct) {
  for (const auto& [available, found] : {std::pair(1, 1), {1, 2}, {2, 2}}) {
    core.getProductData({2, "a", 7}, [this](const std::shared_ptr<BaseCore::StoreProduct>& product, const Text& error) {
      heard.push_back(product ? product->price + " for " + base::writeJson(product->userData) : *error);
    });
    answer(4, available);
    if (available == 1) answer(3, found, 0, R"({"i":"a","p":"$1","t":"","d":"","y":2})");
  }
  EXPECT_THAT(heard, ElementsAre("$1 for 7", BaseCore::INAPP_ERROR_CONNECT, "In-App purchases disabled."));
}

TEST_F(PlatformServicesTest, PurchasesAreHandedOutAndFinished) {
  core.initInAppCallback();
  core.initInAppCallback();
  EXPECT_EQ(core.native().take().size(), 1u);
  core.receive(2, 2, 0, 1, 0,
               base::parseJson(R"({"a":[{"s":1,"i":"gems","c":"1"},{"s":3,"i":"pack","c":"2"},)"
                               R"({"s":2,"i":"gems","c":"3"},{"s":7,"i":"gems","c":"4"}]})"));
  EXPECT_THAT(core.purchases, ElementsAre("gems ok", "pack ok again", "gems failed -"));
  std::vector<std::string> finished;
  for (const Message& m : core.native().take()) finished.push_back(base::writeJson(m.data));
  EXPECT_THAT(finished,
              ElementsAre(R"({"i":"1","p":"gems","c":1})", R"({"i":"2","p":"pack"})", R"({"i":"3","p":"gems","c":1})"));
  core.restorePurchases();
  answer(4, 2);
  EXPECT_EQ(core.purchases.back(), " failed -");
}

TEST_F(PlatformServicesTest, ConsentMayBeChanged) {
  for (const int consent : {1, 2, 2}) {
    core.changeConsent([this](bool, int value) { heard.push_back(std::to_string(value)); });
    answer(7, 1, consent);
  }
  EXPECT_THAT(heard, ElementsAre("1", "2", "2"));
  EXPECT_THAT(core.consents, ElementsAre(true));
  core.receive(5, 6, 0, 2, 1);
  EXPECT_THROW(core.changeConsent(nullptr), std::runtime_error);
}

TEST_F(PlatformServicesTest, StoragesAndAlerts) {
  EXPECT_THROW(core.initStorage("msk", {}, false), std::runtime_error);
  EXPECT_THROW(core.getStorage("none"), std::runtime_error);
  core.showAlert("t", "m", "ok", {}, flag());
  EXPECT_EQ(core.native().take().size(), 1u);
  core.setGenericAlertCB([this](const Text& title, const Text&, const Text&) { heard.push_back(*title); });
  core.showAlert("t", "m", "ok", {}, flag());
  EXPECT_THAT(heard, ElementsAre("t"));
  EXPECT_THAT(core.native().take(), IsEmpty());
}

// --- what each platform is like ---

TEST(PlatformsTest, EachHasItsOwnWays) {
  struct Case {
    Player player;
    int storeVariant;
    int gamesVariant;
    const char* market;  // as the native side gets it
    const char* traits;
    BaseCore::GameService games;
  };
  using Service = BaseCore::GameService;
  const Case cases[] = {
      {Player::Android, 1, 1, R"({"mt":2,"mp":"android"})", "share back ", Service::Play},
      {Player::Android, 2, 0, R"({"mt":3,"mp":"android"})", "share back amazon ", Service::None},
      {Player::Android, 5, 0, R"({"mt":7,"mp":"android"})", "share back ", Service::None},
      {Player::IPhone, 0, 0, R"({"mt":1,"mp":"protocol","mi":"ios"})", "share back ", Service::GameCenter},
      {Player::Mac, 0, 0, R"({"mt":1,"mp":"protocol","mi":"osx"})", "share standalone back ask ", Service::GameCenter},
      {Player::WindowsStore, 0, 0, R"({"mt":5,"mp":"protocol","mi":"uwp"})", "share back ", Service::XBox},
      {Player::Web, 4, 4, R"({"mt":6,"mp":"fb","mi":"space"})", "web standalone facebook ", Service::Facebook},
      {Player::Windows, 5, 0, R"({"mt":10,"mp":"url"})", "share ", Service::Samsung},
      {Player::Linux, 0, 0, R"({"mt":10,"mp":"url"})", "share back ", Service::Play},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(static_cast<int>(each.player));
    Runtime::get().player = each.player;
    TestGame game;
    TestCore<Silent> core;
    core.setShouldInitGameServices(1, 3);
    core.initCore(nullptr);
    core.receive(2, 5, 1, 1);
    core.receive(4, 5, 1, 2, 2);
    core.receive(4, 4, 2, each.storeVariant, each.gamesVariant);
    core.receive(1, 23, 1, 1);
    Json market = Json::object();
    core.getMarketInfo("protocol", "ios", "osx", "android", "fb", "space", "tizen", "uwp", "url").exportTo(market);
    EXPECT_EQ(base::writeJson(market), each.market);
    EXPECT_EQ(core.getGamesServiceType(), each.games);
    std::string traits;
    if (core.platformHasShareCapability()) traits += "share ";
    if (core.isPlatformWeb()) traits += "web ";
    if (core.isPlatformStandalone()) traits += "standalone ";
    if (core.isPlatformFacebook()) traits += "facebook ";
    if (core.shouldQuitOnBack()) traits += "back ";
    if (core.mustShowQuitConfirmation()) traits += "ask ";
    if (core.isVariantAmazon(core.getStoreVariant())) traits += "amazon ";
    EXPECT_EQ(traits, each.traits);
  }
  Runtime::get() = Runtime();
}

}  // namespace
}  // namespace NativeComm
