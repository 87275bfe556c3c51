#pragma once

#include <memory>

#include "NativeComm/NComm.h"

namespace NativeComm {

// The way from here into Java. The Android build gives findClass; everything else about Java stays behind it.
class AndroidNativeComm {
 public:
  // Calls a static method (int, int, int, int, int, String) of one class; `text` may be none.
  using CallStaticMethod = std::function<void(const char* method, int component, int command, int reqId, int arg1,
                                              int arg2, const std::string* text)>;
  // Throws when there is no such class.
  using FindClass = std::function<CallStaticMethod(const char* className)>;

  static FindClass findClass;
  static CallStaticMethod getCallStaticMethod(const char* className);  // empty when the class can't be reached
};

// Talks with the plug-in of the Android build. Its answers come as texts to CoreNativeBehaviour::onNativeMessage().
class Android : public NComm {
 public:
  static constexpr const char* PLUGIN_CLASS = "com.kestrova.droidlink.DroidLink";

  explicit Android(BaseCore& core) : NComm(core) {}
  void initListener() override;
  // Without the plug-in, messages are dropped.
  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override;

 private:
  AndroidNativeComm::CallStaticMethod callStaticMethod_;
};

}  // namespace NativeComm
