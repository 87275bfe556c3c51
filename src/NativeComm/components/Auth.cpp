/*
 * Turns sign-in calls into messages and hands the replies to the waiting callbacks. A call parks
 * its callback with addCallbacks and sends the id it gets; the reply brings that id back, and
 * handleCommand uses it to take the callback out and run it. Requests and replies share the same
 * command numbers here.
 */
#include "NativeComm/components/Auth.h"

#include "NativeComm/components/Data.h"

namespace NativeComm::components {

void Auth::getAvailableServices(Action<std::vector<AuthService>> cb) {
  send(AUTH_GET_SERVICES, addCallbacks(std::move(cb)));
}

void Auth::isLoggedIn(AuthService service, Action<AuthService, bool> cb) {
  send(AUTH_IS_LOGGED_IN, addCallbacks(std::move(cb)), static_cast<int>(service), 0, nullptr);
}

void Auth::login(AuthService service, const std::string& nonce,
                 std::function<void(AuthService, LoginStatus, List<std::string>)> cb) {
  send(AUTH_LOGIN, addCallbacks(std::move(cb)), static_cast<int>(service), 0, Json::object({{"n", nonce}}));
}

void Auth::logout(AuthService service, Action<AuthService, bool> cb) {
  send(AUTH_LOGOUT, addCallbacks(std::move(cb)), static_cast<int>(service), 0, nullptr);
}

void Auth::handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) {
  const auto service = static_cast<AuthService>(arg1);
  switch (command) {
    case AUTH_GET_SERVICES: {
      std::vector<AuthService> services;
      for (const Json::Entry& entry : getList(data, "l").entries()) {
        services.push_back(static_cast<AuthService>(entry.value.asInt64()));
      }
      // The signature has to match the parked std::function exactly, or the any_cast inside
      // getCallback throws.
      return getCallback<void(std::vector<AuthService>)>(reqId, 0)(services);
    }
    case AUTH_IS_LOGGED_IN:
    case AUTH_LOGOUT:
      return getCallback<void(AuthService, bool)>(reqId, 0)(service, arg2 == 1);
    case AUTH_LOGIN: {
      // The error mark wins over the data: arg2 of 1 gives Error even when data came along.
      // Without it, null data means Cancelled and other data Success.
      const LoginStatus status = arg2 == 1       ? LoginStatus::Error
                                 : data.isNull() ? LoginStatus::Cancelled
                                                 : LoginStatus::Success;
      // The tokens depend on the data and not on the status, so a reply with data needs the list
      // "d".
      return getCallback<void(AuthService, LoginStatus, List<std::string>)>(reqId, 0)(
          service, status, data.isNull() ? std::nullopt : List<std::string>(getTexts(data, "d")));
    }
    default:
      return;
  }
}

}  // namespace NativeComm::components
