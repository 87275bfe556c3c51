#include "ui/home/UISettingsScreen.h"

#include <utility>

#include "GCore/core/GCore.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/framework/AudioControllerBase.h"
#include "game/player/PlayerStats.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/widgets/LoadingPanel.h"

namespace KTV {

using kvlib::GCore;

void describe(engine::Type<UISettingsScreen>& type) {
  using T = UISettingsScreen;
  type.base<UIBaseMainScreen>();
  type.field("soundImage", &T::soundImage_).required();
  type.field("soundOnSprite", &T::soundOnSprite_).required();
  type.field("soundOffSprite", &T::soundOffSprite_).required();
  type.field("gdprObject", &T::gdprObject_).required();
  type.field("playerIDText", &T::playerIDText_).required();
  type.field("autoAimSlider", &T::autoAimSlider_).fromChildren().required();
  type.field("autoAimText", &T::autoAimText_).required();
  type.field("gameServicesContainer", &T::gameServicesContainer_).required();
  type.field("gameServicesButton", &T::gameServicesButton_).required();
  type.field("gameServicesLoading", &T::gameServicesLoading_).fromChildren().required();
  type.field("gameServicesButtonTitle", &T::gameServicesButtonTitle_).required();
  type.field("loginStr", &T::loginStr_);
  type.field("logoutStr", &T::logoutStr_);
  type.field("privacyPolicyUrl", &T::privacyPolicyUrl_);
  type.method("OnAudioClick", &T::OnAudioClick);
  type.method("AutoAimValueChanged", &T::AutoAimValueChanged);
  type.method("OnPrivacyPolicyClick", &T::OnPrivacyPolicyClick);
  type.method("OnGDPRClick", &T::OnGDPRClick);
  type.method("OnGameServicesLogin", &T::OnGameServicesLogin);
}
static engine::Registered<UISettingsScreen> registered;

void UISettingsScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  PlayerStats::Instance()->InputInformation().SetAimAssistAngle(GCore::get().getAimAssist(DEFAULT_AIM_ASSIST_ANGLE));
}

void UISettingsScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  autoAimSlider_->showValue(PlayerStats::Instance()->InputInformation().AimAssistAngle());
  ShowAutoAim();
  ReloadSound();
  audioController_->OnAudioStateChange.add(base::method<&UISettingsScreen::OnAudioStateChange>(this));
  gdprObject_->setActive(GCore::get().requiresConsent());
  playerIDText_->setText("Player ID: " + GCore::get().getTallyforgeId().value_or("NaN"));
  ReloadGameServices();
}

void UISettingsScreen::AutoAimValueChanged() {
  PlayerStats::Instance()->InputInformation().SetAimAssistAngle(autoAimSlider_->value());
  isAimChanged_ = true;
  ShowAutoAim();
}

void UISettingsScreen::ShowAutoAim() {
  autoAimText_->format("AUTO AIM : {0:0.00}", PlayerStats::Instance()->InputInformation().AimAssistAngle());
}

void UISettingsScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  if (std::exchange(isAimChanged_, false)) {
    GCore::get().setAimAssist(PlayerStats::Instance()->InputInformation().AimAssistAngle());
  }
  audioController_->OnAudioStateChange.remove(base::method<&UISettingsScreen::OnAudioStateChange>(this));
}

void UISettingsScreen::PerformBack() { CloseSelf(); }

void UISettingsScreen::OnAudioClick() { GCore::get().toggleSound(); }
void UISettingsScreen::OnAudioStateChange(bool) { ReloadSound(); }
void UISettingsScreen::ReloadSound() {
  soundImage_->setPicture(GCore::get().getSoundState() ? soundOnSprite_ : soundOffSprite_);
}

void UISettingsScreen::OnPrivacyPolicyClick() { GCore::get().openUrl(privacyPolicyUrl_); }

void UISettingsScreen::OnGDPRClick() {
  GCore::get().changeConsent([self = base::Ref(this)](bool isChanged, int) {
    if (self) self->Tell(isChanged ? "settings/consent_changed" : "settings/consent_kept", false);
  });
}

void UISettingsScreen::OnGameServicesLogin() {
  gameServicesLoading_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
  gameServicesButton_->setActive(false);
  GCore::get().gamesServicesToggleLogin([self = base::Ref(this)] {
    if (self) self->OnGameServicesAnswer();
  });
}

void UISettingsScreen::OnGameServicesAnswer() {
  const bool isFailed = GCore::get().hasGameServicesLoginError();
  const bool isSignedIn = GCore::get().isLoggedInGameServices();
  Tell(isFailed ? "settings/login_failed" : isSignedIn ? "settings/logged_in" : "settings/logged_out", isFailed);
  if (isFailed) ReloadGameServices();  // where only the device's settings can sign in, nobody else tells of it
}

void UISettingsScreen::Tell(const char* term, bool isError) const {
  if (IsOpen()) UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(engine::Texts::get(term), isError);
}

void UISettingsScreen::ReloadGameServices() {
  gameServicesLoading_->StopLoading();
  gameServicesButton_->setActive(true);
  GCore& core = GCore::get();
  const bool isSignedIn = core.isLoggedInGameServices();
  const bool isShown = core.hasGameServices() && (!isSignedIn || core.mustShowGamesServicesLoginLogoutButtons());
  gameServicesContainer_->setActive(isShown);
  if (!isShown) return;
  std::string icon;
  if (core.getGamesServiceType() == GCore::GameService::Play) icon = GOOGLE_PLAY_ICON;
  if (core.getGamesServiceType() == GCore::GameService::GameCenter) icon = APPLE_GAME_CENTER_ICON;
  gameServicesButtonTitle_->setText(icon + " " + (isSignedIn ? logoutStr_ : loginStr_).get());
}

}  // namespace KTV
