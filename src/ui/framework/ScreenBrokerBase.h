#pragma once

#include "engine/core/Asset.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// What all brokers share, whatever they carry.
class ScreenBroker : public engine::Asset {
 public:
  bool Close();  // flies it back and closes the detail screen; false, with nothing changed, while something flies
  virtual void Release();

 protected:
  bool IsBusy() const { return tween_.running(); }
  void Prepare(ScreenManagerBase* screenManager, ScreenAnimated* openScreen, ScreenAnimated* closeScreen,
               engine::UiRect* objTargetParent);
  virtual void DoOpen(ScreenAnimated* fromScreen) = 0;
  virtual void DoClose();
  void ReleaseTween();
  void Fly(engine::Sequence flight, Action onComplete);  // eased as a whole; busy until it ends

  base::Ref<ScreenManagerBase> screenManager_;
  base::Ref<ScreenAnimated> openScreen_;
  base::Ref<ScreenAnimated> closeScreen_;  // may be none
  base::Ref<engine::UiRect> objTargetParent_;
  engine::Tween tween_;
};

// Carries something from the screen on which it was tapped into the detail screen that this opens, and back when that
// closes. Shared, so that both screens reach the same one. What flies may go back to its pool meanwhile.
template <class T>
class ScreenBrokerBase : public ScreenBroker {
 public:
  // `closeScreen` opens again when the detail screen closes; may be none. False, with nothing changed, while something
  // flies.
  bool Open(ScreenManagerBase* screenManager, ScreenAnimated* fromScreen, ScreenAnimated* openScreen,
            ScreenAnimated* closeScreen, engine::UiRect* objTargetParent, T* obj) {
    if (IsBusy()) return false;
    Prepare(screenManager, openScreen, closeScreen, objTargetParent);
    obj_ = obj;
    DoOpen(fromScreen);
    return true;
  }
  T* Obj() const { return obj_.get(); }
  void Release() override {
    obj_ = {};
    ScreenBroker::Release();
  }

 protected:
  engine::LifeRef<T> obj_;
};

}  // namespace KTV
