/*
 * Passes toasts on to two widgets. Each has its own queue, so a text and an achievement can be on
 * screen together.
 */
#include "ui/framework/widgets/ToastController.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<ToastController>& type) {
  type.field("toastGeneric", &ToastController::toastGeneric_).fromChildren().required();
  type.field("toastAchievements", &ToastController::toastAchievements_).fromChildren();
}
static engine::Registered<ToastController> registered;

void ToastController::onCreate() {
  if (Instance() != this) object().destroy();
}

ToastBase::Toast ToastController::OpenGenericToast(const std::string& message, float duration) {
  // The message goes into the std::any as a std::string, the exact type ToastGeneric casts back
  // to; a plain character pointer would make that cast throw.
  return toastGeneric_->Enqueue(message, duration);
}

void ToastController::ForceHideGenericToast(const ToastBase::Toast& toast) { toastGeneric_->ForceHideToast(toast); }

void ToastController::OpenAchievementsToast(std::shared_ptr<Achievement> achievement, float duration) {
  toastAchievements_->Enqueue(std::move(achievement), duration);
}

}  // namespace KTV
