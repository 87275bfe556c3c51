#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Type.h"
#include "engine/ui/PointerEvent.h"
#include "game/framework/input/InputController.h"
#include "ui/framework/OrientationPair.h"
#include "ui/framework/ScreenUtils.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;

// A screen: stands on an object with a canvas and a group of its own. Its manager leads it through these steps; who
// overrides one calls the base's first.
//
//   open:    OnEnter(data), OnFocusGained, PlayEnterAnimation ... OnEnterAnimationCompleted
//   close:   OnFocusLost, OnExit, PlayExitAnimation ... OnExitAnimationCompleted
//   covered: UpdateInteractableState(false), OnFocusLost       uncovered: UpdateInteractableState(true), OnFocusGained
//
// A closed screen is only unseen and untouchable: its object stays active, so frame hooks and listeners go on.
class ScreenBase : public engine::Component, public engine::IKeysPlace {
 public:
  virtual void Initialize(UIInstanceBase* uiInstance);  // once, at the start
  virtual void OnEnter(const std::any& data);
  virtual void OnExit();
  virtual void OnFocusGained() {}
  virtual void OnFocusLost() {}
  virtual void PlayEnterAnimation();
  virtual void PlayExitAnimation();
  virtual void CompleteAnimation() {}  // the one under way, if any, jumps to its end
  virtual void PerformBack() = 0;      // the back key, and the status bar's back button
  virtual void UpdateInteractableState(bool isInteractable, bool updateSelection);
  virtual void UpdatePreviousSelectable(engine::Object* selectable);
  virtual void UpdateSelection(bool selectPreviousSelectable, bool forcePreviousSelectable);

  bool takesKeys() const override { return IsOpen() && IsInteractable(); }
  engine::Object* beginningForKeys() const override;

  engine::Canvas* ScreenCanvas() const { return screenCanvas_; }
  bool IsPopup() const { return isPopup_; }
  bool IsOpen() const;          // among the open screens of its manager
  bool IsInteractable() const;  // clicks that come while it is false are to be ignored
  bool IsAnimating = false;     // set by the manager, cleared when it has arrived or left
  bool IsAnimated = true;       // whether this time it moves at all

  // The canvas is seen and touched or neither.
  void SetCanvasActive(bool active);

 protected:
  friend void describe(engine::Type<ScreenBase>& type);
  virtual void OnEnterAnimationCompleted();
  virtual void OnExitAnimationCompleted();
  virtual void OnEnterAddListeners();
  virtual void OnExitRemoveListeners();
  virtual void UpdateOrientation(ScreenOrientation orientation);
  virtual void OnInputTypeChanged(InputType previous, InputType current);

  ScreenManagerBase* Manager() const;  // of the instance that it was initialised with
  void CloseSelf();                    // animated
  // The record that the screen was opened with, or none when it came without.
  template <class T>
  const T* DataAs(const std::any& data) const {
    return data.has_value() ? &NeededData<T>(data) : nullptr;
  }
  // The same for a screen that is nothing without. None or another kind is the opener's mistake.
  template <class T>
  const T& NeededData(const std::any& data) const {
    const T* record = std::any_cast<T>(&data);
    if (!record) failData(data.type());
    return *record;
  }

  engine::Only<AudioControllerBase> audioController_;
  bool isPopup_ = false;

 private:
  [[noreturn]] void failData(const std::type_info& type) const;

  bool alwaysFocusDefaultSelectable_ = false;
  OrientationPair defaultSelectablePair_;
  std::vector<OrientationPair> toggledByOrientationPairs_;
  std::vector<OrientationPair> selectablePairs_;
  UIInstanceBase* uiInstance_ = nullptr;
  base::Ref<engine::Object> previousSelectable_;
  engine::Canvas* screenCanvas_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
};
void describe(engine::Type<ScreenBase>& type);

}  // namespace KTV
