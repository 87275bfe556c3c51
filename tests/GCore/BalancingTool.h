/*
 * Plays the client of a length-prefixed protocol on a blocking loopback socket. ask() sends a text
 * behind a two-byte length, and answer() reads such a length, then that many bytes. Both share one
 * stream, so answers must be read in the order they come, and a partly read one would shift those
 * after it.
 */
#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

namespace kvlib {

// The balancing tool's end of a connection.
class BalancingTool {
 public:
  explicit BalancingTool(int port) : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
    // A receive that gets nothing gives up after five seconds instead of hanging the test.
    const timeval limit{5, 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  }
  ~BalancingTool() { close(socket_); }
  void send(const std::string& bytes) { ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  std::string receive(size_t count) {  // less when the connection ends or nothing comes
    std::string bytes(count, 0);
    const ssize_t got = recv(socket_, bytes.data(), count, MSG_WAITALL);
    bytes.resize(got > 0 ? static_cast<size_t>(got) : 0);
    return bytes;
  }
  void ask(const std::string& job) { send(frame(job)); }
  std::string answer() {
    const std::string length = receive(2);
    if (length.size() < 2) return "nothing came";
    return receive(static_cast<uint8_t>(length[0]) | static_cast<uint8_t>(length[1]) << 8);
  }
  bool isClosed() {
    char byte;
    // Only an orderly end by the peer gives 0; a timeout gives -1, and a byte that does arrive is
    // consumed.
    return recv(socket_, &byte, 1, 0) == 0;
  }

  static std::string frame(const std::string& text) {
    // Low byte first: 300 bytes become 0x2C 0x01, which answer() reads as 44 | 1 << 8 = 300. The
    // prefix can't tell lengths above 65535.
    return std::string{static_cast<char>(text.size() & 0xff), static_cast<char>(text.size() >> 8)} + text;
  }

 private:
  int socket_;
};

}  // namespace kvlib
