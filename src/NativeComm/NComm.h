#pragma once

#include <map>
#include <memory>

#include "NativeComm/Types.h"

namespace NativeComm {

namespace components {
class BaseComp;
}

// Whoever takes messages of the native side.
class NCommInterface {
 public:
  virtual ~NCommInterface() = default;
  virtual void onNativeMessage(int component, int command, int reqId, int arg1, int arg2, const Json& data) = 0;
};

// The one channel between the game and the platform's native code. Every native service is a numbered component;
// requests, replies and events all have the same six values. A subclass for each platform says how a message leaves.
class NComm : public NCommInterface {
 public:
  enum class Platform { iOS = 0, Android = 1, OSX = 2, WSA = 3, ThirdParty = 4, Tizen = 5, Switch = 6, Other = 7 };

  static constexpr int COMP_GAME_LIB = 1;
  static constexpr int COMP_STORE = 2;
  static constexpr int COMP_SOCIAL = 3;
  static constexpr int COMP_MISC = 4;
  static constexpr int COMP_ADS = 5;
  static constexpr int COMP_CUST = 6;
  static constexpr int COMP_NETWORK = 7;
  static constexpr int COMP_AUTH = 8;

  explicit NComm(BaseCore& core);
  static std::unique_ptr<NComm> initInstance(BaseCore& core, Platform platform, bool isEditorContext);
  ~NComm() override;
  NComm(const NComm&) = delete;
  NComm& operator=(const NComm&) = delete;

  // Made on first use. Throws on a number that no component has.
  components::BaseComp& getComponent(int comp);

  virtual void initListener() = 0;
  // `data` is an object, or null for none.
  virtual void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) = 0;
  // Where every incoming message arrives. What a handler throws is logged with the message, and the message is dropped.
  void onNativeMessage(int component, int command, int reqId, int arg1, int arg2, const Json& data) override;
  // The same six values under the keys "co", "c", "r", "a1", "a2" and "d". Throws when one is missing or of a wrong
  // kind.
  void onNativeMessage(const Json& message);
  // True when the back-end itself consumed the message.
  virtual bool handleExternalComponentCommand(int component, int command, int reqId, int arg1, int arg2,
                                              const Json& data);
  virtual void onUpdate();  // once a frame
  virtual void setActiveState(bool state);

  void setOnUpdateCB(Action<> onUpdateCB) { onUpdateCB_ = std::move(onUpdateCB); }
  BaseCore& getCore() { return core_; }
  CoreNativeBehaviour* getBH();

  // See CoreNativeBehaviour.
  void onWebRequest(const std::string& url, const Text& postData, const Fields& headers, WebResult onResult);
  void onWebRequest(const std::string& url, const std::optional<Fields>& form, WebResult onResult);

 private:
  std::unique_ptr<components::BaseComp> makeComponent(int comp);
  std::unique_ptr<components::BaseComp> getCustomComponent(int comp);

  BaseCore& core_;
  std::map<int, std::unique_ptr<components::BaseComp>> loadedComponents_;
  Action<> onUpdateCB_;
};

}  // namespace NativeComm
