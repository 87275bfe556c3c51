#include "base/Http.h"

#include <curl/curl.h>
#include <openssl/ssl.h>

#include <chrono>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "base/Crypto.h"
#include "base/Log.h"
#include "base/Tasks.h"

namespace base {

namespace {

using Time = std::chrono::steady_clock;  // the network's own time: a test that holds the game's clock can't stop it

struct Transfer {
  HttpRequest request;
  Http::Callback done;
  HttpResponse response;
  curl_slist* headers = nullptr;
  std::string extraCertificates;
  Time::time_point lastByte = Time::now();
  curl_off_t sent = 0;
  bool tooLong = false;
  char error[CURL_ERROR_SIZE] = "";

  ~Transfer() { curl_slist_free_all(headers); }
};

// Every request ends here, once.
void finish(const Http::Callback& done, HttpResponse response) {
  if (response.error.empty() && (response.status < 200 || response.status > 299)) {
    response.error = "HTTP status " + std::to_string(response.status);
  }
  Tasks::onMain([done, response = std::move(response)]() mutable {
    if (done) done(std::move(response));
  });
}

size_t onBody(char* data, size_t, size_t size, void* user) {
  auto& transfer = *static_cast<Transfer*>(user);
  transfer.lastByte = Time::now();
  if (transfer.response.body.size() + size > transfer.request.largestAnswer) {
    transfer.tooLong = true;
    return 0;  // ends the transfer
  }
  transfer.response.body.append(data, size);
  return size;
}

size_t onHeader(char*, size_t, size_t size, void* user) {
  static_cast<Transfer*>(user)->lastByte = Time::now();
  return size;
}

int onProgress(void* user, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t sent) {
  auto& transfer = *static_cast<Transfer*>(user);
  if (transfer.request.progress && expected > 0) {
    *transfer.request.progress = static_cast<float>(received) / static_cast<float>(expected);
  }
  if (sent != transfer.sent) transfer.lastByte = Time::now();
  transfer.sent = sent;
  return 0;
}

CURLcode onCertificates(CURL*, void* context, void* user) {
  const std::string& file = static_cast<Transfer*>(user)->extraCertificates;
  return SSL_CTX_load_verify_locations(static_cast<SSL_CTX*>(context), file.c_str(), nullptr)
             ? CURLE_OK
             : CURLE_SSL_CACERT_BADFILE;
}

// One thread that carries all transfers. Never destroyed: the process may end in the middle of a transfer.
class Network {
 public:
  static Network& get() {
    static Network& result = *new Network;
    return result;
  }

  void send(HttpRequest request, Http::Callback done) {
    auto transfer = std::make_unique<Transfer>();
    transfer->request = std::move(request);
    transfer->done = std::move(done);
    {
      std::lock_guard lock(mutex_);
      transfer->extraCertificates = extraCertificates_;
      waiting_.push_back(std::move(transfer));
    }
    curl_multi_wakeup(multi_);
  }

  void setSilenceLimit(double seconds) {
    std::lock_guard lock(mutex_);
    silenceLimit_ = std::chrono::duration<double>(seconds);
  }
  void setExtraCertificates(std::string file) {
    std::lock_guard lock(mutex_);
    extraCertificates_ = std::move(file);
  }

 private:
  Network() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    std::thread([this] { serve(); }).detach();
  }

  [[noreturn]] void serve() {
    for (;;) {
      startWaiting();
      int running = 0;
      curl_multi_perform(multi_, &running);
      int left = 0;
      while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
      }
      endSilent();
      curl_multi_poll(multi_, nullptr, 0, running_.empty() ? 60'000 : 100, nullptr);
    }
  }

  void startWaiting() {
    std::vector<std::unique_ptr<Transfer>> starting;
    {
      std::lock_guard lock(mutex_);
      starting.swap(waiting_);
    }
    for (auto& transfer : starting) {
      transfer->lastByte = Time::now();
      CURL* handle = curl_easy_init();
      setUp(handle, *transfer);
      running_[handle] = std::move(transfer);
      curl_multi_add_handle(multi_, handle);
    }
  }

