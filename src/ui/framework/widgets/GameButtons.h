#pragma once

#include "ui/framework/TweenButton.h"

namespace engine {
class Sprite;
}

namespace KTV {

// A card that can be pressed.
class UICardTweenButton : public TweenButton {};
void describe(engine::Type<UICardTweenButton>& type);

// A button of the world map, with a sprite behind it.
class UIMapTweenButton : public TweenButton {
 public:
  void doStateTransition(State state, bool instant) override;

 private:
  friend void describe(engine::Type<UIMapTweenButton>& type);
  engine::Sprite* background_ = nullptr;
};

// Leads back or to another tab, and sounds like it.
class UIBackTweenButton : public TweenButton {
 protected:
  void PlayClickSound() override;

 private:
  friend void describe(engine::Type<UIBackTweenButton>& type);
  std::string backButtonSound_, tabButtonSound_;
  bool isBackButton_ = false, isTabClick_ = false;
};

}  // namespace KTV
