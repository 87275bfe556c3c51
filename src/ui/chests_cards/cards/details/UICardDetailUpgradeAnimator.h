#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;

class UICardDetailStatsPanel;

// Celebrates an upgrade: the card leaps, its bar empties, the figures count up, and stars fly to the player's rank.
// A second upgrade or leaving the screen takes it to its end at once.
class UICardDetailUpgradeAnimator : public engine::Component {
 public:
  void OnScreenInitalize();
  void Initialize(kvlib::ICard& card, CardDataTile& cardDataTile);
  void AnimateUpgrade(UICardDetailStatsPanel& statsPanel, Action completeCB);
  void Reset(UICardDetailStatsPanel* statsPanel);
  void OnScreenExit();
  void OnScreenExitAnimationComplete();
  engine::ParticleSystem* CardUpgradePS() const { return cardUpgradePS_; }

 private:
  friend void describe(engine::Type<UICardDetailUpgradeAnimator>& type);
  engine::Routine PlayAfterCardAnimations(UICardDetailStatsPanel* statsPanel, float delay);
  void FlyXp();
  engine::Routine RestartParticleSystem();
  void EndParticleMovement();
  void OnAnimationComplete();

  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::Only<AudioControllerBase> ac_;
  engine::ParticleSystem *xpParticleSystem_ = nullptr, *xpDustParticleSystem_ = nullptr;
  UIGraphParticleMover* xpParticleMover_ = nullptr;
  TweenButton *upgradeButton_ = nullptr, *closeButton_ = nullptr;
  engine::ParticleSystem* cardUpgradePS_ = nullptr;
  std::string xpGainSound_, upgradeCardParticleSound_;

  kvlib::ICard* card_ = nullptr;
  CardDataTile* cardDataTile_ = nullptr;
  Action completeCB_;  // there is one as long as it runs
  engine::RoutineHandle afterCard_, flightEnd_;
};

}  // namespace KTV
