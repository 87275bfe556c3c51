/*
 * Sends real requests to local TLS servers and checks that every one, good or bad, ends in exactly
 * one answer. The work is done in background tasks, while the callbacks wait until
 * Tasks::deliver() runs them on the calling thread. Certificates, the silence limit and routes are
 * settings of the whole process, so the tests put them back. Routes answer requests without any
 * network.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "base/Http.h"
#include "base/Tasks.h"
#include "tests/base/TlsServer.h"

namespace base {
namespace {

// Besides ordinary pages it has two that never finish properly: one sends nothing and one never
// stops sending. They exercise the time limit and the size limit.
class Server : public TlsServer {
 public:
  explicit Server(const char* subject)
      : TlsServer(subject, [this](httplib::Server& server) {
          server.Get("/hello", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content("hello " + request.get_header_value("X-Who"), "text/plain");
          });
          server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.get_header_value("Content-Type") + "|" + request.body, "text/plain");
          });
          server.Get("/missing", [](const httplib::Request&, httplib::Response& response) { response.status = 404; });
          server.Get("/silent", [this](const httplib::Request&, httplib::Response&) { silence(); });
          server.Get("/endless", [this](const httplib::Request&, httplib::Response& r) { talkForever(r); });
        }) {}
};

// Sends one request and checks that it ends in exactly one call.
HttpResponse answerTo(HttpRequest request) {
  HttpResponse result;
  int calls = 0;
  Http::send(std::move(request), [&](HttpResponse response) {
    result = std::move(response);
    ++calls;
  });
  // Once the tasks are idle the answer is ready but must not have been handed over. Only deliver()
  // may make the call, so the count goes from 0 to 1 there.
  EXPECT_TRUE(Tasks::waitUntilIdle(20));
  EXPECT_EQ(calls, 0) << "answered outside the main thread";
  Tasks::deliver();
  EXPECT_EQ(calls, 1);
  return result;
}

class HttpTest : public testing::Test {
 protected:
  // One server and certificate serve all tests of the suite. The process id in the file name keeps
  // test processes running side by side from overwriting each other's file.
  static void SetUpTestSuite() {
    server = new Server("IP:127.0.0.1");
    file = testing::TempDir() + "server-" + std::to_string(getpid()) + ".pem";
    server->writeCertificate(file);
    Http::setExtraCertificates(file);
  }
  static void TearDownTestSuite() {
    Http::setExtraCertificates("");
    std::filesystem::remove(file);
    delete server;
  }
  // Put back after every test, as a short limit could make later requests fail.
  void TearDown() override { Http::setSilenceLimit(15); }

  static inline Server* server = nullptr;
  static inline std::string file;
};

TEST_F(HttpTest, GetAndPost) {
  const HttpResponse hello = answerTo({.url = server->url("/hello"), .headers = {{"X-Who", "soldier"}}});
  EXPECT_EQ(hello.error, "");
  EXPECT_EQ(hello.status, 200);
  EXPECT_EQ(hello.body, "hello soldier");
  // Names and values are both encoded, so the "&" and "=" inside them cannot be taken for
  // separators.
  const std::string form = Http::form({{"a b", "1&2=3"}, {"c", "\xC3\xA9+"}});
  EXPECT_EQ(answerTo({.url = server->url("/echo"), .post = true, .body = form}).body,
            "application/x-www-form-urlencoded|a%20b=1%262%3D3&c=%C3%A9%2B");
}

TEST_F(HttpTest, EveryFailureIsToldOnce) {
  const HttpResponse missing = answerTo({.url = server->url("/missing")});
  EXPECT_EQ(missing.status, 404);
  EXPECT_EQ(missing.error, "HTTP status 404");

  // The page never ends, so the request can finish only because reading stops beyond 100,000
  // bytes.
  EXPECT_EQ(answerTo({.url = server->url("/endless"), .largestAnswer = 100'000}).error, "the answer is too long");

  Http::setSilenceLimit(0.3);
  EXPECT_EQ(answerTo({.url = server->url("/silent")}).error, "no answer in time");

  // A port where no server is expected, a scheme other than the web's, a text that is no URL, and
  // nothing at all. Each still gets its one answer, with an empty body.
  for (const char* url : {"https://127.0.0.1:1/", "file:///etc/hostname", "nonsense", ""}) {
    const HttpResponse response = answerTo({.url = url});
    EXPECT_FALSE(response.ok()) << url;
    EXPECT_EQ(response.body, "");
  }
}

TEST_F(HttpTest, NobodyElsesCertificateIsTaken) {
  // This server has the right address in its certificate, but the certificate was never added to
  // the accepted ones.
  const Server unknown("IP:127.0.0.1");
  const Server otherName("DNS:example.org");
  // The second server is the opposite case: its certificate is added to the accepted file, but it
  // is made out to another name than the address being called. Both conditions must hold for a
  // connection.
  std::ofstream(file, std::ios::app) << [&] {
    const std::string other = file + ".other";
    otherName.writeCertificate(other);
    std::stringstream text;
    text << std::ifstream(other).rdbuf();
    std::filesystem::remove(other);
    return text.str();
  }();
  for (const Server* wrong : {&unknown, &otherName}) {
    const HttpResponse response = answerTo({.url = wrong->url("/hello")});
    EXPECT_FALSE(response.ok());
    // Status 0 means that no HTTP answer was received at all: the connection was given up before
    // the page could be read.
    EXPECT_EQ(response.status, 0);
    EXPECT_EQ(response.body, "");
  }
}

TEST_F(HttpTest, RoutesAnswerInsideTheProcess) {
  const std::string prefix = "https://game.invalid/";
  Http::route(prefix, [](const HttpRequest& request) { return HttpResponse{.body = request.body}; });
  // "broken/1" also begins with the general prefix, yet the handler for the longer one answers.
  // Its exception becomes status 500 and does not escape to the caller.
  Http::route(prefix + "broken", [](const HttpRequest&) -> HttpResponse { throw std::runtime_error("no database"); });
  Http::route(prefix + "no", [](const HttpRequest&) { return HttpResponse{.status = 403}; });
  EXPECT_EQ(answerTo({.url = prefix + "echo", .post = true, .body = "x"}).body, "x");
  EXPECT_EQ(answerTo({.url = prefix + "broken/1"}).status, 500);
  EXPECT_EQ(answerTo({.url = prefix + "no"}).error, "HTTP status 403");
  // A null handler takes the route away. The request then goes out to the network, where names
  // under .invalid do not exist, so the status is 0.
  for (const char* path : {"", "broken", "no"}) Http::route(prefix + path, nullptr);
  EXPECT_EQ(answerTo({.url = prefix + "echo"}).status, 0);
}

TEST(HttpFormTest, ReadsWhatBrowsersWrite) {
  using Fields = std::vector<std::pair<std::string, std::string>>;
  // "+" is a space and empty parts between "&" are skipped. A name without "=" gets an empty
  // value, only the first "=" separates, and the incomplete escape %4 stays as it is. Hex digits
  // may be in either case.
  EXPECT_EQ(Http::parseForm("a=1+2%26&&b&c==%4&%C3%a9="),
            (Fields{{"a", "1 2&"}, {"b", ""}, {"c", "=%4"}, {"\xC3\xA9", ""}}));
}

}  // namespace
}  // namespace base
