#pragma once

#include "NativeComm/components/BaseComp.h"

namespace NativeComm::components {
namespace network {

// A game that another device on the local network offers, or no longer offers.
struct DiscoveryServiceInfo {
  bool active;
  std::string name, address;
  int port;
};

}  // namespace network

// Offers a service on the local network and finds those of others.
class Network : public BaseComp {
 public:
  using DiscoveryCB = Action<std::optional<network::DiscoveryServiceInfo>>;

  enum Request { IS_AVAILABLE = 1, START_SERVICE = 2, STOP_SERVICE = 3, START_DISCOVERY = 4, STOP_DISCOVERY = 5 };
  enum Reply { R_IS_AVAILABLE = 1, R_START_SERVICE = 2, R_START_DISCOVERY = 3, R_ON_DISCOVERY_SERVICE_DATA = 4 };

  using BaseComp::BaseComp;
  void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override;

  void isAvailable(Action<bool> cb);
  void startService(const std::string& type, int port, const std::string& name, int gameId, Action<bool> success);
  void stopService();
  void startDiscovery(const std::string& type, Action<bool> success, DiscoveryCB onServiceDiscoveryCB);
  void stopDiscovery();

 private:
  DiscoveryCB onServiceDiscoveryCB_;
};

}  // namespace NativeComm::components
