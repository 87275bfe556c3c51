#include <mutex>
#include <set>

#include "NativeComm/components/Misc.h"
#include "NativeComm/fb/FBRequestManager.h"
#include "NativeComm/storage2/Storage2.h"
#include "base/Http.h"
#include "tests/NativeComm/BridgeGame.h"

namespace NativeComm::fb {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class FBRequestManagerTest : public BridgeGame {
 protected:
  FBRequestManagerTest() {
    base::Http::route(FBRequestManager::requestsHost, [this](const base::HttpRequest& request) {
      std::lock_guard lock(mutex);
      posts.push_back(request.url.substr(FBRequestManager::requestsHost.size()) + "?" + request.body);
      const bool refused = request.body.starts_with("d=" + refusedText + "&");
      return base::HttpResponse{.body = refused ? "" : "1"};
    });
    core.receive(4, 9, 0, 2, 1, base::parseJson(R"({"a":"app","u":"me","p":["user_friends"],"t":"t"})"));
    storage2::Storage2& storage = core.getMiscStorage();
    storage2::Storage2::Registry registry;
    registry["msk"] = &storage;
    storage2::Storage2::masterInit(registry, false, false, {false, game.app.dataFolder()}, [] {});
    pass(1);
  }
  ~FBRequestManagerTest() override { base::Http::route(FBRequestManager::requestsHost, nullptr); }

  void listen() {
    manager.setOnRequestCB(
        core.getMiscStorage(), [this](const auto& request) { heard.push_back(request.reqId); }, [](const auto&) {},
        [this](const std::string& text) { return complete.contains(text); },
        [this](const std::string& text) { heard.push_back("settled " + text); });
  }
  static components::misc::FBRequestData request(const char* json) {
    return components::misc::FBRequestData(base::parseJson(json));
  }
  std::vector<std::string> takePosts() {
    pass(0.1f);
    return std::exchange(posts, {});
  }
  std::string stored() { return base::writeJson(manager.getReqStorage()); }

  std::mutex mutex;
  std::vector<std::string> posts, heard;
  std::string refusedText = "none";
  std::set<std::string> complete;
  TestCore<Silent> core;
  FBRequestManager manager{core, core.getMisc()};
};

TEST_F(FBRequestManagerTest, AnswersAreKeptUntilTheServiceSettledThem) {
  manager.handleRequestData({request(R"({"i":"lost","n":"","fi":"x"})")});
  manager.handleRequestData(
      {request(R"({"i":"1","d":"fuel","n":"","fi":"a"})"), request(R"({"i":"2","n":"","fi":"b"})"),
       request(R"({"i":"3","d":"fuel","n":"","fi":"a"})"), request(R"({"i":"4","d":"life","n":"","fi":"c"})")});
  EXPECT_THAT(heard, IsEmpty());
  listen();
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre("2", "1", "3", "4"));
  EXPECT_EQ(stored(), R"({"fuel":["a"],"life":["c"]})");

  complete = {"fuel", "life"};
  refusedText = "life";
  manager.checkCompletedRequests();
  EXPECT_THAT(takePosts(), testing::UnorderedElementsAre("/fb_services/fb_requests.php?d=fuel&p=a&a=app&u=me",
                                                         "/fb_services/fb_requests.php?d=life&p=c&a=app&u=me"));
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre("settled fuel"));
  EXPECT_EQ(stored(), R"({"life":["c"]})");

  manager.handleRequestData({request(R"({"i":"5","d":"fuel","n":"","fi":"d"})")});
  EXPECT_EQ(takePosts().size(), 1u) << "complete already: reported, not kept";
  manager.mergeData(base::parseJson(R"({"life":["z"],"oil":["z","y","z"]})"));
  EXPECT_EQ(stored(), R"({"life":["c"],"oil":["z","y"]})");

  complete.insert("oil");
  refusedText = "none";
  manager.checkCompletedRequests();
  manager.checkCompletedRequests();
  takePosts();
  EXPECT_THAT(heard, testing::UnorderedElementsAre("settled life", "settled oil")) << "each is rewarded once";
}

TEST_F(FBRequestManagerTest, FriendsAreAsked) {
  manager.requestFromFriends("fuel", 3, "Help", "me", [this](bool ok) { heard.push_back(ok ? "yes" : "no"); });
  const Message sent = core.native().last();
  EXPECT_EQ(base::writeJson(sent.data), R"({"t":"Help","m":"me","d":"fuel"})");
  core.receive(4, 9, sent.reqId, 1, 1, base::parseJson(R"({"r":"id","l":["a","b"]})"));
  EXPECT_THAT(takePosts(), ElementsAre("/fb_services/fb_requests.php?d=fuel&i=a%2Cb&c=3&a=app&u=me"));
  EXPECT_THAT(heard, ElementsAre("yes"));
}

}  // namespace
}  // namespace NativeComm::fb
