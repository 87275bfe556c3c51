#include "ui/level/UIMessageController.h"

#include "engine/core/Type.h"
#include "engine/core/Unicode.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/InputController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/RandomUtils.h"
#include "game/framework/Utils.h"
#include "game/levels/Level.h"

namespace KTV {

void describe(engine::Enum<UIMessageController::TutorialMessageType>& names) {
  using T = UIMessageController::TutorialMessageType;
  names.value("Move", T::Move).value("TapShootRapidly", T::TapShootRapidly);
}

void describe(engine::Type<UIMessageController>& type) {
  using T = UIMessageController;
  type.field("uiMessageControllerAccess", &T::uiMessageControllerAccess_).onlyAsset();
  type.field("playerSkinControllerInfo", &T::playerSkinControllerInfo_).onlyAsset();
  type.field("audioController", &T::audioController_).onlyAsset();
  type.field("inBetweenMsgText", &T::inBetweenMsgText_).required();
  type.field("initialTextAlpha", &T::initialTextAlpha_);
  type.field("initialFontSize", &T::initialFontSize_);
  type.field("targetFontSize", &T::targetFontSize_);
  type.field("inBetweenDayString", &T::inBetweenDayString_);
  type.field("inBetweenChallangesString", &T::inBetweenChallangesString_);
  type.field("inBetweenArenasString", &T::inBetweenArenasString_);
  type.field("inBetweenDailyString", &T::inBetweenDailyString_);
  type.field("inBetweenWeeklyString", &T::inBetweenWeeklyString_);
  type.field("letterSounds", &T::letterSounds_);
  type.field("playIntermissionPlaylist", &T::playIntermissionPlaylist_);
  type.field("endLevelSound", &T::endLevelSound_);
  type.field("endLevelBossSound", &T::endLevelBossSound_);
  type.field("goForwardImage", &T::goForwardImage_).required();
  type.field("gameplayMessageText", &T::gameplayMessageText_).required();
  type.field("gameplayWaveString", &T::gameplayWaveString_);
  type.field("tutorialTexts", &T::tutorialTexts_);
  type.field("tutorialTextsForMouse", &T::tutorialTextsForMouse_);
}
static engine::Registered<UIMessageController> registered;
static engine::Registered<UIMessageControllerAccess> registeredAccess;

void UIMessageController::onCreate() {
  uiMessageControllerAccess_->Initialize(this);
  inBetweenMsgText_->object().setActive(false);
  goForwardImage_->object().setActive(false);
  gameplayMessageText_->setAlpha(0);
  gameplayMessageText_->object().setActive(false);
  InputController::OnInputTypeChanged.add(base::method<&UIMessageController::OnInputTypeChanged>(this));
}

void UIMessageController::onDestroy() {
  InputController::OnInputTypeChanged.remove(base::method<&UIMessageController::OnInputTypeChanged>(this));
}

// --- the title ---

void UIMessageController::ShowInBetweenDayMessage(int day, Action callback, LevelType levelType) {
  const engine::LocalText* format = &inBetweenDayString_;
  if (levelType == LevelType::Challenge) format = &inBetweenChallangesString_;
  if (levelType == LevelType::Arena) format = &inBetweenArenasString_;
  if (levelType == LevelType::Endless) format = &inBetweenDailyString_;
  if (levelType == LevelType::Defense) format = &inBetweenWeeklyString_;
  const bool isEvent =
      levelType == LevelType::Challenge || levelType == LevelType::Endless || levelType == LevelType::Defense;
  ShowInBetweenMessage(format->format(day), isEvent, std::move(callback));
}

void UIMessageController::ShowInBetweenMessage(const std::string& msg, bool isEventRelated, Action callback) {
  inBetweenMsgTween_.kill();
  engine::Label& title = *inBetweenMsgText_;
  title.object().setActive(true);
  title.setAlpha(initialTextAlpha_);
  title.setFontSize(initialFontSize_);
  title.setText(msg);
  title.setVisibleCharacters(0);

  const float count = static_cast<float>(Utils::GetNonWhiteSpaceCount(msg));
  const float typing = count * (isEventRelated ? DURATION_PER_LETTER_EVENTS : DURATION_PER_LETTER);
  const float start = LATTER_ANIM_DELAY;
  inBetweenMsgTween_ = engine::sequence();
  inBetweenMsgTween_.unscaled().owner(*this);
  inBetweenMsgTween_.insert(start, engine::tweenValue(0.0f, count, typing, [this](float t) { showLetters(t); }))
      .insert(start, engine::tweenAlpha(title, 1, typing))
      .insert(start,
              engine::tween(title, &engine::Label::fontSize, &engine::Label::setFontSize, targetFontSize_, 2 * typing))
      .insert(start + typing + HIDE_ANIM_DELAY, engine::tweenAlpha(title, 0, HIDE_ANIM_DURATION));
  inBetweenMsgTween_.onComplete([this, callback = std::move(callback)] {
    inBetweenMsgText_->object().setActive(false);
    if (callback) callback();
  });
}

bool UIMessageController::InStateWriting() const { return inBetweenMsgText_->object().isActiveSelf(); }

// All before the letter that comes next: blanks after the last one show with it.
void UIMessageController::showLetters(float count) {
  int left = static_cast<int>(count);
  int visible = 0;
  for (char16_t letter : engine::toUtf16(inBetweenMsgText_->text())) {
    if (!engine::isWhiteSpace(letter) && left-- == 0) break;
    ++visible;
  }
  if (visible == inBetweenMsgText_->visibleCharacters()) return;
  inBetweenMsgText_->setVisibleCharacters(visible);
  audioController_->PlayUISound(GetLatterSound());
}

const std::string& UIMessageController::GetLatterSound() {
  std::vector<std::string> others;
  for (const std::string& sound : letterSounds_) {
    if (sound != latestPlayedSound_) others.push_back(sound);
  }
  if (!others.empty()) latestPlayedSound_ = RandomUtils::GetRandomElement(others);
  return latestPlayedSound_;
}

// --- the way on ---

void UIMessageController::ShowGoForwardImage(bool isLast) {
  if (goForwardSequence_) return;
  if (!playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin()->HasGoForwardMessage()) return;
  EventsController::TriggerOnPlayerGoForward();
  engine::Object& arrow = goForwardImage_->object();
  goForwardSequence_ = engine::sequence()
                           .call([&arrow] { arrow.setActive(true); })
                           .interval(1)
                           .call([&arrow] { arrow.setActive(false); })
                           .interval(0.25f);
  goForwardSequence_.owner(*this).endless(engine::Loop::Restart);
  if (!isLast) return audioController_->ActivateIntermissionSound(playIntermissionPlaylist_);
  const Level* level = LevelController::Instance()->CurrentLevel();
  const bool isBoss = level && level->LevelType() == LevelType::Boss;
  audioController_->PlaySoundGroupAndForget(isBoss ? endLevelBossSound_ : endLevelSound_);
}

void UIMessageController::HideGoForwardImage() {
  if (!goForwardSequence_) return;
  goForwardSequence_.kill();
  goForwardImage_->object().setActive(false);
}

// --- hints ---

void UIMessageController::ShowTutorialMessage(TutorialMessageType type) {
  shownTutorialMessage_ = type;
  const InputController* input = InputController::Instance();
  const bool hasMouse = input && InputController::IsMouseOrKeyboard(input->InputType());
  gameplayMessageText_->setText((hasMouse ? tutorialTextsForMouse_ : tutorialTexts_)[type].get());
  gameplayMessageText_->setAlpha(1);
  gameplayMessageText_->object().setActive(true);
}

void UIMessageController::HideTutorialMessage(TutorialMessageType type) {
  if (shownTutorialMessage_ != type) return;
  shownTutorialMessage_ = TutorialMessageType::None;
  gameplayMessageText_->object().setActive(false);
}

// A hint speaks of what the player has in his hands.
void UIMessageController::OnInputTypeChanged(InputType, InputType) {
  if (shownTutorialMessage_ != TutorialMessageType::None) ShowTutorialMessage(shownTutorialMessage_);
}

// --- waves and the countdown ---

engine::Sequence UIMessageController::showMessage(const std::string& text, float seconds) {
  engine::Label& label = *gameplayMessageText_;
  shownTutorialMessage_ = TutorialMessageType::None;
  label.setText(text);
  engine::Sequence result = engine::sequence();
  result.unscaled().owner(*this);
  return result.call([&label] { label.object().setActive(true); })
      .append(engine::tweenAlpha(label, 1, GAMEPLAY_MESSAGE_FADE_DURATION))
      .interval(seconds)
      .append(engine::tweenAlpha(label, 0, GAMEPLAY_MESSAGE_FADE_DURATION))
      .call([&label] { label.object().setActive(false); });
}

void UIMessageController::ShowGameplayMessageWave(int waveIndex, float& duration) {
  duration = GAMEPLAY_MESSAGE_TOTAL_DURATION;
  engine::callAfter(
      ARENA_INIT_MESSAGE_DELAY,
      [this, waveIndex] { showMessage(gameplayWaveString_.format(waveIndex), GAMEPLAY_MESSAGE_DURATION); })
      .owner(*this)
      .unscaled();
}

void UIMessageController::ShowGameplayTimer(float& duration) {
  duration = GAMEPLAY_TIMER_TOTAL_DURATION;
  const float shown = GAMEPLAY_MESSAGE_FADE_DURATION;  // the first second begins then
  showMessage("3", 3).callAt(shown + 1, [this] { gameplayMessageText_->setText("2"); }).callAt(shown + 2, [this] {
    gameplayMessageText_->setText("1");
  });
}

}  // namespace KTV
