/*
 * Gives callers one place to ask for a text or an achievement toast, reached through Instance().
 */
#pragma once

#include <memory>

#include "engine/core/Only.h"
#include "ui/framework/widgets/ToastAchievements.h"
#include "ui/framework/widgets/ToastGeneric.h"

namespace NativeComm::components::gamelib {
class Achievement;
}

namespace KTV {

// The toasts of a scene.
class ToastController : public engine::Component {
 public:
  using Achievement = NativeComm::components::gamelib::Achievement;
  static engine::Only<ToastController> Instance() { return {}; }

  // Keep the returned toast to end it early with ForceHideGenericToast, which goes by the pointer
  // and not by the text.
  ToastBase::Toast OpenGenericToast(const std::string& message, float duration = ToastGeneric::STAY_DURATION);
  void ForceHideGenericToast(const ToastBase::Toast& toast);
  // Returns nothing, as an achievement toast cannot be cut short: its ForceHideToast is empty.
  void OpenAchievementsToast(std::shared_ptr<Achievement> achievement,
                             float duration = ToastAchievements::STAY_DURATION);

  void onCreate() override;

 private:
  friend void describe(engine::Type<ToastController>& type);
  ToastGeneric* toastGeneric_ = nullptr;
  ToastAchievements* toastAchievements_ = nullptr;
};

}  // namespace KTV
