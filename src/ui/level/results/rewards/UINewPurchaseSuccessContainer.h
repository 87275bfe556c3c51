#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "ui/framework/Types.h"
#include "ui/store/UIProductParticleCountData.h"

namespace KTV {

class UIGraphParticleMover;
class UIParticleGraphicMoveDesc;

// An amount of gold, crystals or tokens. It flies to the status bar, whose counter rises with it.
class UINewPurchaseSuccessContainer : public engine::Component {
 public:
  static constexpr float SPREAD = 450;  // units of the canvas, in which each piece starts

  void InitalizeWithCrystals(int count, bool animated, Action completeCB) { Show(count, RewardType::REWARD_CRYSTALS, animated, std::move(completeCB)); }
  void InitalizeWithGold(int count, bool animated, Action completeCB) { Show(count, RewardType::REWARD_GOLD, animated, std::move(completeCB)); }
  void InitalizeWithTokens(int count, bool animated, Action completeCB) { Show(count, RewardType::REWARD_TOKENS, animated, std::move(completeCB)); }
  int GetParticleCount(int value, RewardType type) const { return particleCountData_->GetParticleCount(value, type); }
  float GetAnimDuration(int count) const;
  // `reward` is the gold that the counter counts to; 0: the balance.
  void Animate(engine::Vec3 endPos, RewardType type, int count, Action cb, int reward);
  void CancelOnExit();  // what flies comes down and says nothing

  void onCreate() override;

 private:
  friend void describe(engine::Type<UINewPurchaseSuccessContainer>& type);
  void Show(int count, RewardType type, bool animated, Action completeCB);
  void Launch(engine::Vec2 endPos, RewardType type, const std::shared_ptr<int>& left, const Action& cb);
  UIGraphParticleMover* Template(RewardType type) const;
  engine::Routine Count(RewardType type, float delay, float duration, int reward);

  UIInstanceMain* uiInstanceMain_ = nullptr;
  UIInstancePlayerStatus* uiInstancePlayerStatus_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  UIParticleGraphicMoveDesc* particleMoveData_ = nullptr;
  engine::Image* productImage_ = nullptr;
  engine::Label* rewardText_ = nullptr;
  UIGraphParticleMover *goldParticleMover_ = nullptr, *crystalsParticleMover_ = nullptr, *tokensParticleMover_ = nullptr;
  engine::UiRect* particlesContainer_ = nullptr;
  UIProductParticleCountData* particleCountData_ = nullptr;
  std::vector<engine::LifeRef<UIGraphParticleMover>> particleMovers_;  // in flight
  int flight_ = 0;
};

}  // namespace KTV
