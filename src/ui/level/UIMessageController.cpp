/*
 * Most of what shows here is run by a tween kept in a member, and a live handle also serves as
 * state: the arrow's guard, SingleTutorialMessage and IsTalking read it to learn what is going on.
 * A new message therefore kills the old tween before it starts its own. A timed tutor message goes
 * through ShowSingleTutorialMessage, which brings the head, the balloon and a timer that ends in
 * HideSingleTutorialMessage. The head is spawned in onStart, so the calls that show or hide it
 * must come later. Game over, won or lost, clears the arrow, the timed message and the wave text.
 */
#include "ui/level/UIMessageController.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/core/Unicode.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/helpers/Utils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/level/UIBalloonMessage.h"
#include "ui/level/UICrosshair.h"
#include "ui/level/UITutorialErrorMessagePanel.h"

namespace KTV {

void describe(engine::Type<TutorialMessageConfig>& type) {
  using T = TutorialMessageConfig;
  type.field("type", &T::type).required();
  type.field("message", &T::message).required();
  type.field("balloon", &T::balloon).required();
}

void describe(engine::Type<UIMessageController>& type) {
  using T = UIMessageController;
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
  type.field("spawnGlava", &T::spawnGlava_).required();
  type.field("tutorialGlavaPlaceholder", &T::tutorialGlavaPlaceholder_).required();
  type.field("balloonMessagesPanel", &T::balloonMessagesPanel_).required();
  type.field("ballonsCanvasGroup", &T::ballonsCanvasGroup_).required();
  type.field("messageConfigs", &T::messageConfigs_);
  type.field("tutorialErrorMessagePanel", &T::tutorialErrorMessagePanel_).fromChildren().required();
  type.field("assetLoaderBase", &T::assetLoaderBase_).fromChildren().required();
  type.field("crosshairPrefab", &T::crosshairPrefab_).required();
  type.field("crosshairPanel", &T::crosshairPanel_).required();
}
static engine::Registered<UIMessageController> registered;
static engine::Registered<UIMessageControllerAccess> registeredAccess;

constexpr float SHOW_GLAVA_TIME = 0.5f, HIDE_GLAVA_TIME = 0.3f;
constexpr float PAUSE_BETWEEN_MESSAGES = 4;  // to fight in

void UIMessageController::onCreate() {
  uiMessageControllerAccess_->Initialize(this);
  inBetweenMsgText_->object().setActive(false);
  goForwardImage_->object().setActive(false);
  gameplayMessageText_->setAlpha(0);
  gameplayMessageText_->object().setActive(false);
  // These subscriptions must be matched one for one in onDestroy, or the events would go on
  // calling a controller that is gone.
  EventsController::OnGameOverWon.add(base::method<&UIMessageController::OnGameOver>(this));
  EventsController::OnGameOverLost.add(base::method<&UIMessageController::OnGameOverLost>(this));
}

void UIMessageController::onStart() {
  // The head is spawned once and then reused: showing and hiding it just fade this one object and
  // switch it on and off.
  tutorialGlava_ = &PoolManager::Spawn(*spawnGlava_, &tutorialGlavaPlaceholder_->object());
  tutorialGlava_->setNativeSize();
  tutorialGlava_->object().setScale(GLAVA_SCALE);
  tutorialGlava_->object().setActive(false);
}

void UIMessageController::onDestroy() {
  tutorialMessages_.clear();
  EventsController::OnGameOverWon.remove(base::method<&UIMessageController::OnGameOver>(this));
  EventsController::OnGameOverLost.remove(base::method<&UIMessageController::OnGameOverLost>(this));
}

// What the level says waits with it. The tweens count real seconds, so that slow motion doesn't draw them out.
void UIMessageController::onFrame() {
  // PauseTimeScale is 0 while the pause screen is open and 1 otherwise, so a message of 3 seconds
  // that is paused after 1 still has 2 to go. It is set each frame because every new message
  // brings a new tween.
  singleMessage_.timeScale(TimeController::PauseTimeScale);
  gameplayMessage_.timeScale(TimeController::PauseTimeScale);
}

// Nothing of it belongs in the hub, wherever the level broke off.
void UIMessageController::OnGameOver(bool isTutorial) {
  HideGoForwardImage();
  // The live timer tells that a timed message is up. Without this test the call would also send
  // off a head that was shown by itself and start the pause that follows speech.
  if (singleMessage_) HideSingleTutorialMessage();
  gameplayMessage_.kill();
  // The killed tween no longer reaches its last step, which switches the label off, so it is done
  // by hand.
  gameplayMessageText_->object().setActive(false);
}

// Who dies in a lesson begins it anew: the tutor is back with his next word.
void UIMessageController::OnGameOverLost(bool isTutorial) {
  OnGameOver(isTutorial);
  // Read after OnGameOver: if a timed message was up, that call has already sent the head off and
  // cleared the state, so only a head that stood there by itself gets past the next line.
  isGlavaAway_ = inTutorialGlavaState_;
  if (!isGlavaAway_) return;
  HideTutorialGlava();
  // HideTutorialGlava has just cleared this. Set again, it means that the head still belongs to
  // the lesson though it can't be seen; the next ShowTutorialMessage finds both flags and fades it
  // back in. Until then IsTalking stays true.
  inTutorialGlavaState_ = true;
}

// --- the title ---

void UIMessageController::ShowInBetweenDayMessage(int day, Action callback, LevelType levelType) {
  // Types not named below, such as Normal and Boss, keep the day text.
  const engine::LocalText* format = &inBetweenDayString_;
  if (levelType == LevelType::Challenge) format = &inBetweenChallangesString_;
  if (levelType == LevelType::Arena) format = &inBetweenArenasString_;
  if (levelType == LevelType::Endless) format = &inBetweenDailyString_;
  if (levelType == LevelType::Defense) format = &inBetweenWeeklyString_;
  // Arena has a text of its own but isn't an event, so it types at the slower 0.3 seconds a letter
  // instead of 0.2.
  const bool isEvent =
      levelType == LevelType::Challenge || levelType == LevelType::Endless || levelType == LevelType::Defense;
  ShowInBetweenMessage(format->format(day), isEvent, std::move(callback));
}

void UIMessageController::ShowInBetweenMessage(const std::string& msg, bool isEventRelated, Action callback) {
  inBetweenMsgTween_.kill();
  engine::Label& title = *inBetweenMsgText_;
  // InStateWriting reads this active flag, so the title counts as being written from here until
  // the tween completes, the blank delay and the fade included.
  title.object().setActive(true);
  title.setAlpha(initialTextAlpha_);
  title.setFontSize(initialFontSize_);
  title.setText(msg);
  // Nothing may show during the delay before the first letter, though the full text is already
  // set.
  title.setVisibleCharacters(0);

  // Blanks cost no time. "Day 12" has 5 letters, so outside events it types for 1.5 seconds, from
  // 0.3 to 1.8. The fade out runs from 2.2 to 3.0, while the font size, which takes twice the
  // typing time, grows until 3.3, on through the fade.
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
  // The label goes off before the callback runs. The other way round, a callback that shows the
  // next title would have it switched off again at once.
  inBetweenMsgTween_.onComplete([this, callback = std::move(callback)] {
    inBetweenMsgText_->object().setActive(false);
    if (callback) callback();
  });
}

bool UIMessageController::InStateWriting() const { return inBetweenMsgText_->object().isActiveSelf(); }

// All before the letter that comes next: blanks after the last one show with it.
void UIMessageController::showLetters(float count) {
  // For "Day 12" and a count of 3.4, left starts at 3 and D, a, y bring it to 0. The blank passes
  // without being counted, then 1 finds 0 and stops the loop, so 4 characters show.
  int left = static_cast<int>(count);
  int visible = 0;
  for (char16_t letter : engine::toUtf16(inBetweenMsgText_->text())) {
    if (!engine::isWhiteSpace(letter) && left-- == 0) break;
    ++visible;
  }
  // The tween calls this far more often than letters appear. Stopping here gives one sound for
  // each change, and also just one when a slow frame brings several letters.
  if (visible == inBetweenMsgText_->visibleCharacters()) return;
  inBetweenMsgText_->setVisibleCharacters(visible);
  audioController_->PlayUISound(GetLatterSound());
}

// Picks at random among the sounds that differ from the last one, so that none plays twice in a
// row. With a single sound in the list nothing else is left after the first call and it repeats;
// with an empty list the result is an empty string. The reference is to a member that the next
// call may change.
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
  // A live sequence means that the arrow is already blinking: further calls neither restart it nor
  // send the event and the sound again.
  if (goForwardSequence_) return;
  // A skin without this message gets no arrow, and no event or sound either.
  if (!playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin()->HasGoForwardMessage()) return;
  EventsController::TriggerOnPlayerGoForward();
  engine::Object& arrow = goForwardImage_->object();
  // One round is 1 second on and 0.25 off, repeated until HideGoForwardImage kills it.
  goForwardSequence_ = engine::sequence()
                           .call([&arrow] { arrow.setActive(true); })
                           .interval(1)
                           .call([&arrow] { arrow.setActive(false); })
                           .interval(0.25f);
  goForwardSequence_.owner(*this).endless(engine::Loop::Restart);
  // Between parts of a level the intermission playlist starts; after the last part one closing
  // sound plays, with its own choice for a boss. Without a current level it is the ordinary one.
  if (!isLast) return audioController_->ActivateIntermissionSound(playIntermissionPlaylist_);
  const Level* level = LevelController::Instance()->CurrentLevel();
  const bool isBoss = level && level->LevelType() == LevelType::Boss;
  audioController_->PlaySoundGroupAndForget(isBoss ? endLevelBossSound_ : endLevelSound_);
}

