#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace KTV {

enum class InputType;

// What a level says over its HUD: the title that types itself out before it, the arrow that shows the way on, the
// number of a wave and the countdown. The head that explains the controls isn't drawn yet; its hints are plain
// messages.
class UIMessageController : public engine::Component {
 public:
  using Action = std::function<void()>;
  static constexpr float DURATION_PER_LETTER = 0.3f;
  static constexpr float DURATION_PER_LETTER_EVENTS = 0.2f;
  static constexpr float LATTER_ANIM_DELAY = 0.3f;
  static constexpr float HIDE_ANIM_DELAY = 0.4f;
  static constexpr float HIDE_ANIM_DURATION = 0.8f;
  static constexpr float GAMEPLAY_MESSAGE_FADE_DURATION = 0.25f;
  static constexpr float GAMEPLAY_MESSAGE_DURATION = 3;
  static constexpr float GAMEPLAY_MESSAGE_TOTAL_DURATION = 3.5f;
  static constexpr float GAMEPLAY_TIMER_TOTAL_DURATION = 3.5f;
  static constexpr float ARENA_INIT_MESSAGE_DELAY = 5;

  enum class TutorialMessageType { None = 0, Move = 1, TapShootRapidly = 25 };

  void ShowInBetweenDayMessage(int day, Action callback, LevelType levelType);
  void ShowInBetweenMessage(const std::string& msg, bool isEventRelated, Action callback);
  bool InStateWriting() const;

  void ShowGoForwardImage(bool isLast);
  void HideGoForwardImage();

  void ShowTutorialGlava() { inTutorialGlavaState_ = true; }
  void HideTutorialGlava() { inTutorialGlavaState_ = false; }
  bool InTutorialGlavaState() const { return inTutorialGlavaState_; }
  void ShowTutorialMessage(TutorialMessageType type);
  void HideTutorialMessage(TutorialMessageType type);

  void ShowGameplayMessageWave(int waveIndex, float& duration);
  void ShowGameplayTimer(float& duration);

  void onCreate() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<UIMessageController>& type);
  void OnInputTypeChanged(InputType previous, InputType current);
  void showLetters(float count);
  const std::string& GetLatterSound();
  engine::Sequence showMessage(const std::string& text, float seconds);

  UIMessageControllerAccess* uiMessageControllerAccess_ = nullptr;
  PlayerSkinControllerInfo* playerSkinControllerInfo_ = nullptr;
  AudioController* audioController_ = nullptr;
  engine::Label* inBetweenMsgText_ = nullptr;
  float initialTextAlpha_ = 0.7f;
  float initialFontSize_ = 103;
  float targetFontSize_ = 144;
  engine::LocalText inBetweenDayString_, inBetweenChallangesString_, inBetweenArenasString_, inBetweenDailyString_,
      inBetweenWeeklyString_;
  std::vector<std::string> letterSounds_;
  std::string playIntermissionPlaylist_ = "[No Playlist]";
  std::string endLevelSound_, endLevelBossSound_;
  engine::Image* goForwardImage_ = nullptr;
  engine::Label* gameplayMessageText_ = nullptr;
  engine::LocalText gameplayWaveString_;
  std::map<TutorialMessageType, engine::LocalText> tutorialTexts_, tutorialTextsForMouse_;
  TutorialMessageType shownTutorialMessage_ = TutorialMessageType::None;

  bool inTutorialGlavaState_ = false;
  std::string latestPlayedSound_;
  engine::Sequence inBetweenMsgTween_;
  engine::Sequence goForwardSequence_;
};

void describe(engine::Enum<UIMessageController::TutorialMessageType>& names);

// The way to the level's messages.
class UIMessageControllerAccess : public engine::Asset {
 public:
  UIMessageController* Instance() const { return uiMessagesController_.get(); }
  void Initialize(UIMessageController* controller) { uiMessagesController_ = controller; }

 private:
  base::Ref<UIMessageController> uiMessagesController_;
};

}  // namespace KTV
