#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"
#include "ui/store/UIProductParticleCountData.h"

namespace engine {
class Picture;
}

namespace KTV {

// An amount of gold, crystals or tokens as a picture with a number. It flies to the status bar piece by piece, and the
// counter there rises with it.
class UICurrencyFlight : public engine::Component {
 public:
  float GetAnimDuration(int count) const;  // from the first piece's start until the last one's arrival
  // `reward` is what the counter of the gold counts to; 0: the balance.
  void Animate(engine::Vec3 endPos, RewardType type, int count, Action cb, int reward);
  void CancelOnExit();  // what flies comes down and says nothing

  engine::CanvasGroup* CanvasGroup() const { return canvasGroup_; }

  void onCreate() override;

 protected:
  friend void describe(engine::Type<UICurrencyFlight>& type);
  void ShowAmount(engine::Picture* picture, const std::string& text);  // without a picture it keeps the one it has

  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Image* productImage_ = nullptr;
  engine::Label* rewardText_ = nullptr;  // may be none
  float spread_ = 150;                   // units of the canvas, to each side, in which the pieces start
  bool countsTokensToReward_ = false;

 private:
  void Launch(engine::Vec2 endPos, RewardType type, const std::shared_ptr<int>& left, const Action& cb);
  UIGraphParticleMover* Template(RewardType type) const;
  engine::Routine Count(RewardType type, float delay, float duration, int reward);

  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::Only<UIParticleGraphicMoveDesc> particleMoveData_;
  UIGraphParticleMover *goldParticleMover_ = nullptr, *crystalsParticleMover_ = nullptr;
  UIGraphParticleMover* tokensParticleMover_ = nullptr;  // may be none
  engine::UiRect* particlesContainer_ = nullptr;
  std::vector<engine::LifeRef<UIGraphParticleMover>> particleMovers_;  // in flight
  int flight_ = 0;
};
void describe(engine::Type<UICurrencyFlight>& type);

}  // namespace KTV
