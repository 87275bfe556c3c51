#pragma once

#include <array>
#include <mutex>
#include <thread>

#include "GCore/core/Types.h"

namespace kvlib::Papka::Simulation {

// The connection to the balancing tool.
struct StateObject {
  static constexpr int BufferSize = 1024;
  int workSocket = -1;
  std::array<char, BufferSize> readBuffer;
  std::string writeBuffer;  // the frame under way
  size_t writeBufferOffset = 0;
  bool isReading = true;  // not while a job runs
};

// How texts travel: each is a frame of its length in two bytes, the lower one first, and its UTF-8 bytes.
class Base {
 public:
  static constexpr int port = 11000;

  void AppendReadBuffer(const StateObject& state, size_t bytesRead);
  Text GetFullDataIfReceived();  // throws when the length is none
  void clearReadBufferMemmory(size_t removeBytes);
  void clearReadBufferMemmory();
  static void CreateWriteBufferWithData(StateObject& state, const std::string& text);
  static void SocketShutdownEnd(int socket);

 private:
  std::string memory_;        // received and not yet read
  size_t requiredBytes_ = 0;  // of the frame that is coming; 0 until its length is here
};

// Waits for the balancing tool on a thread of its own. The latest connection replaces the one before.
class Server : private Base {
 public:
  using Base::port;

  // `jobDataCB` runs on the server's thread, with none when a connection broke. A port that can't be had is no error:
  // there are no jobs then.
  Server(Action<Text> jobDataCB, const std::string& host, int port);
  ~Server();
  void sendJobResult(const std::string& text);  // dropped when nobody is there
  int getPort() const;                          // that was given when 0 was asked for

 private:
  void initServer(const std::string& host, int port);
  void StartListening();
  void AcceptCallback();
  void ReadCallback();
  void Send(const std::string& text);
  void SendCallback();
  void OnSocketError();
  void OnGeneralError() { jobDataCB_({}); }
  void dropClient();
  void wake();

  const Action<Text> jobDataCB_;
  int listener_ = -1, wakeUp_ = -1;
  std::unique_ptr<StateObject> storedClientState_;

  std::mutex mutex_;  // of what follows
  Text result_;       // to send
  bool isEnding_ = false;

  std::thread thread_;
};

}  // namespace kvlib::Papka::Simulation
