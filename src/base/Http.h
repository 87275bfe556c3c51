#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace base {

struct HttpRequest {
  std::string url;
  bool post = false;
  std::string body;  // of a POST, as it goes out
  std::vector<std::pair<std::string, std::string>> headers;
  size_t largestAnswer = 64u << 20;              // bytes; a longer answer is an error
  double longest = 0;                            // seconds for all of it; 0: as long as bytes come
  std::shared_ptr<std::atomic<float>> progress;  // may be none; follows the part of the answer that came, 0 to 1
};

struct HttpResponse {
  std::string body;
  std::string error;  // empty on success; every status outside 200 to 299 is an error
  int status = 0;     // 0 when no answer came
  bool ok() const { return error.empty(); }
};

// Requests over HTTP and HTTPS, several at once. Certificates are always checked. Every request ends in exactly one
// call of its callback, on the main thread: also after 15 s without a byte, which is an error.
class Http {
 public:
  // The error of an answer that says that the request itself is wrong, and would be the next time.
  static constexpr const char* REFUSED = "HTTP status 400";

  using Callback = std::function<void(HttpResponse)>;
  static void send(HttpRequest request, Callback done);

  // "name=value&name=value", each part URL-encoded, in the order given.
  static std::string form(const std::vector<std::pair<std::string, std::string>>& fields);
  // The fields of such a text, decoded; "+" is a blank.
  static std::vector<std::pair<std::string, std::string>> parseForm(std::string_view text);

  // Requests whose URL begins with `prefix` are answered by `handler` inside this process, on a worker thread. An empty
  // handler takes the route back.
  using Handler = std::function<HttpResponse(const HttpRequest&)>;
  static void route(const std::string& prefix, Handler handler);

  static void setSilenceLimit(double seconds);         // the 15 s
  static void setExtraCertificates(std::string file);  // a PEM file that is trusted beside the system's
};

}  // namespace base
