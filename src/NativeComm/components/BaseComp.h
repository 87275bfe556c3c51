#pragma once

#include <any>
#include <map>
#include <vector>

#include "NativeComm/Types.h"

namespace NativeComm::components {

// Base of the native services. It turns typed calls into messages and replies into typed callbacks, which wait under a
// request id that travels with the request: index 0 takes the result, index 1, where there is one, the error.
class BaseComp {
 public:
  static constexpr int OK = 1;
  static constexpr int ERROR = 2;

  BaseComp(int commId, NComm& nComm) : nComm_(nComm), commId_(commId) {}
  virtual ~BaseComp() = default;
  BaseComp(const BaseComp&) = delete;
  BaseComp& operator=(const BaseComp&) = delete;

  // One incoming message. `command` is a reply number, which isn't the number of the request.
  virtual void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data);

  // Keeps the callbacks and returns their request id: 1, 2, 3 ... in each component.
  template <class... Signatures>
  int addCallbacks(std::function<Signatures>... values) {
    return park({std::any(std::move(values))...});
  }
  // Takes them back; an id with nothing under it is an error.
  std::vector<std::any> getCallbacks(int reqId);
  // Takes them back and returns one, to be called at once: `getCallback<void(bool)>(reqId, 0)(ok)`. One that the caller
  // left empty does nothing.
  template <class Signature>
  std::function<Signature> getCallback(int reqId, int index) {
    auto callback = std::any_cast<std::function<Signature>>(getCallbacks(reqId).at(index));
    return callback ? callback : [](auto&&...) {};
  }

  void send(int command, int reqId) { send(command, reqId, 0, 0, nullptr); }
  void send(int command, int reqId, const Json& data) { send(command, reqId, 0, 0, data); }
  void send(int command, int reqId, int arg1, int arg2, const Json& data);

  // An integer of 32 or 64 bits that fits into 32; anything else, also none, is an error.
  static int getIntKey(const Json& data, std::string_view key);

 protected:
  NComm& nComm_;

 private:
  int park(std::vector<std::any> values);

  int commId_;
  int requestCount_ = 0;
  std::map<int, std::vector<std::any>> callbacks_;
};

}  // namespace NativeComm::components
