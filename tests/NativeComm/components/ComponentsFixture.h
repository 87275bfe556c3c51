#pragma once

#include <string>
#include <utility>
#include <vector>

#include "NativeComm/components/Ads.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/components/Store.h"
#include "tests/NativeComm/BridgeGame.h"

namespace NativeComm::components {

// The bridge's components before a native side that only writes down what it is sent; the test gives its answers.
class ComponentsTest : public BridgeGame {
 protected:
  // The messages that a call sends, as the native side reads them: component, command, request, two numbers, data.
  std::string sends(const Action<>& call) {
    core.native().take();
    call();
    std::string result;
    for (const Message& m : core.native().take()) {
      result += (result.empty() ? "" : " ") + std::to_string(m.component) + "," + std::to_string(m.command) + "," +
                std::to_string(m.reqId) + "," + std::to_string(m.arg1) + "," + std::to_string(m.arg2);
      if (!m.data.isNull()) result += "," + base::writeJson(m.data);
    }
    return result;
  }
  // An answer to the latest request with a callback, with its data as text.
  void answer(int reply, int arg1, int arg2 = 0, const std::string& data = "null") {
    core.receive(core.native().sent.back().component, reply, core.native().sent.back().reqId, arg1, arg2,
                 base::parseJson(data));
  }

  TestCore<Silent> core;
  GameLib& games = core.getGameLib();
  Store& store = core.getStore();
  Misc& misc = core.getMisc();
  Ads& ads = core.getAds();
  std::vector<std::string> heard;
  void hear(const std::string& what) { heard.push_back(what); }
  std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }
  Action<bool> flag() {
    return [this](bool on) { hear(on ? "yes" : "no"); };
  }
  Action<> done(const char* what) {
    return [this, what] { hear(what); };
  }
};

}  // namespace NativeComm::components
