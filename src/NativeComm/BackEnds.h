#pragma once

#include "NativeComm/NComm.h"

// The back-ends of the platforms that have no native side yet: their entry points are empty, so that no message leaves
// and no answer comes.
namespace NativeComm {

struct iOSNativeComm {
  static void sendiOSCommand(int component, int command, int reqId, int arg1, int arg2, const std::string* data) {}
};

class iOS : public NComm {
 public:
  explicit iOS(BaseCore& core) : NComm(core) {}
  void initListener() override {}
  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override;
};

struct OSXNativeComm {
  // Gets each native message as an object, on any thread.
  using Listener = Action<Json>;
  static void initOSXListener(Listener listener) {}
  static void sendOSXCommand(int component, int command, int reqId, int arg1, int arg2, const std::string* data) {}
};

class OSX : public NComm {
 public:
  explicit OSX(BaseCore& core) : NComm(core) {}
  void initListener() override;
  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override;
  void onMessage(const Json& message);  // any thread
};

struct WSAStub {
  void onHandleCommand(int component, int command, int reqId, int arg1, int arg2, const Json& data) {}
  void onUpdate() {}
  bool isRunningOnPhone() const { return true; }
  bool isTouchCapable() const { return true; }
  bool isConsole() const { return false; }
};

class WSA : public NComm {
 public:
  static bool isPhone, isTouch, isPlatformConsole;  // of the device, once the hub stands

  explicit WSA(BaseCore& core) : NComm(core) {}
  void initListener() override;
  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override;
  void onUpdate() override;

 private:
  WSAStub channel_;
};

class Switch : public NComm {
 public:
  explicit Switch(BaseCore& core) : NComm(core) {}
  void initListener() override {}
  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override;
  void onUpdate() override;

 private:
  WSAStub channel_;
};

struct ThirdPartyComm {
  void onHandleCommand(int component, int command, int reqId, int arg1, int arg2, const Json& data) {}
  bool handleExternalComponentCommand(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
    return false;
  }
  void onUpdate() {}
  void setActiveState(bool state) {}
};

class ThirdParty : public NComm {
 public:
  explicit ThirdParty(BaseCore& core) : NComm(core) {}
  void initListener() override {}
  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override;
  bool handleExternalComponentCommand(int component, int command, int reqId, int arg1, int arg2,
                                      const Json& data) override;
  void onUpdate() override;
  void setActiveState(bool state) override;

 private:
  ThirdPartyComm channel_;
};

}  // namespace NativeComm
