#pragma once

#include <vector>

#include "base/Event.h"
#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "game/framework/input/InputController.h"
#include "ui/framework/ScreenManagerQueue.h"
#include "ui/framework/ScreenRegistry.h"
#include "ui/framework/Types.h"

namespace KTV {

// Owns the screens of one canvas: which are open and in which order, which one is on top, which still leave. A screen
// never opens while a popup is on top or another one of this manager is on its way; such requests wait.
//
// A screen that doesn't animate has arrived or left before the call returns, and with it everything that its listeners
// and the waiting requests did.
class ScreenManagerBase : public engine::Component {
 public:
  using OnScreenEvent = base::Event<ScreenBase*>;
  // Of all managers.
  static inline OnScreenEvent OnOpenScreenAnimationStarted;
  static inline OnScreenEvent OnOpenScreenAnimationEnded;
  static inline OnScreenEvent OnCloseScreenAnimationStarted;
  static inline OnScreenEvent OnCloseScreenAnimationEnded;

  // The data is the screen's record from ScreenData.h, or {}.
  virtual void OpenScreen(ScreenBase* screen, std::any screenData, bool isAnimated);
  virtual void CloseScreen(ScreenBase* screen, bool isAnimated);  // wherever it stands
  // Closes one and opens the other as soon as it has left, before all that wait.
  virtual void ToggleScreen(ScreenBase* previousScreen, ScreenBase* newScreen, std::any screenData, bool isAnimated);
  // Forgets what waits and closes everything once nothing moves. Calls back when they begin to leave. While another
  // one of these is under way it does nothing and says false.
  virtual bool CloseAllScreensAndClearQueue(Action onComplete);

  bool IsScreenOpen(const ScreenBase* screen) const;
  bool IsScreenOnTop(const ScreenBase* screen) const;
  bool IsAnyScreenAnimating() const;
  ScreenBase* GetScreenOnTop() const;  // none when nothing is open
  int OpenScreensCount() const { return static_cast<int>(openScreens_.size()); }
  int EnqueuedScreensCount() const { return screensQueue_.Count(); }
  bool IsScreenEnqueued(const ScreenBase* screen) const { return screensQueue_.Holds(screen); }
  bool IsInitialized() const { return isInitialized_; }
  engine::Canvas* MainCanvas() const { return mainCanvas_; }
  ScreenRegistry& Screens() { return screens_; }

  // What keyboard and gamepad act on. Setting it selects at once if they are in use and the top screen takes input;
  // otherwise that screen remembers it.
  engine::Object* CurrentSelectedGameObject() const;
  void SetCurrentSelectedGameObject(engine::Object* object);

  // The screens' word to their manager.
  virtual void TriggerOnOpenScreenAnimationStarted(ScreenBase* screen);
  virtual void TriggerOnOpenScreenAnimationEnded(ScreenBase* screen);
  virtual void TriggerOnCloseScreenAnimationStarted(ScreenBase* screen);
  virtual void TriggerOnCloseScreenAnimationEnded(ScreenBase* screen);

  void onCreate() override;
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onDisable() override;

 protected:
  friend void describe(engine::Type<ScreenManagerBase>& type);
  virtual engine::Routine StartUp();  // across frames; ends with the default screen

 private:
  bool MustWait() const;  // whether nothing may open now
  bool TryOpenScreenFromQueue();
  void CloseAllScreensAndClearQueueInstant(const Action& onComplete);
  engine::Routine CloseAllScreensOnceStill(Action onComplete);
  void CheckForBackInput();
  void OnInputTypeChanged(InputType previous, InputType current);
  void OnSelectedObjectChanged(engine::Object* previous, engine::Object* current);

  bool survivesSceneLoads_ = true;
  ScreenBase* defaultScreen_ = nullptr;
  bool isDefaultScreenAnimated_ = true;
  UIInstanceBase* uiInstance_ = nullptr;
  engine::Canvas* mainCanvas_ = nullptr;

  ScreenRegistry screens_;
  std::vector<ScreenBase*> openScreens_;              // the last one is on top
  std::vector<ScreenBase*> animatingClosingScreens_;  // closed, but still on their way
  ScreenManagerQueue screensQueue_;
  bool isQueueHeld_ = false;  // while a screen is made to arrive because it closes
  bool isClosingAllScreens_ = false;
  bool isInitialized_ = false;
};

}  // namespace KTV
