/*
 * Goes through a table of requests to see that each answer reaches the right one of its callbacks
 * with its values converted. A case makes its call, answer then replies to the message sent last,
 * and the good or bad callback writes its name and values as text into `heard`. All cases share
 * one core, so request numbers keep rising and a callback left over from one case could show up in
 * a later one.
 */
#include "NativeComm/components/Auth.h"
#include "NativeComm/components/Network.h"
#include "NativeComm/util/MarketInfo.h"
#include "tests/NativeComm/components/ComponentsFixture.h"

// Callbacks wait without their types until the answer comes: each answer must find the callback that it was given.
namespace NativeComm::components {
namespace {

// The overloads for bool and std::string must stand before the templates: argument-dependent
// lookup doesn't search this namespace for such types, so a template sees only those declared
// above it.
std::string show(bool value) { return value ? "yes" : "no"; }
std::string show(const std::string& value) { return value; }
std::string show(const gamelib::User& value) { return value->id; }
std::string show(const gamelib::Score& value) { return std::to_string(value.score); }
std::string show(const gamelib::TBGameInfo& value) { return value.gameId; }
std::string show(const Store::ProductPtr& value) { return value->productId; }
std::string show(const GameLib&) { return "games"; }
std::string show(GameLib::TBErr value) { return value == GameLib::TBErr::CANCEL ? "cancelled" : "failed"; }
std::string show(Auth::AuthService value) { return value == Auth::AuthService::Apple ? "apple" : "google"; }
// An empty list gives empty text, which is why one case below expects "good " with a space at its
// end.
template <class T>
std::string show(const std::vector<T>& values) {
  std::string result;
  for (const T& each : values) result += "[" + show(each) + "]";
  return result;
}
// Stands after the vector template because it must find that one for an optional list: {"d":["t"]}
// arrives as such a list and shows as "[t]".
template <class T>
std::string show(const std::optional<T>& value) {
  return value ? show(*value) : "none";
}

class AnswersTest : public ComponentsTest {};

TEST_F(AnswersTest, EachFindsItsCallback) {
  // Takes any number of values of any type that show knows, and so fits callbacks of different
  // signatures. The fold adds a space and the text of each value: 3 and true become "good 3 yes",
  // no values just "good".
  const auto good = [this](const auto&... values) { hear(("good" + ... + (" " + show(values)))); };
  const auto bad = [this](const auto&... values) { hear(("bad" + ... + (" " + show(values)))); };
  const std::string match = R"({"i":"g","p":[],"hd":1,"cd":60,"cp":{"i":"a","lu":50,"s":1},"s":2,"n":0})";
  const MarketInfo market(2, "com.game");
  // A failed transaction would be answered at once without a message, and answer would then have
  // no request of this call to reply to.
  const StoreTransaction paid(base::parseJson(R"({"s":1,"i":"p","c":"c1"})"));
  Auth& auth = core.getAuth();
  Network& network = core.getNetwork();
  // Logs in before the cases of fbShare and fbGetFriends. Their answers come under the same reply
  // number 9 and differ from this one in arg1, with 4 and 12 instead of 2.
  core.receive(4, 9, 0, 2, 1, base::parseJson(R"({"a":"app","u":"me","p":["user_friends"],"t":"tok"})"));

  struct Case {
    Action<> ask;
    int reply, arg1, arg2;
    std::string data;
    const char* heard;
  };
  // In most cases arg1 is 1 for success and 2 for failure. Calls with a single callback hear of a
  // failure through it, as with getFriendsBestScore, where 2 gives "good none no". For isLoggedIn
  // arg1 is the service and arg2 the result, so 2 and 1 give "google yes".
  const Case cases[] = {
      {[&] { games.getPlayerInfo({}, 0, good, bad); }, 4, 1, 0, R"({"u":[{"i":"a"},{"i":"b"}]})", "good [a][b]"},
      {[&] { games.getPlayerInfo({}, 0, good, bad); }, 4, 2, 0, "null", "bad games failed"},
      {[&] { games.getTBGameData("g", good, bad); }, 5, 1, 0, R"({"d":null})", "good none"},
      {[&] { games.getTBGameData("g", good, bad); }, 5, 2, 0, "null", "bad games failed"},
      {[&] { games.loadTurnBasedGames(good, bad); }, 3, 1, 0, R"({"m":[)" + match + "]}", "good games [g]"},
      {[&] { games.loadTurnBasedGames(good, bad); }, 3, 2, 0, "null", "bad games failed"},
      {[&] { games.tbSendMove("g", {}, 0, {}, "", good, bad); }, 6, 1, 0, match, "good g"},
      {[&] { games.tbSendMove("g", {}, 0, {}, "", good, bad); }, 6, 2, 0, "null", "bad"},
      {[&] { games.tbEndMatch("g", "", {}, {}, good, bad); }, 9, 1, 0, match, "good g"},
      {[&] { games.tbEndMatch("g", "", {}, {}, good, bad); }, 9, 2, 0, "null", "bad"},
      {[&] { games.tbNudge("g", {}, "", good); }, 12, 1, 0, "null", "good yes"},
      {[&] { games.tbRespInvite("g", true, good, bad); }, 13, 1, 0, match, "good g"},
      {[&] { games.tbRespInvite("g", true, good, bad); }, 13, 2, 0, "null", "bad"},
      {[&] { games.rematch("g", good, bad); }, 14, 1, 0, match, "good g"},
      {[&] { games.rematch("g", good, bad); }, 14, 2, 0, "null", "bad"},
      {[&] { games.removeGame("g", good, bad); }, 15, 1, 0, "null", "good"},
      {[&] { games.quitOutOfTurn("g", 1, good, bad); }, 16, 1, 0, "null", "good"},
      {[&] { games.quitOutOfTurn("g", 1, good, bad); }, 16, 2, 0, "null", "bad"},
      {[&] { games.loadFriends(good, bad); }, 17, 1, 0, R"({"f":["a","b"]})", "good [a][b]"},
      {[&] { games.loadFriends(good, bad); }, 17, 1, 0, R"({"f":null})", "good "},
      {[&] { games.loadFriends(good, bad); }, 17, 2, 0, "null", "bad"},
      {[&] { games.friendsRequest({}, good); }, 18, 2, 0, "null", "good"},
      {[&] { games.getFriendsBestScore("l", good); }, 21, 1, 0, R"({"s":3})", "good 3 yes"},
      {[&] { games.getFriendsBestScore("l", good); }, 21, 2, 0, "null", "good none no"},
      {[&] { games.showAchievements(good); }, 29, 1, 0, "null", "good yes"},
      {[&] { games.getServerAuth(false, good); }, 31, 1, 0, R"({"d":["t"]})", "good [t]"},
      {[&] { games.getServerAuth(false, good); }, 31, 2, 0, "null", "good none"},

      {[&] {
         store.getProduct({2, "p"}, good, bad);
       },
       3, 1, 0, R"({"i":"p","p":"","t":"","d":"","y":2})", "good p"},
      {[&] {
         store.getProduct({2, "p"}, good, bad);
       },
       3, 2, 0, R"({"i":"p","y":2})", "bad"},
      {[&] { store.hasInstalledApp(market, good); }, 8, 1, 0, "null", "good yes"},
      {[&] { store.verifyStoreTransaction(&paid, good); }, 9, 2, 0, "null", "good no"},

      {[&] { misc.checkUpgraded(good); }, 1, 1, 0, "null", "good yes"},
      {[&] { misc.showAlert("t", "m", "ok", "no", good); }, 3, 2, 0, "null", "good no"},
      {[&] { misc.getPackageVersion(good); }, 6, 1, 0, "{}", "good none"},
      {[&] { misc.getNotificationParam(good); }, 12, 1, 0, R"({"d":"daily"})", "good daily"},
      {[&] { misc.getReferer(good); }, 13, 1, 0, R"({"r":"r"})", "good yes r"},
      {[&] { misc.saveSecure("k", "v", true, good); }, 15, 1, 0, "null", "good yes"},
      {[&] { misc.getSecure("k", good); }, 16, 1, 0, R"({"v":"v"})", "good v yes"},
      {[&] { misc.getSecure("k", good); }, 16, 1, 0, "null", "good none yes"},
      {[&] { misc.fbShare("u", {}, {}, {}, good); }, 9, 4, 1, "null", "good yes"},
      {[&] { misc.fbGetFriends(good); }, 9, 12, 1, R"({"l":["a"]})", "good [a]"},
      {[&] { misc.fbGetFriends(good); }, 9, 12, 2, "null", "good none"},

      {[&] { ads.rewardAdsAvailable(good); }, 5, 2, 0, "null", "good no"},
      {[&] { auth.getAvailableServices(good); }, 1, 0, 0, R"({"l":[2,1]})", "good [google][apple]"},
      {[&] { auth.isLoggedIn(Auth::AuthService::Google, good); }, 2, 2, 1, "null", "good google yes"},
      {[&] { auth.logout(Auth::AuthService::Apple, good); }, 4, 1, 0, "null", "good apple no"},
      {[&] { network.isAvailable(good); }, 1, 1, 0, "null", "good yes"},
      {[&] { network.startService("t", 1, "n", 2, good); }, 2, 1, 0, "null", "good yes"},
  };
  for (const Case& each : cases) {
    each.ask();
    // Copied before the answer, so that a failing case can print the request it was about.
    const Message asked = core.native().last();
    answer(each.reply, each.arg1, each.arg2, each.data);
    // Exactly one entry is allowed: a silent callback, a second call or both callbacks at once
    // would fail here.
    EXPECT_THAT(takeHeard(), testing::ElementsAre(each.heard)) << testing::PrintToString(asked);
  }
  EXPECT_EQ(log, "");
}

}  // namespace
}  // namespace NativeComm::components
