#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

// A hero as the interface shows him.
class UIPlayerSkin : public engine::Component {
 public:
  static constexpr float ANGRY_ANIM_DELAY = 5;
  void Initalize(PlayerSkin* playerSkin) { playerSkin_ = playerSkin; }
  void OnScreenEnter(float duration) { (void)duration; }
  void OnScreenExit(float duration) { (void)duration; }
  void OnPlaySelectAnimation() {}

 private:
  friend void describe(engine::Type<UIPlayerSkin>& type);
  engine::Skeleton* skeletonGraphic_ = nullptr;
  std::string headIdleAnimation_, uiIdleAnimation_, uiSelectedAnimation_, uiAngryAnimation_;
  PlayerSkin* playerSkin_ = nullptr;
};

// A hero that stands in the scene behind the interface.
class PlayerSkinToUI : public engine::Component {
 public:
  static constexpr float ANGRY_ANIM_DELAY = 5;
  static engine::Only<PlayerSkinToUI> Instance() { return {}; }
  void Initalize(PlayerSkin* playerSkin) { playerSkin_ = playerSkin; }
  void OnScreenEnter() {}
  void OnScreenExit() {}
  void OnScreenExitAnimationCompleted();
  void OnPlaySelectAnimation() {}

  void onCreate() override;

 private:
  friend void describe(engine::Type<PlayerSkinToUI>& type);
  engine::Skeleton* skeletonAnimation_ = nullptr;
  std::string headIdleAnimation_, uiIdleAnimation_, uiSelectedAnimation_, uiAngryAnimation_;
  PlayerSkin* playerSkin_ = nullptr;
};

// Switches off what must not be seen in a film of the game.
class PromoVideoUISetter : public engine::Component {
 public:
  void onEnable() override;

 private:
  friend void describe(engine::Type<PromoVideoUISetter>& type);
  std::vector<engine::Object*> objects_;
};

}  // namespace KTV
