#pragma once

#include <httplib.h>

#include <thread>

#include "server/GameServer.h"

namespace server {

// The game server behind a real port, for tests and for several machines that play together. Plain HTTP: towards the
// outside, something that speaks TLS belongs in front of it. Whoever includes this links cpp-httplib.
class HttpFront {
 public:
  explicit HttpFront(GameServer& server, const std::string& address = "127.0.0.1", int port = 0) {
    http_.set_payload_max_length(1 << 20);
    http_.set_keep_alive_max_count(1);  // the end needn't wait for connections that idle
    // With a reader of its own, because the library takes no form above 8 KB: a long list of events is longer.
    http_.Post(".*", [&server](const httplib::Request& request, httplib::Response& response,
                               const httplib::ContentReader& reader) {
      std::string form;
      reader([&form](const char* data, size_t size) {
        form.append(data, size);
        return true;
      });
      const base::HttpResponse answer = server.answer(request.path, form);
      response.status = answer.status;
      response.set_content(answer.body, "text/plain");
    });
    port_ = port ? (http_.bind_to_port(address, port) ? port : -1) : http_.bind_to_any_port(address);
    if (port_ < 0) throw std::runtime_error("can't listen on " + address);
    thread_ = std::thread([this] { http_.listen_after_bind(); });
    while (!http_.is_running()) std::this_thread::yield();
  }
  ~HttpFront() {
    http_.stop();
    if (thread_.joinable()) thread_.join();
  }
  int port() const { return port_; }
  void wait() { thread_.join(); }

 private:
  httplib::Server http_;
  int port_ = 0;
  std::thread thread_;
};

}  // namespace server
