#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "game/levels/tutorial/TutorialTouchInputBlocker.h"

namespace engine {
class CanvasGroup;
class Image;
class Label;
}  // namespace engine

namespace KTV {

// A balloon that says what to do instead when the player uses a control that the tutorial holds back.
class UITutorialErrorMessagePanel : public engine::Component {
 public:
  using InputTypeBlocked = TutorialTouchInputBlocker::InputTypeBlocked;
  struct BlockerMessage {
    InputTypeBlocked type = InputTypeBlocked::INPUT_AIM;
    engine::LocalText message;
    engine::Color bgrColor;
  };

  void ShowMessageWithBlockedInputType(InputTypeBlocked inputTypeBlocked);
  void ShowTutorialGearErrorMessage();
  void ShowErrorMessage(const std::string& message, engine::Color color, InputTypeBlocked typeBlocked);
  std::string FindMessageFromBlockType(InputTypeBlocked type) const;  // the last one; empty without any
  engine::Color FindColorFromBlockType(InputTypeBlocked type) const;  // red without any

  void onStart() override;

 private:
  friend void describe(engine::Type<UITutorialErrorMessagePanel>& type);
  engine::Only<TutorialTouchInputBlocker> inputBlocker_;
  engine::LocalText gearErrorMoveString_;
  std::vector<BlockerMessage> blockingMessages_;
  engine::Label* text_ = nullptr;
  engine::CanvasGroup* bubbleCanvasGroup_ = nullptr;
  engine::Image* backgroundImage_ = nullptr;
  engine::Color generalErrorBgrColor_;
  engine::Sequence mSequence_;
};
void describe(engine::Type<UITutorialErrorMessagePanel::BlockerMessage>& type);

}  // namespace KTV