  static void setUp(CURL* handle, Transfer& transfer) {
    const HttpRequest& request = transfer.request;
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, request.url.starts_with("https:") ? "https" : "http,https");
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(request.longest * 1000));
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // a transfer that ends early doesn't wait for its name look-up
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer.error);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, onBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, onHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, onProgress);
    curl_easy_setopt(handle, CURLOPT_XFERINFODATA, &transfer);
    if (!transfer.extraCertificates.empty()) {
      curl_easy_setopt(handle, CURLOPT_SSL_CTX_FUNCTION, onCertificates);
      curl_easy_setopt(handle, CURLOPT_SSL_CTX_DATA, &transfer);
    }
    if (request.post) {
      curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
      transfer.headers = curl_slist_append(transfer.headers, "Expect:");  // no waiting before a long body
    }
    for (const auto& [name, value] : request.headers) {
      transfer.headers =
          curl_slist_append(transfer.headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
    }
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers);
  }

  void endSilent() {
    std::chrono::duration<double> limit;
    {
      std::lock_guard lock(mutex_);
      limit = silenceLimit_;
    }
    std::vector<CURL*> silent;
    for (const auto& [handle, transfer] : running_) {
      if (Time::now() - transfer->lastByte > limit) silent.push_back(handle);
    }
    for (CURL* handle : silent) end(handle, CURLE_OPERATION_TIMEDOUT);
  }

  void end(CURL* handle, CURLcode result) {
    const std::unique_ptr<Transfer> transfer = std::move(running_.extract(handle).mapped());
    HttpResponse& response = transfer->response;
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    response.status = static_cast<int>(status);
    if (transfer->tooLong) {
      response.error = "the answer is too long";
    } else if (result == CURLE_OPERATION_TIMEDOUT) {
      response.error = "no answer in time";
    } else if (result != CURLE_OK) {
      response.error = transfer->error[0] ? transfer->error : curl_easy_strerror(result);
    }
    if (result != CURLE_OK) response.body.clear();  // half an answer is none
    curl_multi_remove_handle(multi_, handle);
    curl_easy_cleanup(handle);
    finish(transfer->done, std::move(response));
    Tasks::ended();
  }

  CURLM* multi_ = nullptr;
  std::map<CURL*, std::unique_ptr<Transfer>> running_;  // of the network thread alone

  std::mutex mutex_;  // guards what follows
  std::vector<std::unique_ptr<Transfer>> waiting_;
  std::chrono::duration<double> silenceLimit_{15};
  std::string extraCertificates_;
};

struct Routes {
  std::mutex mutex;
  std::map<std::string, std::shared_ptr<const Http::Handler>> handlers;

  std::shared_ptr<const Http::Handler> find(std::string_view url) {  // the longest prefix wins
    std::lock_guard lock(mutex);
    for (auto it = handlers.rbegin(); it != handlers.rend(); ++it) {
      if (url.starts_with(it->first)) return it->second;
    }
    return nullptr;
  }
};

Routes& routes() {
  static Routes& result = *new Routes;
  return result;
}

std::string urlDecode(std::string_view text) {
  const auto digit = [](char c) {
    return c >= '0' && c <= '9'   ? c - '0'
           : c >= 'a' && c <= 'f' ? c - 'a' + 10
           : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                  : -1;
  };
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '%' && i + 2 < text.size() && digit(text[i + 1]) >= 0 && digit(text[i + 2]) >= 0) {
      result += static_cast<char>(digit(text[i + 1]) << 4 | digit(text[i + 2]));
      i += 2;
    } else {
      result += text[i] == '+' ? ' ' : text[i];
    }
  }
  return result;
}

}  // namespace

void Http::send(HttpRequest request, Callback done) {
  const auto handler = routes().find(request.url);
  if (!handler) {
    Tasks::began();
    Network::get().send(std::move(request), std::move(done));
    return;
  }
  Tasks::run([handler, request = std::move(request), done = std::move(done)] {
    HttpResponse response;
    if (!guarded("in-process server", [&] { response = (*handler)(request); })) {
      response = {.error = "the server failed", .status = 500};
    } else if (response.body.size() > request.largestAnswer) {
      response = {.error = "the answer is too long", .status = response.status};
    } else if (response.ok() && !response.status) {
      response.status = 200;
    }
    finish(done, std::move(response));
  });
}

std::string Http::form(const std::vector<std::pair<std::string, std::string>>& fields) {
  std::string result;
  for (const auto& [name, value] : fields) {
    if (!result.empty()) result += '&';
    result += urlEncode(name) + '=' + urlEncode(value);
  }
  return result;
}

std::vector<std::pair<std::string, std::string>> Http::parseForm(std::string_view text) {
  std::vector<std::pair<std::string, std::string>> fields;
  while (!text.empty()) {
    const std::string_view field = text.substr(0, text.find('&'));
    text.remove_prefix(std::min(field.size() + 1, text.size()));
    if (field.empty()) continue;
    const size_t equals = std::min(field.find('='), field.size());
    fields.emplace_back(urlDecode(field.substr(0, equals)),
                        urlDecode(field.substr(std::min(equals + 1, field.size()))));
  }
  return fields;
}

void Http::route(const std::string& prefix, Handler handler) {
  Routes& all = routes();
  std::lock_guard lock(all.mutex);
  if (handler) {
    all.handlers[prefix] = std::make_shared<const Handler>(std::move(handler));
  } else {
    all.handlers.erase(prefix);
  }
}

void Http::setSilenceLimit(double seconds) { Network::get().setSilenceLimit(seconds); }
void Http::setExtraCertificates(std::string file) { Network::get().setExtraCertificates(std::move(file)); }

}  // namespace base
