#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace engine {
class CanvasGroup;
class Image;
class Label;
class UiRect;
}  // namespace engine

namespace KTV {

enum class InputType;
class UIAssetLoaderBase;
class UIBalloonMessage;
class UICrosshair;
class UITutorialErrorMessagePanel;

// One thing that the tutor says, and the balloon in which he says it.
struct TutorialMessageConfig {
  TutorialMessageType Type() const { return type; }
  const engine::LocalText& Message() const { return message; }
  UIBalloonMessage* Balloon() const { return balloon; }

  TutorialMessageType type{};
  engine::LocalText message;
  UIBalloonMessage* balloon = nullptr;
};
void describe(engine::Type<TutorialMessageConfig>& type);

// What a level says over its HUD: the title that types itself out before it, the arrow that shows the way on, the
// number of a wave and the countdown, the tutor with his balloons, and the crosshair that marks what he means.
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

  static constexpr float GLAVA_SCALE = 0.7f;  // of the tutor's head

  void ShowInBetweenDayMessage(int day, Action callback, LevelType levelType);
  void ShowInBetweenMessage(const std::string& msg, bool isEventRelated, Action callback);
  bool InStateWriting() const;

  void ShowGoForwardImage(bool isLast);
  void HideGoForwardImage();

  void ShowTutorialGlava();
  void HideTutorialGlava();
  bool InTutorialGlavaState() const { return inTutorialGlavaState_; }
  void CreateMessagePool(Action cb);
  void ShowTutorialMessage(TutorialMessageType type);
  void HideTutorialMessage(TutorialMessageType type);
  void ShowSingleTutorialMessage(TutorialMessageType type, float duration);  // real seconds; the tutor comes for it
  void HideSingleTutorialMessage();
  TutorialMessageType SingleTutorialMessage() const;  // the one that shows now, or none
  bool IsTalking() const;                             // there is something to read, or was just now
  void ShowCrosshair(engine::Object& followTransform, engine::Vec3 followOffset);
  void HideCrosshair();
  UICrosshair* Crosshair() const;  // none unless it shows
  void ShowTutorialGearMistake();
  void ShowDeviceOrientation();
  void HideDeviceOrientation(Action completeCB);
  void HideTutorial();  // all of the above

  void ShowGameplayMessageWave(int waveIndex, float& duration);
  void ShowGameplayTimer(float& duration);
  engine::UiRect* GameplayMessageRT() const;
  engine::CanvasGroup* BallonsCanvasGroup() const { return ballonsCanvasGroup_; }  // of all that the tutor says

  void onCreate() override;
  void onStart() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<UIMessageController>& type);
  void OnGameOver(bool isTutorial);
  void OnGameOverLost(bool isTutorial);
  void showLetters(float count);
  const std::string& GetLatterSound();
  engine::Sequence showMessage(const std::string& text, float seconds);
  const TutorialMessageConfig& configOf(TutorialMessageType type) const;

  engine::Only<UIMessageControllerAccess> uiMessageControllerAccess_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Only<AudioController> audioController_;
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
  engine::Image* spawnGlava_ = nullptr;
  engine::UiRect *tutorialGlavaPlaceholder_ = nullptr, *balloonMessagesPanel_ = nullptr;
  engine::CanvasGroup* ballonsCanvasGroup_ = nullptr;
  std::vector<TutorialMessageConfig> messageConfigs_;
  UITutorialErrorMessagePanel* tutorialErrorMessagePanel_ = nullptr;
  UIAssetLoaderBase* assetLoaderBase_ = nullptr;
  UICrosshair* crosshairPrefab_ = nullptr;
  engine::UiRect* crosshairPanel_ = nullptr;

  engine::Image* tutorialGlava_ = nullptr;  // the one on the screen
  std::map<TutorialMessageType, engine::LifeRef<UIBalloonMessage>> tutorialMessages_;
  engine::LifeRef<UICrosshair> crosshair_;
  engine::Tween glavaFade_, singleMessage_, pause_, gameplayMessage_;
  TutorialMessageType singleMessageType_{};
  bool inTutorialGlavaState_ = false;
  bool isGlavaAway_ = false;  // while the screen is dark
  std::string latestPlayedSound_;
  engine::Sequence inBetweenMsgTween_;
  engine::Sequence goForwardSequence_;
};

// The way to the level's messages.
class UIMessageControllerAccess : public engine::Asset {
 public:
  UIMessageController* Instance() const { return uiMessagesController_.get(); }
  void Initialize(UIMessageController* controller) { uiMessagesController_ = controller; }

 private:
  base::Ref<UIMessageController> uiMessagesController_;
};

}  // namespace KTV
