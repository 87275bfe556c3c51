#include "GCore/core/SimulationServer.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

namespace kvlib::Papka::Simulation {

namespace {

constexpr size_t LENGTH_BYTES = 2;
constexpr size_t LONGEST_FRAME = 32767;
constexpr int BACKLOG = 100;

}  // namespace

// --- frames ---

void Base::AppendReadBuffer(const StateObject& state, size_t bytesRead) {
  memory_.append(state.readBuffer.data(), bytesRead);
}

Text Base::GetFullDataIfReceived() {
  if (requiredBytes_ == 0 && memory_.size() >= LENGTH_BYTES) {
    requiredBytes_ = static_cast<uint8_t>(memory_[0]) | static_cast<uint8_t>(memory_[1]) << 8;
    if (requiredBytes_ == 0 || requiredBytes_ > LONGEST_FRAME) throw std::runtime_error("A frame without a length");
  }
  if (requiredBytes_ == 0 || memory_.size() < requiredBytes_ + LENGTH_BYTES) return {};
  std::string text = memory_.substr(LENGTH_BYTES, requiredBytes_);
  clearReadBufferMemmory(requiredBytes_ + LENGTH_BYTES);
  return text;
}

void Base::clearReadBufferMemmory(size_t removeBytes) {
  memory_.erase(0, removeBytes);
  requiredBytes_ = 0;
}
void Base::clearReadBufferMemmory() { clearReadBufferMemmory(memory_.size()); }

void Base::CreateWriteBufferWithData(StateObject& state, const std::string& text) {
  if (text.size() > LONGEST_FRAME) throw std::runtime_error("Too long for a frame");
  state.writeBuffer = {static_cast<char>(text.size() & 0xff), static_cast<char>(text.size() >> 8)};
  state.writeBuffer += text;
  state.writeBufferOffset = 0;
}

void Base::SocketShutdownEnd(int socket) {
  shutdown(socket, SHUT_RDWR);
  close(socket);
}

// --- the server ---

Server::Server(Action<Text> jobDataCB, const std::string& host, int port) : jobDataCB_(std::move(jobDataCB)) {
  initServer(host, port);
}

Server::~Server() {
  if (thread_.joinable()) {
    {
      std::lock_guard lock(mutex_);
      isEnding_ = true;
    }
    wake();
    thread_.join();
  }
  dropClient();
  if (listener_ >= 0) close(listener_);
  if (wakeUp_ >= 0) close(wakeUp_);
}

void Server::initServer(const std::string& host, int port) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<uint16_t>(port));
  const int yes = 1;
  listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  wakeUp_ = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
  if (listener_ < 0 || wakeUp_ < 0 || inet_pton(AF_INET, host.c_str(), &address.sin_addr) != 1 ||
      setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes) != 0 ||
      bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 || listen(listener_, BACKLOG) != 0) {
    return;
  }
  thread_ = std::thread([this] { StartListening(); });
}

int Server::getPort() const {
  sockaddr_in address{};
  socklen_t size = sizeof address;
  getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
  return ntohs(address.sin_port);
}

void Server::sendJobResult(const std::string& text) {
  {
    std::lock_guard lock(mutex_);
    result_ = text;
  }
  wake();
}

void Server::wake() { eventfd_write(wakeUp_, 1); }

void Server::StartListening() {
  while (true) {
    pollfd waits[] = {{wakeUp_, POLLIN, 0}, {listener_, POLLIN, 0}, {-1, 0, 0}};
    if (const StateObject* client = storedClientState_.get()) {
      const bool isSending = client->writeBufferOffset < client->writeBuffer.size();
      if (isSending || client->isReading)
        waits[2] = {client->workSocket, isSending ? short{POLLOUT} : short{POLLIN}, 0};
    }
    poll(waits, std::size(waits), -1);

    if (waits[2].revents) waits[2].events == POLLOUT ? SendCallback() : ReadCallback();
    if (waits[1].revents) AcceptCallback();
    if (waits[0].revents) {
      eventfd_t count;
      eventfd_read(wakeUp_, &count);
      std::unique_lock lock(mutex_);
      if (isEnding_) return;
      const Text result = std::exchange(result_, {});
      lock.unlock();
      if (result && storedClientState_) Send(*result);
    }
  }
}

void Server::AcceptCallback() {
  const int socket = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
  if (socket < 0) return OnGeneralError();
  dropClient();
  clearReadBufferMemmory();
  storedClientState_ = std::make_unique<StateObject>();
  storedClientState_->workSocket = socket;
}

void Server::ReadCallback() {
  StateObject& state = *storedClientState_;
  const ssize_t count = recv(state.workSocket, state.readBuffer.data(), state.readBuffer.size(), 0);
  if (count == 0) return dropClient();
  if (count < 0) return OnSocketError();
  AppendReadBuffer(state, static_cast<size_t>(count));
  try {
    if (const Text job = GetFullDataIfReceived()) {
      state.isReading = false;
      jobDataCB_(job);
    }
  } catch (const std::exception&) {
    OnSocketError();
  }
}

void Server::Send(const std::string& text) {
  CreateWriteBufferWithData(*storedClientState_, text);
  SendCallback();
}

void Server::SendCallback() {
  StateObject& state = *storedClientState_;
  const ssize_t count = send(state.workSocket, state.writeBuffer.data() + state.writeBufferOffset,
                             state.writeBuffer.size() - state.writeBufferOffset, MSG_NOSIGNAL);
  if (count < 0 && errno != EAGAIN) return OnSocketError();
  if (count > 0) state.writeBufferOffset += static_cast<size_t>(count);
  if (state.writeBufferOffset < state.writeBuffer.size()) return;
  clearReadBufferMemmory();  // the next job starts afresh
  state.isReading = true;
}

void Server::OnSocketError() {
  dropClient();
  OnGeneralError();
}

void Server::dropClient() {
  if (storedClientState_) SocketShutdownEnd(storedClientState_->workSocket);
  storedClientState_.reset();
}

}  // namespace kvlib::Papka::Simulation
