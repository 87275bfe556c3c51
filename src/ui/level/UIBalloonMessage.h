#pragma once

#include "engine/core/Component.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "game/framework/pools/ISpawnable.h"

namespace engine {
class CanvasGroup;
class Label;
class UiRect;
}  // namespace engine

namespace KTV {

// A speech balloon of the tutor. Pooled: it goes back once it has faded.
class UIBalloonMessage : public engine::Component, public ISpawnable {
 public:
  using Action = std::function<void()>;
  static constexpr float FADE_TIME = 0.2f;

  void ShowAtPlace(engine::LocalText text);
  void Hide(Action action);
  void FadeBalloon(bool show, Action action);
  void ReleaseFadeTweener() { fadeTween_.kill(); }

  void OnSpawn() override {}
  void OnDespawn() override { ReleaseFadeTweener(); }

 private:
  friend void describe(engine::Type<UIBalloonMessage>& type);
  engine::UiRect* panelUiRect_ = nullptr;
  engine::CanvasGroup* panelCanvasGroup_ = nullptr;
  engine::Label* balloonText_ = nullptr;
  engine::Tween fadeTween_;
};

}  // namespace KTV
