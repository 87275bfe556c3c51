#include "NativeComm/util/CoreNativeBehaviour.h"

#include <algorithm>
#include <mutex>

#include "NativeComm/BaseCore.h"
#include "NativeComm/assets/AssetBundleManager.h"
#include "base/Clock.h"
#include "base/Crypto.h"
#include "base/Http.h"
#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/core/Type.h"

namespace NativeComm {

namespace {

// Guards the way from other threads to the queue; the main thread alone changes the pointer.
std::mutex instanceMutex;
CoreNativeBehaviour* instance = nullptr;

void setInstance(CoreNativeBehaviour* behaviour) {
  std::lock_guard lock(instanceMutex);
  instance = behaviour;
}

double clockOffset() { return base::Clock::unixSeconds() - base::Clock::steadySeconds(); }

}  // namespace

CoreNativeBehaviour::CoreNativeBehaviour() : clockOffset_(clockOffset()) {}

CoreNativeBehaviour::~CoreNativeBehaviour() {
  if (instance == this) setInstance(nullptr);
}

CoreNativeBehaviour* CoreNativeBehaviour::getInstance(NComm* nComm) {
  if (!instance) {
    CoreNativeBehaviour* found = engine::Scenes::find<CoreNativeBehaviour>();
    if (!found) {
      engine::Object& object = engine::Object::create(OBJECT_NAME);
      object.keepAcrossLoads();
      found = &object.add<CoreNativeBehaviour>();
    }
    setInstance(found);
  }
  if (!instance->nComm_) instance->nComm_ = nComm;
  return instance;
}

void CoreNativeBehaviour::release(NComm* nComm) {
  if (!instance || instance->nComm_ != nComm) return;
  CoreNativeBehaviour* ending = instance;
  setInstance(nullptr);
  ending->nComm_ = nullptr;
  ending->abMan_ = nullptr;
  ending->waitForSecondsList_.clear();
  ending->cq_.clear();
  ending->object().destroy();
}

void CoreNativeBehaviour::setNComm(NComm* nComm) {
  if (instance) instance->nComm_ = nComm;
}

void CoreNativeBehaviour::setABLoader(assets::AssetBundleManager* abMan) {
  if (instance) instance->abMan_ = abMan;
}

void CoreNativeBehaviour::run(Action<> action) {
  std::lock_guard lock(instanceMutex);
  if (instance) instance->cq_.add(std::move(action));
}

void CoreNativeBehaviour::waitForSeconds(float seconds, Action<> action) {
  if (!instance) return;
  auto& list = instance->waitForSecondsList_;
  const double endTime = instance->now() + seconds;
  const auto behind = std::find_if(list.begin(), list.end(), [&](const auto& each) { return endTime < each.endTime; });
  list.insert(behind, {endTime, std::move(action), ++instance->lastWaitId_});
}

double CoreNativeBehaviour::now() {
  constexpr double TOLERANCE = 0.05;  // seconds; the two clocks aren't read at the same instant
  const double offset = clockOffset();
  if (offset < clockOffset_ - TOLERANCE) {
    const double change = offset - clockOffset_;
    cq_.shiftTime(change);
    for (WaitForSecondsData& each : waitForSecondsList_) each.endTime += change;
    clockOffset_ = offset;
  }
  clockOffset_ = std::max(clockOffset_, offset);
  return base::Clock::unixSeconds();
}

void CoreNativeBehaviour::onRealStep() {
  cq_.check(now());

  // One that is added by another waits for the next step, even when it is due at once.
  const double time = now();
  const uint64_t last = lastWaitId_;
  for (;;) {
    const auto next = std::find_if(waitForSecondsList_.begin(), waitForSecondsList_.end(),
                                   [&](const WaitForSecondsData& each) { return each.id <= last; });
    if (next == waitForSecondsList_.end() || next->endTime > time) break;
    const Action<> act = std::move(next->act);
    waitForSecondsList_.erase(next);  // first: the action may end the core and with it the list
    base::guarded("timer", act.target_type(), act);
  }
}

void CoreNativeBehaviour::onFrame() {
  if (nComm_) nComm_->onUpdate();
  if (abMan_) abMan_->onUpdate();
}

void CoreNativeBehaviour::onPause(bool paused) { setActiveState(!paused); }
void CoreNativeBehaviour::onFocus(bool focused) {
  // A game that runs on in the background isn't paused by it, or a hidden window would never get its first resume.
  if (focused || !engine::App::get().options().runInBackground) setActiveState(focused);
}
void CoreNativeBehaviour::onQuit() {
  base::guarded("the last pause", [this] { setActiveState(false); });  // the player's files are written in any case
  if (nComm_) nComm_->getCore().onQuit();
}

void CoreNativeBehaviour::setActiveState(bool state) {
  if (nComm_) nComm_->getCore().setActiveState(state);
}

void CoreNativeBehaviour::onNativeMessage(const std::string& msg) {
  base::guarded("unreadable native message", [&] {
    const Json message = base::parseJson(msg);
    if (nComm_) nComm_->onNativeMessage(message);
  });
}

void CoreNativeBehaviour::onWebRequest(const std::string& url, const Text& postData, const Fields& headers,
                                       WebResult onResult) {
  base::HttpRequest request{.url = url};
  if (postData) {
    request.post = true;
    request.body = base::urlEncode(*postData);
  }
  request.headers = headers;
  send(std::move(request), std::move(onResult));
}

void CoreNativeBehaviour::onWebRequest(const std::string& url, const std::optional<Fields>& form, WebResult onResult) {
  base::HttpRequest request{.url = url};
  if (form) {
    request.post = true;
    request.body = base::Http::form(*form);
  }
  send(std::move(request), std::move(onResult));
}

void CoreNativeBehaviour::send(base::HttpRequest request, WebResult onResult) {
  const base::Ref<CoreNativeBehaviour> self(this);  // an answer that comes after the game's end reaches nobody
  base::Http::send(std::move(request), [self, onResult = std::move(onResult)](base::HttpResponse response) {
    if (!self || !onResult) return;
    if (response.ok()) {
      onResult(std::move(response.body), {});
    } else {
      onResult({}, std::move(response.error));
    }
  });
}

}  // namespace NativeComm
