#include "NativeComm/BackEnds.h"

#include "NativeComm/util/CoreNativeBehaviour.h"

namespace NativeComm {

namespace {

// The data as text, or none.
Text textOf(const Json& data) { return data.isNull() ? Text() : Text(base::writeJson(data)); }
const std::string* pointer(const Text& text) { return text ? &*text : nullptr; }

}  // namespace

void iOS::send(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  iOSNativeComm::sendiOSCommand(component, command, reqId, arg1, arg2, pointer(textOf(data)));
}

void OSX::initListener() {
  OSXNativeComm::initOSXListener([this](const Json& message) { onMessage(message); });
}

void OSX::send(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  OSXNativeComm::sendOSXCommand(component, command, reqId, arg1, arg2, pointer(textOf(data)));
}

void OSX::onMessage(const Json& message) {
  CoreNativeBehaviour::run([this, message] { onNativeMessage(message); });
}

bool WSA::isPhone = false;
bool WSA::isTouch = false;
bool WSA::isPlatformConsole = false;

void WSA::initListener() {
  isPhone = channel_.isRunningOnPhone();
  isTouch = channel_.isTouchCapable();
  isPlatformConsole = channel_.isConsole();
}

void WSA::send(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  channel_.onHandleCommand(component, command, reqId, arg1, arg2, data);
}

void WSA::onUpdate() {
  NComm::onUpdate();
  channel_.onUpdate();
}

void Switch::send(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  channel_.onHandleCommand(component, command, reqId, arg1, arg2, data);
}

void Switch::onUpdate() {
  NComm::onUpdate();
  channel_.onUpdate();
}

void ThirdParty::send(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  channel_.onHandleCommand(component, command, reqId, arg1, arg2, data);
}

bool ThirdParty::handleExternalComponentCommand(int component, int command, int reqId, int arg1, int arg2,
                                                const Json& data) {
  return channel_.handleExternalComponentCommand(component, command, reqId, arg1, arg2, data);
}

void ThirdParty::onUpdate() {
  NComm::onUpdate();
  channel_.onUpdate();
}

void ThirdParty::setActiveState(bool state) { channel_.setActiveState(state); }

}  // namespace NativeComm
