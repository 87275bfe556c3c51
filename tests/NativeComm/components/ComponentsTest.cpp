/*
 * Checks both directions of the bridge: the messages that the components send, written out as
 * text, and what they do with replies and unasked news from the native side. sends records what a
 * call sends, answer replies to the latest message, and core.receive delivers news that belongs to
 * no request. Callbacks write into `heard`, whose order is part of the expectation, while errors
 * caught by the bridge are looked for in `log`. The last test floods the bridge with random
 * messages.
 */
#include "NativeComm/components/Auth.h"
#include "NativeComm/components/Network.h"
#include "NativeComm/components/Social.h"
#include "NativeComm/util/MarketInfo.h"
#include "NativeComm/util/PlatformCapabilities.h"
#include "base/Random.h"
#include "tests/NativeComm/components/ComponentsFixture.h"

namespace NativeComm::components {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(ComponentsTest, AnswersFindTheirRequests) {
  struct Comp : BaseComp {
    using BaseComp::BaseComp;
    // The type must be given here because callbacks are kept without theirs; it has to fit the
    // Action<int> that addCallbacks was handed. The 0 picks the first callback of the request.
    void handleCommand(int, int reqId, int arg1, int, const Json&) override { getCallback<void(int)>(reqId, 0)(arg1); }
  } one(1, core.getNComm()), two(2, core.getNComm());
  std::vector<int> got;
  const Action<int> note = [&](int value) { got.push_back(value); };
  EXPECT_EQ(one.addCallbacks(note), 1);
  EXPECT_EQ(one.addCallbacks(note), 2);
  EXPECT_EQ(two.addCallbacks(note), 1);
  // Request 2 is answered before request 1, so order doesn't matter. An answer uses its callback
  // up, which is why the next call with the same number throws, as does number 0, which belongs to
  // no request.
  one.handleCommand(0, 2, 20, 0, nullptr);
  EXPECT_THROW(one.handleCommand(0, 2, 21, 0, nullptr), std::runtime_error);
  EXPECT_THROW(one.handleCommand(0, 0, 22, 0, nullptr), std::runtime_error);
  one.handleCommand(0, 1, 10, 0, nullptr);
  EXPECT_THAT(got, ElementsAre(20, 10));
  EXPECT_THROW(core.getNComm().getComponent(9), std::runtime_error);
  // From the native side an unknown component is only logged, while getComponent throws.
  core.receive(9, 1, 1, 1);
  EXPECT_THAT(log, HasSubstr("Unknown component: 9"));
}

TEST_F(ComponentsTest, StoreAndMiscSpeakTheAgreedMessages) {
  const auto nobody = [](auto&&...) {};
  const MarketInfo market(2, "com.game", "id");
  const StoreTransaction paid(base::parseJson(R"({"s":1,"i":"p","c":"c1","t":"tok"})"));
  // Each text reads component, command, request, two numbers and then the data, if any. Only calls
  // that await an answer draw a request number, and each component counts for itself: getProduct
  // is request 1 of the store and getStoreAvailability request 2, with the calls between them at
  // 0. The order therefore matters, and a new call with a callback in the middle shifts the
  // numbers after it.
  const std::pair<Action<>, const char*> calls[] = {
      {[&] { store.openStorePage(market, false, true, "q"); },
       R"(2,1,0,1,0,{"mt":2,"mp":"com.game","mi":"id","prms":"q"})"},
      {[&] { store.initListener(nobody, nobody); }, "2,2,0,0,0"},
      {[&] { store.finishTransaction(paid, true); }, R"(2,3,0,0,0,{"i":"c1","p":"p","c":1})"},
      {[&] { store.finishTransaction(paid, false); }, R"(2,3,0,0,0,{"i":"c1","p":"p"})"},
      {[&] {
         store.getProduct({2, "p"}, nobody, nobody);
       },
       R"(2,4,1,2,0,{"p":"p"})"},
      {[&] {
         store.pay({"p", "$1", 2});
       },
       R"(2,5,0,2,0,{"p":"p"})"},
      {[&] { store.restore(); }, "2,6,0,0,0"},
      {[&] { store.getStoreAvailability(nobody); }, "2,7,2,0,0"},
      {[&] { store.getAPIAvailability(nobody); }, "2,8,3,0,0"},
      {[&] {
         store.getProducts({{1, "b"}, {2, "a"}}, nobody, nobody);
       },
       R"(2,9,4,0,0,{"l":[{"i":"b","t":1},{"i":"a","t":2}]})"},
      {[&] { store.payOutProduct(); }, "2,10,0,0,0"},
      {[&] { store.hasInstalledApp(market, nobody); }, R"(2,11,5,0,0,{"mt":2,"mp":"com.game","mi":"id"})"},
      {[&] { store.verifyStoreTransaction(&paid, nobody); }, R"(2,12,6,0,0,{"p":"p","t":"tok"})"},

      {[&] { misc.checkUpgraded(nobody); }, "4,1,1,0,0"},
      {[&] { misc.showAlert("t", "m", "ok", {}, nobody); }, R"(4,2,2,0,0,{"t":"t","m":"m","o":"ok"})"},
      {[&] { misc.getPlatformVariant(nobody); }, "4,3,3,0,0"},
      {[&] { misc.getPlatformHardware(nobody); }, "4,4,4,0,0"},
      {[&] { misc.showToast("t"); }, R"(4,5,0,0,0,{"t":"t"})"},
      {[&] { misc.getPackageVersion(nobody); }, "4,6,5,0,0"},
      {[&] { misc.openUrl("u"); }, R"(4,7,0,0,0,{"u":"u"})"},
      {[&] { misc.scheduleNotification("t", "d", "p", 60, 0, true, 42, 3); },
       R"(4,8,0,60,0,{"t":"t","d":"d","p":"p","i":"42","b":3,"s":1})"},
      {[&] { misc.scheduleNotification("t", "d", {}, 60, 9, false, 0, 0); },
       R"(4,8,0,60,9,{"t":"t","d":"d","i":"1","b":0})"},
      {[&] {
         // Three different messages: a list of ids, an empty list, which is still sent as "i":[],
         // and no list at all, which sends no data.
         misc.stopNotification({{5, 6}});
       },
       R"(4,9,0,0,0,{"i":["5","6"]})"},
      {[&] { misc.stopNotification(std::vector<int>()); }, R"(4,9,0,0,0,{"i":[]})"},
      {[&] { misc.stopNotification({}); }, "4,9,0,0,0"},
      {[&] { misc.loadAssetData("n", true, nobody); }, R"(4,10,6,1,0,{"n":"n"})"},
      {[&] { misc.loadOnDemandAsset("t", true, nobody, nobody); }, R"(4,11,7,1,0,{"t":"t"})"},
      {[&] { misc.unloadOnDemandAsset("t", false); }, R"(4,12,0,0,0,{"t":"t"})"},
      {[&] { misc.isRateAvailable(nobody); }, "4,14,8,0,0"},
      {[&] { misc.nativeRate(market); }, R"(4,15,0,0,0,{"mt":2,"mp":"com.game","mi":"id"})"},
      {[&] { misc.vibrate(1, 2, 3, 4); }, R"(4,16,0,1,2,{"v":3,"t":4})"},
      {[&] { misc.getConnectedDisplayInfo(nobody); }, "4,17,9,0,0"},
      {[&] { misc.askNotificationPermission(true, false, true); }, R"(4,18,0,1,0,{"r":1})"},
      {[&] { misc.askNotificationPermission(false, true, false); }, "4,18,0,0,1,{}"},
      {[&] { misc.setBadge(3); }, "4,19,0,3,0"},
      {[&] { misc.getNotificationParam(nobody); }, "4,20,10,0,0"},
      {[&] { misc.getReferer(nobody); }, "4,21,11,0,0"},
      {[&] { misc.toggleBackButtonGestures(true); }, "4,22,0,1,0"},
      {[&] { misc.getOpenAppUri(nobody); }, "4,23,12,0,0"},
      {[&] { misc.saveSecure("k", "v", true, nobody); }, R"(4,24,13,1,0,{"k":"k","v":"v"})"},
      {[&] { misc.saveSecure("k", "v", false, nobody); }, R"(4,24,14,2,0,{"k":"k","v":"v"})"},
      {[&] { misc.getSecure("k", nobody); }, R"(4,25,15,0,0,{"k":"k"})"},
      {[&] { misc.askConfirmOnDemand(); }, "4,26,0,0,0"},
  };
  for (const auto& [call, expected] : calls) EXPECT_EQ(sends(call), expected);
  // The inner check catches the exception, so the outer one can confirm that the refused call sent
  // nothing.
  EXPECT_EQ(sends([&] { EXPECT_THROW(store.initListener(nobody, nobody), std::runtime_error); }), "");
}

TEST_F(ComponentsTest, TheSmallOnesSpeakTheAgreedMessages) {
  const auto nobody = [](auto&&...) {};
  Auth& auth = core.getAuth();
  Network& network = core.getNetwork();
  // As above, the order decides the request numbers. requestConsent takes a callback but sends 0,
  // so changeConsent after it is request 2; a second requestConsent throws while the first is
  // still open. The show calls return false and send nothing, as no ad has been loaded.
  const std::pair<Action<>, const char*> calls[] = {
      {[&] { core.getSocial().share("t", MarketInfo(10, {}), 1, 2, 3, 4, 5, 6); },
       R"(3,1,0,0,0,{"ti":"t","ox":1,"oy":2,"oxl":3,"oyl":4,"ow":5,"oh":6,"mt":10})"},
      {[&] { ads.showAds(); }, "5,1,0,0,0"},
      {[&] { ads.hideAds(); }, "5,2,0,0,0"},
      {[&] { ads.loadInterstitial(); }, "5,3,0,0,0"},
      {[&] { EXPECT_FALSE(ads.showInterstitial()); }, ""},
      {[&] { ads.loadReward(); }, "5,5,0,0,0"},
      {[&] { EXPECT_FALSE(ads.showReward()); }, ""},
      {[&] { ads.rewardAdsAvailable(nobody); }, "5,7,1,0,0"},
      {[&] { ads.requestConsent(nobody); }, "5,8,0,0,0"},
      {[&] { EXPECT_THROW(ads.requestConsent(nobody), std::runtime_error); }, ""},
      {[&] { ads.changeConsent(nobody); }, "5,9,2,0,0"},
      {[&] { network.isAvailable(nobody); }, "7,1,1,0,0"},
      {[&] { network.startService("t", 80, "n", 9, nobody); }, R"(7,2,2,0,0,{"t":"t","p":80,"n":"n","g":9})"},
      {[&] { network.stopService(); }, "7,3,0,0,0"},
      {[&] { network.startDiscovery("t", nobody, nobody); }, R"(7,4,3,0,0,{"t":"t"})"},
      {[&] { network.stopDiscovery(); }, "7,5,0,0,0"},
      {[&] { auth.getAvailableServices(nobody); }, "8,1,1,0,0"},
      {[&] { auth.isLoggedIn(Auth::AuthService::Google, nobody); }, "8,2,2,2,0"},
      {[&] { auth.login(Auth::AuthService::Apple, "n", nobody); }, R"(8,3,3,1,0,{"n":"n"})"},
      {[&] { auth.logout(Auth::AuthService::Apple, nobody); }, "8,4,4,1,0"},
  };
  for (const auto& [call, expected] : calls) EXPECT_EQ(sends(call), expected);
}

TEST_F(ComponentsTest, Purchases) {
  // Comes before there is a listener: it leaves an entry in the log and isn't delivered later, as
  // "early" is missing from what is heard below.
  core.receive(2, 2, 0, 1, 0, base::parseJson(R"({"a":[{"s":1,"i":"early","c":"c"}]})"));
  EXPECT_THAT(log, HasSubstr("component 2, command 2"));
  store.initListener(
      [this](const Store::TransactionPtr& tr) {
        hear(tr->productId.value_or("?") + std::to_string(tr->state) + tr->receipt.value_or(""));
      },
      [this](const Store::ProductPtr& product) { hear("outside: " + product->price); });
  // The transactions are handed on one by one, so the two before the faulty third still arrive.
  // The second has no product and shows as "?2".
  core.receive(2, 2, 0, 1, 0,
               base::parseJson(R"({"a":[{"s":1,"i":"a","c":"c","r":" receipt"},{"s":2},{"s":3,"i":"b"},{"s":2}]})"));
  EXPECT_THAT(takeHeard(), ElementsAre("a1 receipt", "?2")) << "the third has no container, the rest is dropped";
  core.receive(2, 7, 0, 1, 0, base::parseJson(R"({"i":"a","p":"1 $","t":"","d":"","y":2})"));

  // Writes the price as the number it was read as: "1.99" stays 1.99, while "1,99" is no number
  // and gives 0, just like a missing price.
  const auto prices = [this](const std::vector<Store::ProductPtr>& list) {
    for (const auto& each : list) hear(each->productId + " " + base::writeJson(each->unformattedPrice));
  };
  store.getProducts({}, prices, done("error"));
  answer(6, 1, 0,
         R"({"l":[{"i":"a","p":"","t":"","d":"","y":2,"c":"EUR","u":"1.99"},)"
         R"({"i":"b","p":"","t":"","d":"","y":2,"c":"EUR","u":"1,99"},{"i":"c","p":"","t":"","d":"","y":2}]})");
  store.getProducts({}, prices, done("error"));
  answer(6, 2);
  EXPECT_THAT(takeHeard(), ElementsAre("outside: 1 $", "a 1.99", "b 0", "c 0", "error"));

  const StoreTransaction failed(base::parseJson(R"({"s":2})"));
  // With no transaction or a failed one there is nothing to ask, so the callback hears true at
  // once and no message goes out.
  EXPECT_EQ(sends([&] {
              store.verifyStoreTransaction(nullptr, flag());
              store.verifyStoreTransaction(&failed, flag());
            }),
            "");
  EXPECT_THAT(heard, ElementsAre("yes", "yes"));
}

TEST_F(ComponentsTest, FactsAndPacks) {
  misc.getPlatformHardware([this](const PlatformCapabilities& caps) {
    hear(std::string(caps.isTV ? "TV " : "") + (caps.isTablet ? "tablet " : "") + (caps.hasFacebook ? "friends " : "") +
         (caps.isWatch ? "watch" : ""));
  });
  answer(5, 2, 1, R"({"f":1})");
  // The second answer reports success too, but lacks the rate and the names, and so counts as no
  // display.
  for (const char* display : {R"({"w":1920,"h":1080,"r":59.5,"m":"M","d":"D","mo":"X"})", R"({"w":1920,"h":1080})"}) {
    misc.getConnectedDisplayInfo([this](const auto& info) { hear(info ? info->toString() : "no display"); });
    answer(11, 1, 0, display);
  }
  misc.isRateAvailable([this](bool, bool native, bool oneTime) {
    hear(native ? "native" : oneTime ? "once" : "again");
  });
  answer(10, 1, 2, R"({"m":1})");
  // Text that isn't an address is treated like no address at all.
  for (const char* uri : {R"({"r":"game://level/1"})", R"({"r":"no address"})", "null"}) {
    misc.getOpenAppUri([this](const Text& found) { hear(found.value_or("none")); });
    answer(14, 1, 0, uri);
  }
  // Text comes through as it was sent. Other data arrives as Base64 and is decoded: "aGk=" stands
  // for the bytes 0x68 and 0x69, which read "hi".
  for (const int isText : {1, 2}) {
    misc.loadAssetData("n", isText == 1, [this](const Text& content, const Text&) { hear(*content); });
    answer(7, isText, 0, R"({"d":"aGk="})");
  }
  EXPECT_THAT(takeHeard(), ElementsAre("tablet friends ", "1920x1080@59.5, manufacturer: M, model: X, device: D",
                                       "no display", "again", "game://level/1", "none", "none", "aGk=", "hi"));

  misc.setActivityCB(flag());
  // Only changes are passed on, so six messages lead to three calls.
  for (const int started : {1, 1, 2, 2, 2, 1}) core.receive(4, 2, 0, started);
  EXPECT_THAT(takeHeard(), ElementsAre("yes", "no", "yes"));

  // Unlike most requests this one gets several answers, so its callbacks must stay until status 3
  // brings the path. The progress of 40 comes after that and must not be heard. Status 2 is
  // progress with the wifi flag set.
  misc.loadOnDemandAsset(
      "t", false, [this](int progress, bool wifi) { hear(std::to_string(progress) + (wifi ? " wifi" : "")); },
      [this](const Text& path, const Text& error) { hear(path.value_or("") + error.value_or("")); });
  answer(8, 1, 30);
  answer(8, 2, 30);
  answer(8, 3, 0, R"({"p":"/pack"})");
  answer(8, 1, 40);
  EXPECT_THAT(heard, ElementsAre("30", "30 wifi", "/pack"));
}

TEST_F(ComponentsTest, AdsSignInAndDiscovery) {
  core.receive(5, 3, 0, 1);
  // An ad is ready already, but without a listener for it loadReward still asks the native side.
  // Once the listener is set, it hears "yes" directly and no message is sent. Showing the ad uses
  // it up, so the second showReward returns false.
  EXPECT_EQ(sends([&] { ads.loadReward(); }), "5,5,0,0,0") << "nobody listens: the native side is asked";
  ads.setRewardAdLoadedCB(flag());
  EXPECT_EQ(sends([&] { ads.loadReward(); }), "");
  EXPECT_EQ(sends([&] { EXPECT_TRUE(ads.showReward()); }), "5,6,0,0,0");
  EXPECT_EQ(sends([&] { EXPECT_FALSE(ads.showReward()); }), "");
  ads.setRewardAdShowCB([this](bool visible, bool completed) { hear(visible ? "on" : completed ? "reward" : "off"); });
  core.receive(5, 4, 0, 1);
  core.receive(5, 4, 0, 2, 1);
  ads.requestConsent([this](bool error, bool required, int) { hear(error ? "error" : required ? "ask" : "free"); });
  core.receive(5, 6, 0, -1, 3);
  EXPECT_THAT(takeHeard(), ElementsAre("yes", "on", "reward", "error"));

  Auth& auth = core.getAuth();
  // Error 0 counts as a login only if tokens come with it: the first gives status 0 with its
  // token, the second status 2 and the real error status 1.
  const std::pair<int, const char*> logins[] = {{0, R"({"d":["token"]})"}, {0, "null"}, {1, "null"}};
  for (const auto& [error, data] : logins) {
    auth.login(Auth::AuthService::Apple, "n", [this](Auth::AuthService, Auth::LoginStatus status, const auto& tokens) {
      hear(std::to_string(static_cast<int>(status)) + (tokens ? tokens->at(0) : ""));
    });
    answer(3, 1, error, data);
  }
  EXPECT_THAT(takeHeard(), ElementsAre("0token", "2", "1"));

  Network& network = core.getNetwork();
  network.startDiscovery("t", flag(), [this](const auto& found) { hear(found ? found->name : "lost"); });
  core.receive(7, 4, 0, 1, 80, base::parseJson(R"({"n":"game","a":"10.0.0.1"})"));
  core.receive(7, 4, 0, 10);
  // When the start of the discovery fails, the component stops it by itself, which sends 7,5, and
  // tells the first callback "no". The finding callback is dropped, so the next message isn't
  // heard.
  EXPECT_EQ(sends([&] { core.receive(7, 3, 1, 2); }), "7,5,0,0,0");
  core.receive(7, 4, 0, 10);
  EXPECT_THAT(heard, ElementsAre("game", "lost", "no"));
}

TEST_F(ComponentsTest, AListenerMayTakeItselfBack) {
  // Each listener removes itself while it runs and then still uses its captured text. If the
  // bridge called the stored function directly instead of keeping it alive for the call, the text
  // would be destroyed before hear reads it. It is long so that it won't fit into a string's small
  // inner buffer.
  const std::string name = "what it holds must stay until it is through";
  core.getNetwork().startDiscovery("t", nullptr, [this, name](const auto&) {
    core.getNetwork().stopDiscovery();
    hear(name);
  });
  core.receive(7, 4, 0, 10);
  core.setOnUpdateCB([this, name] {
    core.setOnUpdateCB(nullptr);
    hear(name);
  });
  pass(0.1f);
  EXPECT_THAT(heard, ElementsAre(name, name));
}

TEST_F(ComponentsTest, ABrokenListenerKeepsNothingBack) {
  store.initListener(
      [this](const Store::TransactionPtr& tr) {
        // Thrown for the first of two transactions in one message; the second, which was paid for,
        // must be delivered all the same.
        if (tr->state == StoreTransaction::STATE_ERROR) throw std::runtime_error("no popup");
        hear(*tr->productId);
      },
      nullptr);
  core.receive(2, 2, 0, 1, 0, base::parseJson(R"({"a":[{"s":2},{"s":1,"i":"paid","c":"c"}]})"));
  // The first login listener fails, and the one registered after it must still be told.
  misc.addFBLoginCB([](const auto&) { throw std::runtime_error("no screen"); }, {}, {}, {});
  misc.addFBLoginCB([this](const auto&) { hear("logged in"); }, {}, {}, {});
  core.receive(4, 9, 0, 2, 2);
  EXPECT_THAT(heard, ElementsAre("paid", "logged in"));
  EXPECT_THAT(log, testing::AllOf(HasSubstr("no popup"), HasSubstr("no screen")));
}

TEST_F(ComponentsTest, NonsenseDoesNoHarm) {
  // The fixed seed gives the same messages on each run, so a failure can be repeated.
  base::MersenneTwister random(7);
  // Names that real messages use, so that random values get as far as the code that reads them.
  const char* keys[] = {"i", "n", "p", "l", "s", "d", "a", "u", "t", "r", "c", "y", "e", "f", "m", "hd", "cp", "w"};
  // The upper end of range is excluded. Down to depth 2 all eight outcomes are possible, five
  // plain values, a list and twice an object; deeper only the plain ones are, so the nesting ends
  // at depth 3.
  const std::function<Json(int)> value = [&](int depth) -> Json {
    switch (random.range(0, depth > 2 ? 5 : 8)) {
      case 0:
        return nullptr;
      case 1:
        return random.range(-2, 3);
      case 2:
        // Shifts by at most 62, which stays within a signed 64-bit number and yet goes far beyond
        // 32 bits.
        return int64_t{1} << random.range(0, 63);
      case 3:
        return random.range(0, 2) ? "aGk=" : "?";
      case 4:
        return random.unit();
      case 5:
        return Json::list({value(depth + 1), value(depth + 1)});
      default:
        break;
    }
    Json object = Json::object();
    for (int i = random.range(0, 12); i > 0; --i) object.set(keys[random.range(0, std::size(keys))], value(depth + 1));
    return object;
  };
  store.initListener([](auto&&...) {}, nullptr);
  for (int i = 0; i < 20'000; ++i) {
    if (i % 10 == 0) {
      // Each tenth step opens one more request in four components, with empty callbacks that an
      // answer must cope with. The numbers drawn below reach up to i / 10, so they hit requests
      // that were made: at step 25 there are three, and 0 to 2 are drawn.
      games.getPlayerInfo({}, 0, nullptr, nullptr);
      store.getProducts({}, nullptr, nullptr);
      misc.fbGetFriends(nullptr);
      core.getAuth().getAvailableServices(nullptr);
    }
    // One message in four has no data, besides those for which value itself returns null.
    const Json data = random.range(0, 4) ? value(0) : Json();
    core.receive(random.range(0, 10), random.range(0, 35), random.range(0, i / 10 + 1), random.range(0, 13),
                 random.range(0, 3), data);
  }
  pass(1);
  // After 20,000 such messages an ordinary request must still find its callback, and only that one
  // is heard.
  core.getAds().rewardAdsAvailable(flag());
  answer(5, 1);
  EXPECT_THAT(heard, ElementsAre("yes"));
}

}  // namespace
}  // namespace NativeComm::components
