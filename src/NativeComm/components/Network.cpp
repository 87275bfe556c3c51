/*
 * Turns calls into requests for the platform side and routes the replies back. An answer to a
 * single request goes to the callback that addCallbacks registered and reqId names. Discovery data
 * carries no such tie: it comes again and again and goes to the one receiver that startDiscovery
 * stored.
 */
#include "NativeComm/components/Network.h"

#include "NativeComm/components/Data.h"

namespace NativeComm::components {

void Network::isAvailable(Action<bool> cb) { send(IS_AVAILABLE, addCallbacks(std::move(cb))); }
void Network::stopService() { send(STOP_SERVICE, 0); }

void Network::startService(const std::string& type, int port, const std::string& name, int gameId,
                           Action<bool> success) {
  send(START_SERVICE, addCallbacks(std::move(success)),
       Json::object({{"t", type}, {"p", port}, {"n", name}, {"g", gameId}}));
}

void Network::startDiscovery(const std::string& type, Action<bool> success, DiscoveryCB onServiceDiscoveryCB) {
  // Stored before the request goes out, so that an early result finds its receiver. A second start
  // replaces the first receiver.
  onServiceDiscoveryCB_ = std::move(onServiceDiscoveryCB);
  send(START_DISCOVERY, addCallbacks(std::move(success)), Json::object({{"t", type}}));
}

void Network::stopDiscovery() {
  // With the receiver gone, discovery data still on its way is dropped in handleCommand.
  onServiceDiscoveryCB_ = nullptr;
  send(STOP_DISCOVERY, 0);
}

void Network::handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) {
  constexpr int DISCOVERY_LOST = 10;  // what was found so far no longer counts
  const bool ok = arg1 == OK;
  switch (command) {
    case R_IS_AVAILABLE:
      return getCallback<void(bool)>(reqId, 0)(ok);
    case R_START_SERVICE:
      // The stop goes out before the caller hears of the failure, so a new start made in its
      // callback is not stopped by it.
      if (!ok) stopService();
      return getCallback<void(bool)>(reqId, 0)(ok);
    case R_START_DISCOVERY:
      if (!ok) stopDiscovery();
      return getCallback<void(bool)>(reqId, 0)(ok);
    case R_ON_DISCOVERY_SERVICE_DATA:
      if (!onServiceDiscoveryCB_) return;
      if (arg1 == DISCOVERY_LOST) return notify(onServiceDiscoveryCB_, std::nullopt);
      return notify(onServiceDiscoveryCB_,
                    network::DiscoveryServiceInfo{ok, getText(data, "n"), getText(data, "a"), arg2});
    default:
      return;
  }
}

}  // namespace NativeComm::components
