/*
 * Holds the callbacks of requests under way and passes messages on to NComm with the component's
 * own id added.
 */
#include "NativeComm/components/BaseComp.h"

#include <limits>
#include <stdexcept>

#include "NativeComm/NComm.h"

namespace NativeComm::components {

void BaseComp::handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) {}

int BaseComp::park(std::vector<std::any> values) {
  // Counted up before use, so the first id is 1 and 0 stays free for messages that park no
  // callback.
  callbacks_[++requestCount_] = std::move(values);
  return requestCount_;
}

std::vector<std::any> BaseComp::getCallbacks(int reqId) {
  // Taking the entry out of the map makes a second answer with the same id throw.
  auto entry = callbacks_.extract(reqId);
  if (!entry) throw std::runtime_error("nobody waits for this answer");
  return std::move(entry.mapped());
}

void BaseComp::send(int command, int reqId, int arg1, int arg2, const Json& data) {
  nComm_.send(commId_, command, reqId, arg1, arg2, data);
}

int BaseComp::getIntKey(const Json& data, std::string_view key) {
  const Json* value = data.find(key);
  if (!value || !value->isInteger()) throw std::runtime_error("'" + std::string(key) + "' is no integer");
  const int64_t number = value->asInt64();
  // Checked while still 64 bits wide: 2147483648 is refused here instead of turning negative in
  // the cast.
  if (number < std::numeric_limits<int32_t>::min() || number > std::numeric_limits<int32_t>::max()) {
    throw std::runtime_error("'" + std::string(key) + "' is too large");
  }
  return static_cast<int>(number);
}

}  // namespace NativeComm::components
