#include "NativeComm/Android.h"

namespace NativeComm {

AndroidNativeComm::FindClass AndroidNativeComm::findClass;

AndroidNativeComm::CallStaticMethod AndroidNativeComm::getCallStaticMethod(const char* className) {
  try {
    return findClass ? findClass(className) : nullptr;
  } catch (...) {
    return nullptr;  // an install without the plug-in plays on without its services
  }
}

void Android::initListener() { callStaticMethod_ = AndroidNativeComm::getCallStaticMethod(PLUGIN_CLASS); }

void Android::send(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  if (!callStaticMethod_) return;
  const std::string text = data.isNull() ? "" : base::writeJson(data);
  callStaticMethod_("onMessage", component, command, reqId, arg1, arg2, data.isNull() ? nullptr : &text);
}

}  // namespace NativeComm