void UIMessageController::HideGoForwardImage() {
  if (!goForwardSequence_) return;
  goForwardSequence_.kill();
  // The kill may come in the second when the arrow is on, and would leave it there.
  goForwardImage_->object().setActive(false);
}

// --- the tutor ---

void UIMessageController::ShowTutorialGlava() {
  inTutorialGlavaState_ = true;
  isGlavaAway_ = false;
  tutorialGlava_->setAlpha(0);
  tutorialGlava_->object().setActive(true);
  // A fade out may still be running, and its end would switch off the head that has just been
  // called back.
  glavaFade_.kill();
  glavaFade_ = engine::tweenAlpha(*tutorialGlava_, 1, SHOW_GLAVA_TIME).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIMessageController::HideTutorialGlava() {
  // The state changes at once, while the head stays active for the 0.3 seconds of its fade.
  inTutorialGlavaState_ = false;
  glavaFade_.kill();
  glavaFade_ = engine::tweenAlpha(*tutorialGlava_, 0, HIDE_GLAVA_TIME).unscaled(TimeController::DevIgnoreUITimeScale);
  glavaFade_.onComplete([this] { tutorialGlava_->object().setActive(false); });
}

void UIMessageController::CreateMessagePool(Action cb) {
  // Nothing is made ahead: ShowTutorialMessage spawns a balloon when it first needs one, so the
  // callback can run at once.
  if (cb) cb();
}

// The first entry of that type wins. A type without an entry is an error in the setup and throws.
const TutorialMessageConfig& UIMessageController::configOf(TutorialMessageType type) const {
  for (const TutorialMessageConfig& config : messageConfigs_) {
    if (config.type == type) return config;
  }
  throw std::runtime_error("the tutor has no words for " + engine::Enum<TutorialMessageType>::nameOf(type));
}

void UIMessageController::ShowTutorialMessage(TutorialMessageType type) {
  // Looked up first, so that a missing entry throws before this method changes the head or the
  // balloons.
  const TutorialMessageConfig& config = configOf(type);
  if (inTutorialGlavaState_ && isGlavaAway_) ShowTutorialGlava();
  // The index adds an empty entry for a new type. A balloon that is still alive is shown again
  // instead of spawning a second one.
  engine::LifeRef<UIBalloonMessage>& balloon = tutorialMessages_[type];
  if (!balloon) balloon = &PoolManager::Spawn(*config.balloon, &balloonMessagesPanel_->object());
  balloon->ShowAtPlace(config.message);
}

void UIMessageController::HideTutorialMessage(TutorialMessageType type) {
  const auto shown = tutorialMessages_.find(type);
  if (shown == tutorialMessages_.end() || !shown->second) return;
  // The entry stays until Hide calls back, so IsTalking still counts a balloon that is on its way
  // out.
  shown->second->Hide([this, type] { tutorialMessages_.erase(type); });
}

void UIMessageController::ShowSingleTutorialMessage(TutorialMessageType type, float duration) {
  // Must come before singleMessageType_ is overwritten, as it hides the balloon of the previous
  // type. If the same type is asked for again, its balloon stays and just the timer starts anew.
  if (singleMessage_ && singleMessageType_ != type) HideTutorialMessage(singleMessageType_);
  HideCrosshair();
  singleMessage_.kill();
  singleMessageType_ = type;
  // A head that is already there isn't faded in again between two messages. If it is away after a
  // lost level, ShowTutorialMessage brings it back.
  if (!inTutorialGlavaState_) ShowTutorialGlava();
  ShowTutorialMessage(type);
  singleMessage_ = engine::callAfter(duration, [this] { HideSingleTutorialMessage(); });
  singleMessage_.owner(*this).unscaled();
}

void UIMessageController::HideSingleTutorialMessage() {
  // From here SingleTutorialMessage says None, but singleMessageType_ keeps its value, which the
  // next line needs.
  singleMessage_.kill();
  HideTutorialMessage(singleMessageType_);
  HideTutorialGlava();
  HideCrosshair();
  // The timer does nothing when it ends. What counts is that its handle is live for 4 seconds,
  // which IsTalking reads as "was just now".
  pause_ = engine::callAfter(PAUSE_BETWEEN_MESSAGES, [] {}).owner(*this);
}

TutorialMessageType UIMessageController::SingleTutorialMessage() const {
  return singleMessage_ ? singleMessageType_ : TutorialMessageType::None;
}

bool UIMessageController::IsTalking() const {
  // An entry alone proves nothing, since its balloon may be gone already; so each reference is
  // tested.
  const bool hasBalloon = std::any_of(tutorialMessages_.begin(), tutorialMessages_.end(),
                                      [](const auto& each) { return static_cast<bool>(each.second); });
  return hasBalloon || inTutorialGlavaState_ || pause_ || InStateWriting() || gameplayMessage_;
}

void UIMessageController::ShowTutorialGearMistake() { tutorialErrorMessagePanel_->ShowTutorialGearErrorMessage(); }

void UIMessageController::ShowDeviceOrientation() {
  assetLoaderBase_->OnMessageEnter(UIAssetType::TUTORIAL_PHONE_POS, {});
}

void UIMessageController::HideDeviceOrientation(Action completeCB) {
  assetLoaderBase_->OnScreenExit();
  if (completeCB) completeCB();
}

void UIMessageController::ShowCrosshair(engine::Object& followTransform, engine::Vec3 followOffset) {
  // There is one crosshair at a time: a call while it shows turns the same one to the new target.
  if (!crosshair_) {
    crosshair_ = &PoolManager::Spawn(*crosshairPrefab_, &crosshairPanel_->object());
    crosshair_->SetParentUiRect(crosshairPanel_);
  }
  crosshair_->Show(followTransform, followOffset);
}

UICrosshair* UIMessageController::Crosshair() const { return crosshair_.get(); }

void UIMessageController::HideCrosshair() {
  // The member is emptied before Hide is called, so Crosshair() gives none at once, and a
  // ShowCrosshair during the hiding spawns a fresh one instead of taking the one that is leaving.
  if (UICrosshair* shown = std::exchange(crosshair_, {}).get()) shown->Hide({});
}

void UIMessageController::HideTutorial() {
  singleMessage_.kill();
  // Goes through a copy, because the callback of Hide erases from the map and could break a loop
  // over the map itself.
  for (const auto& [type, balloon] : std::map(tutorialMessages_)) HideTutorialMessage(type);
  if (inTutorialGlavaState_) HideTutorialGlava();
  HideCrosshair();
  HideDeviceOrientation({});
}

// --- waves and the countdown ---

engine::Sequence UIMessageController::showMessage(const std::string& text, float seconds) {
  engine::Label& label = *gameplayMessageText_;
  label.setText(text);
  label.setAlpha(0);
  gameplayMessage_.kill();
  const engine::Sequence message = engine::sequence();
  gameplayMessage_ = message.unscaled().owner(*this);
  return message.call([&label] { label.object().setActive(true); })
      .append(engine::tweenAlpha(label, 1, GAMEPLAY_MESSAGE_FADE_DURATION))
      .interval(seconds)
      .append(engine::tweenAlpha(label, 0, GAMEPLAY_MESSAGE_FADE_DURATION))
      .call([&label] { label.object().setActive(false); });
}

void UIMessageController::ShowGameplayMessageWave(int waveIndex, float& duration) {
  // The caller learns the length of the message itself; the 5 seconds of delay before it aren't
  // counted in.
  duration = GAMEPLAY_MESSAGE_TOTAL_DURATION;
  gameplayMessage_.kill();
  // The same member first holds the delay and then the message that showMessage puts there, so a
  // newer message or a game over stops either, and IsTalking is true through both.
  gameplayMessage_ = engine::callAfter(ARENA_INIT_MESSAGE_DELAY, [this, waveIndex] {
    showMessage(gameplayWaveString_.format(waveIndex), GAMEPLAY_MESSAGE_DURATION);
  });
  gameplayMessage_.owner(*this).unscaled();
}

void UIMessageController::ShowGameplayTimer(float& duration) {
  duration = GAMEPLAY_TIMER_TOTAL_DURATION;
  const float shown = GAMEPLAY_MESSAGE_FADE_DURATION;  // the first second begins then
  // The 3 is fully visible at 0.25, the 2 comes at 1.25 and the 1 at 2.25, and the fade out begins
  // at 3.25: each number has one full second.
  showMessage("3", 3).callAt(shown + 1, [this] { gameplayMessageText_->setText("2"); }).callAt(shown + 2, [this] {
    gameplayMessageText_->setText("1");
  });
}

engine::UiRect* UIMessageController::GameplayMessageRT() const {
  return engine::UiRect::find(gameplayMessageText_->object());
}

}  // namespace KTV
