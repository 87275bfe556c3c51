/*
 * Gives typed access to the few screens that lie over the whole game; the getters return null
 * until Find has run, and the screens are not owned here.
 */
#pragma once

#include "ui/framework/ScreenRegistry.h"

namespace KTV {

class UIPauseScreen;

// The screens over all of the game.
class UIScreensMainPermanent : public ScreenRegistry {
 public:
  UIGameplayScreen* GameplayScreen() const { return gameplayScreen_; }
  UIPauseScreen* PauseScreen() const { return pauseScreen_; }
  UIPreregMessageScreen* PreregMessageScreen() const { return preregMessageScreen_; }

  void Find(engine::Object& manager) override;

 private:
  UIGameplayScreen* gameplayScreen_ = nullptr;
  UIPauseScreen* pauseScreen_ = nullptr;
  UIPreregMessageScreen* preregMessageScreen_ = nullptr;
};

}  // namespace KTV
