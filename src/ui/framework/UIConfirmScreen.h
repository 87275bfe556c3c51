#pragma once

#include <map>
#include <optional>

#include "engine/core/Texts.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UITutorialPressButtonObjective;

// Asks the player to agree to a purchase or to the end of the game. Opened with a UIConfirmScreenData; the answer comes
// once the popup has gone.
class UIConfirmScreen : public UIBaseMainScreen {
 public:
  struct ConfirmTypeToString {
    ConfirmType confirmType = ConfirmType::CT_CRYSTALS;
    engine::LocalText localizedstring;
  };

  void OnConfirmClick();
  void OnCancelClick();

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override {}  // it wants an answer
  void onStart() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIConfirmScreen>& type);
  void PrepareEquipTutorial() const;

  engine::Label *confirmTitle_ = nullptr, *confirmText_ = nullptr;
  std::vector<ConfirmTypeToString> confirmTypeToStrings_, confirmTypeToTitle_;
  engine::Label *confirmBtnText_ = nullptr, *declineBtnText_ = nullptr;
  engine::LocalText normalConfirmString_, normalDeclineString_, exitConfirmString_, exitDeclineString_;
  std::string transSound_;
  // The first card that the player takes along: he is shown how to agree.
  UITutorialPressButtonObjective* equipTutorialObjective_ = nullptr;  // may be none
  TweenButton* equipTweenButton_ = nullptr;
  engine::UiRect *equipButtonBgrRT_ = nullptr, *equipButtonParentBgrRT_ = nullptr, *wholeScreenRT_ = nullptr,
                 *backgroundRT_ = nullptr, *secondBgrRT_ = nullptr;

  std::optional<UIConfirmScreenData> screenData_;
  bool result_ = false;
  std::map<ConfirmType, engine::LocalText> confirmToString_, confirmToTitle_;
  bool shouldPlaySoundOnExit_ = false;
};
void describe(engine::Type<UIConfirmScreen::ConfirmTypeToString>& type);
void describe(engine::Enum<ConfirmType>& names);

}  // namespace KTV
