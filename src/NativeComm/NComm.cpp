/*
 * Picks the back-end for a platform, makes components on demand and passes incoming messages to
 * them. The JSON form of onNativeMessage unpacks into the six-value form, which offers the message
 * to the back-end first and then to the component with that number. initInstance has to finish
 * before the channel is used, because it attaches the behaviour object and starts the listener.
 */
#include "NativeComm/NComm.h"

#include <stdexcept>

#include "NativeComm/Android.h"
#include "NativeComm/BackEnds.h"
#include "NativeComm/BaseCore.h"
#include "NativeComm/Other.h"
#include "NativeComm/components/Ads.h"
#include "NativeComm/components/Auth.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/components/Network.h"
#include "NativeComm/components/Social.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "base/Log.h"

namespace NativeComm {

namespace {

// For the log. Of the data only the keys: the values may be receipts, tokens or the player's save.
std::string describe(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  // Still empty at the first key, so the separator lands only between keys: "i" and "p" end up as
  // "data {i, p}".
  std::string keys;
  for (const Json::Entry& entry : data.entries()) keys += (keys.empty() ? "" : ", ") + entry.key;
  return "native message (component " + std::to_string(component) + ", command " + std::to_string(command) +
         ", request " + std::to_string(reqId) + ", " + std::to_string(arg1) + ", " + std::to_string(arg2) +
         (data.isNull() ? ", no data)" : ", data {" + keys + "})");
}

std::unique_ptr<NComm> makeBackEnd(BaseCore& core, NComm::Platform platform) {
  switch (platform) {
    case NComm::Platform::iOS:
      return std::make_unique<iOS>(core);
    case NComm::Platform::Android:
      return std::make_unique<Android>(core);
    case NComm::Platform::OSX:
      return std::make_unique<OSX>(core);
    case NComm::Platform::WSA:
      return std::make_unique<WSA>(core);
    case NComm::Platform::ThirdParty:
      return std::make_unique<ThirdParty>(core);
    case NComm::Platform::Switch:
      return std::make_unique<Switch>(core);
    case NComm::Platform::Other:
      return std::make_unique<Other>(core);
    // Has no back-end, so it leaves the switch and reaches the throw below, as does a number cast
    // to Platform that matches no enumerator.
    case NComm::Platform::Tizen:
      break;
  }
  throw std::runtime_error("Unimplemented platform");
}

}  // namespace

// Only a reference is kept and getCustomComponent uses it later, so the core must outlive this
// object.
NComm::NComm(BaseCore& core) : core_(core) {}

// Runs before the members are destroyed, so the loaded components still exist during release. The
// subclass part is already gone by then.
NComm::~NComm() { CoreNativeBehaviour::release(this); }

// initListener is virtual and therefore waits until the back-end is fully built; a constructor of
// NComm could not reach the subclass version. If it throws, result destroys the back-end, whose
// destructor also calls release.
std::unique_ptr<NComm> NComm::initInstance(BaseCore& core, Platform platform, bool isEditorContext) {
  std::unique_ptr<NComm> result = makeBackEnd(core, platform);
  if (!isEditorContext) CoreNativeBehaviour::getInstance(result.get());
  result->initListener();
  return result;
}

// The map owns the component and nothing erases entries, so the returned reference holds for as
// long as this NComm lives.
components::BaseComp& NComm::getComponent(int comp) {
  auto found = loadedComponents_.find(comp);
  // makeComponent runs before the insertion. If it throws, the map stays as it was and the next
  // call tries again. A component's constructor must not ask for its own number, since it would
  // not be found yet and would be made again without end.
  if (found == loadedComponents_.end()) found = loadedComponents_.emplace(comp, makeComponent(comp)).first;
  return *found->second;
}

std::unique_ptr<components::BaseComp> NComm::makeComponent(int comp) {
  switch (comp) {
    case COMP_GAME_LIB:
      return std::make_unique<components::GameLib>(comp, *this);
    case COMP_STORE:
      return std::make_unique<components::Store>(comp, *this);
    case COMP_SOCIAL:
      return std::make_unique<components::Social>(comp, *this);
    case COMP_MISC:
      return std::make_unique<components::Misc>(comp, *this);
    case COMP_ADS:
      return std::make_unique<components::Ads>(comp, *this);
    case COMP_CUST:
      return getCustomComponent(comp);
    case COMP_NETWORK:
      return std::make_unique<components::Network>(comp, *this);
    case COMP_AUTH:
      return std::make_unique<components::Auth>(comp, *this);
    default:
      // Reached from an incoming message this ends in the log; reached from a direct getComponent
      // call it goes to the caller.
      throw std::runtime_error("Unknown component: " + std::to_string(comp));
  }
}

std::unique_ptr<components::BaseComp> NComm::getCustomComponent(int comp) {
  std::unique_ptr<components::BaseComp> component = core_.getCustComponent(comp, *this);
  // Keeps null out of loadedComponents_, where getComponent would dereference it.
  if (!component) throw std::runtime_error("Custom component not defined");
  return component;
}

void NComm::onNativeMessage(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  // The game's own callbacks run in here, at start-up nearly all of it: an error must be seen, and end only its
  // message.
  try {
    // A message consumed here does not even create its component.
    if (handleExternalComponentCommand(component, command, reqId, arg1, arg2, data)) return;
    getComponent(component).handleCommand(command, reqId, arg1, arg2, data);
  } catch (...) {
    base::Log::exception(describe(component, command, reqId, arg1, arg2, data));
  }
}

void NComm::onNativeMessage(const Json& message) {
  const auto integer = [&](std::string_view key) { return components::BaseComp::getIntKey(message, key); };
  const Json* data = message.find("d");
  // A missing "d" is an error, while a null "d" means no data. Errors in the envelope go to the
  // caller, because the try block is only in the six-value form.
  if (!data || !(data->isObject() || data->isNull())) throw std::runtime_error("'d' is no object");
  onNativeMessage(integer("co"), integer("c"), integer("r"), integer("a1"), integer("a2"), *data);
}

bool NComm::handleExternalComponentCommand(int component, int command, int reqId, int arg1, int arg2,
                                           const Json& data) {
  return false;
}

// An override must call this version too, or the game's callback stops running: onUpdateCB_ is
// private to this class.
void NComm::onUpdate() { notify(onUpdateCB_); }

void NComm::setActiveState(bool state) {}

CoreNativeBehaviour* NComm::getBH() { return CoreNativeBehaviour::getInstance(this); }

void NComm::onWebRequest(const std::string& url, const Text& postData, const Fields& headers, WebResult onResult) {
  // A request with an empty address still goes on when somebody waits for its result; it is
  // dropped only if there is no callback either.
  if (url.empty() && !onResult) return;
  getBH()->onWebRequest(url, postData, headers, std::move(onResult));
}

void NComm::onWebRequest(const std::string& url, const std::optional<Fields>& form, WebResult onResult) {
  if (url.empty() && !onResult) return;
  getBH()->onWebRequest(url, form, std::move(onResult));
}

}  // namespace NativeComm
