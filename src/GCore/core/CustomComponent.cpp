/*
 * Sends events and token requests as numbered commands. A token request carries the number under
 * which its callback was stored, and the reply brings that number back to find it.
 */
#include "GCore/core/CustomComponent.h"

#include "GCore/core/Read.h"

namespace kvlib {

namespace {
constexpr int SEND_EVENT = 2;
constexpr int GET_TOKEN = 3;  // also its reply
}  // namespace

void CustomComponent::sendFIEvent(const std::string& name, const Json& prms) {
  Json data = Json::object({{"e", name}});
  if (!prms.isNull()) data.set("p", prms);
  send(SEND_EVENT, 0, data);
}

void CustomComponent::getFirebaseToken(Action<Text> cb) { send(GET_TOKEN, addCallbacks(std::move(cb))); }

void CustomComponent::handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) {
  if (command == GET_TOKEN) onFirebaseToken(reqId, arg1 == OK, data);
}

void CustomComponent::onFirebaseToken(int reqId, bool isOK, const Json& data) {
  // The callback is called on failure too, then with an empty text, so the caller isn't left
  // waiting.
  getCallback<void(Text)>(reqId, 0)(isOK ? textIn(data, "t") : Text());
}

}  // namespace kvlib
