/*
 * Shows a short coloured bubble when the player tries an input that the lesson of the controls
 * blocks, or makes the gear mistake. Both ways end in ShowErrorMessage, which runs one fade
 * sequence at a time. Its live handle decides whether a new message may come in; those turned away
 * are dropped, not queued.
 */
#include "ui/level/UITutorialErrorMessagePanel.h"

#include "GCore/core/GCore.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/levels/tutorial/TutorialTypes.h"

namespace KTV {

using Blocked = TutorialTouchInputBlocker::InputTypeBlocked;

void describe(engine::Enum<Blocked>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<UITutorialErrorMessagePanel::BlockerMessage>& type) {
  using T = UITutorialErrorMessagePanel::BlockerMessage;
  type.field("type", &T::type).required();
  type.field("message", &T::message).required();
  type.field("bgrColor", &T::bgrColor);
}
void describe(engine::Type<UITutorialErrorMessagePanel>& type) {
  using T = UITutorialErrorMessagePanel;
  type.field("gearErrorMoveString", &T::gearErrorMoveString_);
  type.field("blockingMessages", &T::blockingMessages_);
  type.field("text", &T::text_).fromChildren().required();
  type.field("bubbleCanvasGroup", &T::bubbleCanvasGroup_).required();
  type.field("backgroundImage", &T::backgroundImage_).required();
  type.field("generalErrorBgrColor", &T::generalErrorBgrColor_);
}
static engine::Registered<UITutorialErrorMessagePanel> registered;

namespace {

constexpr float FADE_TIME = 0.3f;
constexpr float FADE_OUT_AT = 2.4f;

}  // namespace

void UITutorialErrorMessagePanel::onStart() {
  bubbleCanvasGroup_->object().setActive(false);
  const auto isLearning = [] { return !IsDone(TutorialPart::ControlsEnd); };
  // Once the lesson is done, the blocker gets no callback from here at all.
  if (!isLearning()) return;
  // The blocker keeps this callback, so it can be called after the panel is gone or the lesson has
  // ended. Both are tested at each call.
  inputBlocker_->Initialize([=, panel = base::Ref(this)](Blocked type) {
    if (panel && isLearning()) panel->ShowMessageWithBlockedInputType(type);
  });
}

void UITutorialErrorMessagePanel::ShowMessageWithBlockedInputType(Blocked type) {
  ShowErrorMessage(FindMessageFromBlockType(type), FindColorFromBlockType(type), type);
}

void UITutorialErrorMessagePanel::ShowTutorialGearErrorMessage() {
  // The type serves here just for the test in ShowErrorMessage: this message waits its turn and
  // doesn't replace one that is showing.
  ShowErrorMessage(gearErrorMoveString_.get(), generalErrorBgrColor_, Blocked::INPUT_BOTH);
}

void UITutorialErrorMessagePanel::ShowErrorMessage(const std::string& message, engine::Color color,
                                                   Blocked typeBlocked) {
  // Repeated tries would otherwise restart the bubble again and again. INPUT_TAP_FIRE is the
  // exception and replaces what is showing.
  if (mSequence_ && typeBlocked != Blocked::INPUT_TAP_FIRE) return;
  mSequence_.kill();
  text_->setText(message);
  backgroundImage_->setColor(color);
  bubbleCanvasGroup_->setAlpha(0);
  bubbleCanvasGroup_->object().setActive(true);
  // Fades in until 0.3, stays until 2.4 and is gone at 2.7 seconds, when the next message of
  // another type can come.
  mSequence_ = engine::sequence()
                   .insert(0, engine::tweenAlpha(*bubbleCanvasGroup_, 1, FADE_TIME))
                   .insert(FADE_OUT_AT, engine::tweenAlpha(*bubbleCanvasGroup_, 0, FADE_TIME));
  mSequence_.owner(*this).onComplete([this] { bubbleCanvasGroup_->object().setActive(false); });
}

std::string UITutorialErrorMessagePanel::FindMessageFromBlockType(Blocked type) const {
  std::string message;
  // The loop doesn't stop at a match, so the last entry of a type wins. Without an entry the text
  // is empty.
  for (const BlockerMessage& each : blockingMessages_) {
    if (each.type == type) message = each.message.get();
  }
  return message;
}

engine::Color UITutorialErrorMessagePanel::FindColorFromBlockType(Blocked type) const {
  // Kept when no entry has the type. The search must run like the one for the text, so that both
  // come from the same entry.
  engine::Color color{1, 0, 0, 1};
  for (const BlockerMessage& each : blockingMessages_) {
    if (each.type == type) color = each.bgrColor;
  }
  return color;
}

}  // namespace KTV
