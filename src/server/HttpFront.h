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
    http_.set_payload_max_length(LONGEST_FORM);
    http_.set_keep_alive_max_count(1);  // the end needn't wait for connections that idle
    // Whoever connects and says nothing, or stops half-way, keeps a thread from the others until his time is up.
    http_.new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
    http_.set_keep_alive_timeout(LONGEST_SILENCE);
    http_.set_read_timeout(LONGEST_SILENCE);
    // By itself the library lets a second server share the port: each would hear half of the requests.
    http_.set_socket_options([](socket_t socket) {
      const int yes = 1;
      setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    http_.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
      if (request.method == "POST") return httplib::Server::HandlerResponse::Unhandled;
      response.status = 404;  // before the library reads what comes along
      return httplib::Server::HandlerResponse::Handled;
    });
    // With a reader of its own, because the library takes no form above 8 KB: a long list of events is longer.
    http_.Post(".*", [&server](const httplib::Request& request, httplib::Response& response,
                               const httplib::ContentReader& reader) {
      std::string form;
      const bool isWhole = reader([&form](const char* data, size_t size) {
        form.append(data, size);
        return form.size() <= LONGEST_FORM;  // the library only counts what is announced, and before it is unpacked
      });
      if (!isWhole) {
        response.status = 408;  // by itself the library says 400, which the game takes for a refusal
        return;
      }
      const base::HttpResponse answer = server.answer(request.path, form);
      response.status = answer.status;
      response.set_content(answer.body, "text/plain");
    });
    port_ = port ? (http_.bind_to_port(address, port) ? port : -1) : http_.bind_to_any_port(address);
    if (port_ < 0) {
      throw std::runtime_error("can't listen on " + address + ":" + std::to_string(port) + "; is it taken?");
    }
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
  static constexpr int THREADS = 64, LONGEST_SILENCE = 2;  // seconds
  static constexpr size_t LONGEST_FORM = 1 << 20;

  httplib::Server http_;
  int port_ = 0;
  std::thread thread_;
};

}  // namespace server
