/*
 * Declares sign-in, sign-out and the question who is signed in, as requests whose answers come
 * later through a callback given with the call.
 */
#pragma once

#include "NativeComm/components/BaseComp.h"

namespace NativeComm::components {

// Sign-in with an identity service, which gives tokens for a server.
class Auth : public BaseComp {
 public:
  // These numbers travel in messages, as arg1 and in the list of services, so changing one changes
  // the protocol.
  enum class AuthService { Apple = 1, Google = 2 };
  enum class LoginStatus { Success = 0, Error = 1, Cancelled = 2 };

  enum Request { AUTH_GET_SERVICES = 1, AUTH_IS_LOGGED_IN = 2, AUTH_LOGIN = 3, AUTH_LOGOUT = 4 };  // and replies

  using BaseComp::BaseComp;
  void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override;

  void getAvailableServices(Action<std::vector<AuthService>> cb);
  void isLoggedIn(AuthService service, Action<AuthService, bool> cb);
  // The tokens are none when the reply had null data, as after a cancelled login.
  void login(AuthService service, const std::string& nonce,
             std::function<void(AuthService service, LoginStatus status, List<std::string> tokens)> cb);
  void logout(AuthService service, Action<AuthService, bool> cb);
};

}  // namespace NativeComm::components
