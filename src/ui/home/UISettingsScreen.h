#pragma once

#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace engine {
class Picture;
class Slider;
}  // namespace engine

namespace KTV {

// Sound, sign-in, consent and the player's id.
class UISettingsScreen : public UIBaseMainScreen {
 public:
  static constexpr const char *GOOGLE_PLAY_ICON = "<sprite=15>", *APPLE_GAME_CENTER_ICON = "<sprite=14>";
  static constexpr float DEFAULT_AIM_ASSIST_ANGLE = 14.18f;  // degrees

  void OnAudioClick();
  void OnPrivacyPolicyClick();
  void OnGDPRClick();
  void OnGameServicesLogin();
  void AutoAimValueChanged();  // until the game ends
  void ReloadGameServices();
  void ReloadSound();

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 private:
  friend void describe(engine::Type<UISettingsScreen>& type);
  void OnAudioStateChange(bool state);
  void ShowAutoAim();
  void OnGameServicesAnswer();
  void Tell(const char* term, bool isError) const;

  engine::Image* soundImage_ = nullptr;
  engine::Picture *soundOnSprite_ = nullptr, *soundOffSprite_ = nullptr;
  engine::Object* gdprObject_ = nullptr;
  engine::Label* playerIDText_ = nullptr;
  engine::Slider* autoAimSlider_ = nullptr;
  engine::Label* autoAimText_ = nullptr;
  engine::Object *gameServicesContainer_ = nullptr, *gameServicesButton_ = nullptr;
  LoadingPanel* gameServicesLoading_ = nullptr;
  engine::Label* gameServicesButtonTitle_ = nullptr;
  engine::LocalText loginStr_, logoutStr_;
  std::string privacyPolicyUrl_;
  bool isAimChanged_ = false;  // since he came here
};

}  // namespace KTV
