#pragma once

#include "GCore/core/Types.h"
#include "NativeComm/components/BaseComp.h"

namespace kvlib {

// The game's own native component: analytics events and the push token.
class CustomComponent : public NativeComm::components::BaseComp {
 public:
  using BaseComp::BaseComp;
  void sendFIEvent(const std::string& name, const Json& prms);
  void getFirebaseToken(Action<Text> cb);
  void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override;

 private:
  void onFirebaseToken(int reqId, bool isOK, const Json& data);
};

}  // namespace kvlib
