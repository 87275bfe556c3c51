/*
 * Checks the Facebook part of misc from both ends: calls must come out as the expected texts, and
 * messages put in through core.receive must come back as callbacks. A text such as 4,13,0,2,0
 * holds component, command, request number and two arguments, followed by JSON if there is data.
 * The steps of a test build on each other, since the login and the count of requests carry over
 * from one to the next.
 */
#include "tests/NativeComm/components/ComponentsFixture.h"

namespace NativeComm::components {
namespace {

using testing::ElementsAre;

class FacebookTest : public ComponentsTest {};

TEST_F(FacebookTest, KeepsWhatComesTooEarly) {
  const auto receive = [&](int sub, int ok, const char* data) {
    core.receive(4, 9, 0, sub, ok, base::parseJson(data));
  };
  const auto requests = [this](const std::vector<misc::FBRequestData>& list) { hear(list.at(0).reqId); };
  receive(5, 1, "null");
  receive(6, 1, R"({"l":[{"i":"first","n":"N","fi":"f"}]})");
  receive(6, 1, R"({"l":[{"i":"second","n":"N","fi":"f"}]})");
  receive(10, 1, R"({"r":"a,b"})");
  // The second list of requests replaced the first while no callback was there, so "first" is
  // lost; the ask and the text were kept beside it.
  EXPECT_EQ(
      sends([&] { misc.addFBLoginCB({}, done("ask"), requests, [this](const std::string& text) { hear(text); }); }),
      "4,13,0,2,0");
  EXPECT_THAT(takeHeard(), ElementsAre("ask", "second", "a,b"));
  misc.addFBLoginCB([this](const misc::FBLoginData& login) { hear("1:" + login.userId.value_or("out")); }, {}, {}, {});
  receive(2, 1, R"({"a":"app","u":"me","p":["user_friends"],"t":"tok"})");
  // The login is already known, so the new callback hears of it at once and nothing is sent. The
  // ask was used up by the earlier registration and isn't repeated.
  EXPECT_EQ(
      sends([&] { misc.addFBLoginCB([this](const auto& login) { hear("2:" + *login.userId); }, done("ask"), {}, {}); }),
      "");
  EXPECT_THAT(takeHeard(), ElementsAre("1:me", "2:me"));
  EXPECT_TRUE(misc.isFBLoggedIn(true, false));
  EXPECT_FALSE(misc.isFBLoggedIn(true, true));
  EXPECT_EQ(misc.getFBAppId(), "app");
  EXPECT_EQ(misc.getFBUserProfile()->id, "me");
}

TEST_F(FacebookTest, SpeaksTheAgreedMessages) {
  using Type = Misc::FB_REQ_TYPE;
  using Filter = Misc::FB_REQ_FILTER;
  const auto nobody = [](auto&&...) {};
  const auto refused = [this](const Text&, const List<std::string>&, const Text& error) { hear(error.value_or("")); };
  // Before a login message arrives nothing goes out: the request is refused through its callback,
  // logout and achievement are dropped in silence, and the other three throw.
  EXPECT_EQ(sends([&] {
              misc.fbRequest("t", Type::NONE, "m", {}, Filter::NONE, {}, {}, refused);
              misc.fbLogout();
              misc.fbReportAchievement("a");
              EXPECT_THROW(misc.fbLogin(true, true), std::runtime_error);
              EXPECT_THROW(misc.fbShare({}, "a", "k", {}, nobody), std::runtime_error);
              EXPECT_THROW(misc.fbSetScore(1), std::runtime_error);
            }),
            "");
  EXPECT_THAT(takeHeard(), ElementsAre("Facebook requests are not available"));
  core.receive(4, 9, 0, 2, 1,
               base::parseJson(R"({"a":"app","u":"me","p":["user_friends","publish_actions"],"t":"tok"})"));
  // The rows share one count of requests, so their order matters. Calls with a callback take the
  // next number and the others send 0; the refused request above used none up.
  const std::pair<Action<>, const char*> calls[] = {
      {[&] { misc.fbRequest("t", Type::NONE, "m", {}, Filter::NONE, {}, "d", nobody); },
       R"(4,13,1,1,0,{"t":"t","m":"m","d":"d"})"},
      {[&] { misc.fbRequest({}, Type::SEND, {}, "o", Filter::APP_USERS, {{"a"}}, {}, refused); },
       R"(4,13,2,1,0,{"o":"o","l":["a"],"y":2,"f":2})"},
      {[&] { misc.fbLogin(true, false); }, R"(4,13,0,3,1,{"f":1})"},
      {[&] { misc.fbLogout(); }, "4,13,0,3,2"},
      {[&] { misc.fbShare("u", "a", "k", "o", nobody); }, R"(4,13,3,4,0,{"u":"u"})"},
      {[&] { misc.fbShare({}, "a", "k", "o", nobody); }, R"(4,13,4,4,0,{"a":"a","k":"k","o":"o"})"},
      {[&] { misc.fbDeleteRequests({"r"}); }, R"(4,13,0,7,0,{"l":["r"]})"},
      {[&] { misc.fbReportAchievement("a"); }, R"(4,13,0,8,0,{"a":"a"})"},
      {[&] {
         misc.fbGetUserData({"a", "b"}, nobody);
       },
       R"(4,13,5,11,0,{"l":["a","b"]})"},
      {[&] { misc.fbGetFriends(nobody); }, "4,13,6,12,0"},
  };
  for (const auto& [call, expected] : calls) EXPECT_EQ(sends(call), expected);

  core.receive(4, 9, 2, 1, 2, base::parseJson(R"({"e":"busy"})"));
  EXPECT_THAT(takeHeard(), ElementsAre("busy"));
  // The table used up 1 to 6, so the answer to this call has to carry 7.
  misc.fbGetUserData({"b"}, [this](const auto& users) { hear(users ? users->find("b")->name : "none"); });
  core.receive(4, 9, 7, 11, 1, base::parseJson(R"({"b":{"n":"Bea"}})"));
  EXPECT_THAT(takeHeard(), ElementsAre("Bea"));
}

}  // namespace
}  // namespace NativeComm::components
