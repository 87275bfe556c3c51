/*
 * Declares a screen for a single map reward, which may be gold, crystals, a chest or a booster.
 * Texts, pictures and sounds for each kind are held side by side, and the reward type in data_
 * selects among them. The enter and exit hooks bound the life of that data, and OnTapEvent moves
 * the reward on.
 */
#pragma once

#include <optional>

#include "GCore/core/LevelCompletedMapReward.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace engine {
class Picture;
}

namespace KTV {

class UIPurchaseSuccessContainer;

// A reward of the world map up close. Opened with a UIMapRewardScreenData; the map shows its rewards itself today.
class UIMapRewardScreen : public UIBaseMainScreen {
 public:
  void OnTapEvent();

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  // Does nothing, so the back request cannot skip the tap that takes the reward.
  void PerformBack() override {}

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIMapRewardScreen>& type);
  bool Is(kvlib::LevelCompletedMapReward::RewardType type) const;
  void ShowCurrency(const std::string& sound, engine::Picture* picture, const engine::LocalText& name);
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  UIPurchaseSuccessContainer* productDetailsContainer_ = nullptr;
  engine::ParticleSystem* wowParticles_ = nullptr;
  engine::Label *titleLabel_ = nullptr, *rewardLabel_ = nullptr;
  engine::LocalText boosterTitleText_, genericTitleText_, commonChestText_, rareChestText_, epicChestText_,
      legendaryChestText_, goldStr_, crystalsStr_, droneDescText_, speedDescText_, vestDescText_, turretDescText_;
  engine::Picture *rewardGoldSprite_ = nullptr, *rewardCrystalsSprite_ = nullptr;
  std::string getGoldSound_, getCrystalsSound_, getChestSound_, getBoosterSound_;

  // Set in OnEnter and reset after the exit animation. It is empty between showings.
  std::optional<UIMapRewardScreenData> data_;
  // A gate of this screen's own, checked in addition to IsInteractable().
  bool isInputEnabled_ = false;
};

}  // namespace KTV
