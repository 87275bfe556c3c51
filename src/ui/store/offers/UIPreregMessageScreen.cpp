#include "ui/store/offers/UIPreregMessageScreen.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/level/UIGameplayScreen.h"

namespace KTV {

constexpr float DIMMED = 0.6f;

void describe(engine::Type<UIPreregMessageScreen>& type) {
  using T = UIPreregMessageScreen;
  type.base<ScreenAnimated>();
  type.field("bgrImageToFade", &T::bgrImageToFade_).required();
  type.field("assetLoaderBase", &T::assetLoaderBase_).fromChildren().required();
}
static engine::Registered<UIPreregMessageScreen> registered;

void UIPreregMessageScreen::OpenScreenWithPreregMessage() {
  if (!IsOpen()) return Manager()->OpenScreen(this, {}, true);
  stop(hide_);
  hide_ = start(HideScreenWithDelay());
}

void UIPreregMessageScreen::OnEnter(const std::any& data) {
  UIBasePermenantScreen::OnEnter(data);
  stop(hide_);
  hide_ = start(HideScreenWithDelay());
  bgrImageToFade_->setAlpha(0);
  if (!Manager()->IsScreenOpen(uiInstance_->Screens().Get<UIGameplayScreen>())) {  // a level stays as bright as it is
    engine::tweenAlpha(*bgrImageToFade_, DIMMED, ScreenTweenAnimationInfo()->ShowDurationPerItem())
        .unscaled(TimeController::DevIgnoreUITimeScale);
  }
  assetLoaderBase_->OnScreenEnter(uiInstance_, this, UIAssetType::PREREG_MESSAGE_CONTAINER, {});
}

engine::Routine UIPreregMessageScreen::HideScreenWithDelay() {
  co_await engine::realSeconds(DURATION);
  CloseSelf();
}

void UIPreregMessageScreen::OnExit() {
  UIBasePermenantScreen::OnExit();
  stop(hide_);
  engine::tweenAlpha(*bgrImageToFade_, 0, ScreenTweenAnimationInfo()->HideDurationPerItem())
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIPreregMessageScreen::OnExitAnimationCompleted() {
  UIBasePermenantScreen::OnExitAnimationCompleted();
  assetLoaderBase_->OnScreenExit();
}

}  // namespace KTV
