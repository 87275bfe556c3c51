#pragma once

#include <any>
#include <deque>
#include <memory>

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// Short messages that show themselves one after the other. The object is active only while there are some.
class ToastBase : public engine::Component {
 public:
  struct ToastData {
    std::any obj;
    float duration = 0;  // fully shown, in seconds
  };
  using Toast = std::shared_ptr<ToastData>;

  Toast Enqueue(std::any data, float toastDuration);
  virtual void ForceHideToast(const Toast& toast) = 0;

  void onEnable() override;

 protected:
  virtual engine::Routine ShowToastRoutine(Toast toast) = 0;

 private:
  virtual engine::Routine ProcessQueueRoutine();
  engine::RoutineHandle processQueueRoutine_;
  std::deque<Toast> toestDataQueue_;
};

}  // namespace KTV
