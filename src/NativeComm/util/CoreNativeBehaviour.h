#pragma once

#include <cstdint>
#include <list>

#include "NativeComm/Types.h"
#include "NativeComm/util/CQueue.h"
#include "engine/core/Component.h"

namespace base {
struct HttpRequest;
}

namespace NativeComm {

namespace assets {
class AssetBundleManager;
}

// The bridge's foot in the running game: a hidden object that outlives scenes. It receives native messages, runs the
// main-thread queue and the wall-clock timers also while game time stands still, and reports pause, focus and quit.
class CoreNativeBehaviour : public engine::Component {
 public:
  static constexpr const char* OBJECT_NAME = "[libCoreNativeBehaviour]";

  CoreNativeBehaviour();
  ~CoreNativeBehaviour() override;

  // The one live component; made on the first call. It serves the hub that came first, until that is released.
  static CoreNativeBehaviour* getInstance(NComm* nComm);

  // Any thread: the action runs on the main thread, up to a quarter of a second later. Without the hidden object (in
  // tools, or after the game's end) it is dropped.
  static void run(Action<> action);
  // Main thread: the action runs at the first fixed step at least that many seconds of wall-clock time later.
  static void waitForSeconds(float seconds, Action<> action);

  static void setABLoader(assets::AssetBundleManager* abMan);
  static void setNComm(NComm* nComm);
  // The hub ends, and the hidden object with it and everything that still waits.
  static void release(NComm* nComm);

  // The native side's messages, as JSON text. One that can't be read is logged and dropped.
  void onNativeMessage(const std::string& msg);

  // GET, or a POST of the text as one URL-encoded form body. To post fields, use the second form.
  void onWebRequest(const std::string& url, const Text& postData, const Fields& headers, WebResult onResult);
  // GET, or a POST of "name=value" pairs, each part URL-encoded.
  void onWebRequest(const std::string& url, const std::optional<Fields>& form, WebResult onResult);

  void onFrame() override;
  void onRealStep() override;
  void onPause(bool paused) override;
  void onFocus(bool focused) override;
  void onQuit() override;

 private:
  struct WaitForSecondsData {
    double endTime;  // wall clock
    Action<> act;
    uint64_t id;
  };
  void setActiveState(bool state);
  void send(base::HttpRequest request, WebResult onResult);
  double now();  // wall clock; moves everything that waits along when the clock was set back

  NComm* nComm_ = nullptr;
  assets::AssetBundleManager* abMan_ = nullptr;
  CQueue cq_;
  std::list<WaitForSecondsData> waitForSecondsList_;  // earliest first
  uint64_t lastWaitId_ = 0;
  double clockOffset_;  // wall clock minus steady clock
};

}  // namespace NativeComm
