/*
 * Declares the component for a weapon upgrade, used in the order Initialize, ShowResultAnimation,
 * OnScreenExit.
 */
#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;
class UICardSpawner;

// A weapon's card with its new level.
class UIUpgradeWeaponSuccessContainer : public engine::Component {
 public:
  // Added to the resting y, so a negative value starts the rise below it.
  static constexpr float OFFSET_Y = -85;  // from where it rises

  void Initialize(kvlib::ICard& card);
  void ShowResultAnimation(Action completeCB);
  void OnScreenExit();
  void onCreate() override;

 private:
  friend void describe(engine::Type<UIUpgradeWeaponSuccessContainer>& type);
  // Adds one rect's rise and fade to the sequence at `at` seconds; it moves and hides the rect at
  // once, before the sequence plays.
  static void Rise(const engine::Sequence& sequence, float at, engine::UiRect& rect, engine::CanvasGroup& group);
  engine::Only<AudioControllerBase> audioController_;
  engine::Only<UICardSpawner> uICardSpawner_;
  engine::UiRect *cardContainer_ = nullptr, *textContainer_ = nullptr;
  engine::Label* levelTextContainer_ = nullptr;
  engine::CanvasGroup *cardCanvasGroup_ = nullptr, *textCanvasGroup_ = nullptr;
  engine::ParticleSystem* upgradeParticleSystem_ = nullptr;
  std::string happySound_;
  // Held from Initialize until OnScreenExit or the next Initialize, otherwise null.
  CardAccessTile* cardAccessTile_ = nullptr;
};

}  // namespace KTV
