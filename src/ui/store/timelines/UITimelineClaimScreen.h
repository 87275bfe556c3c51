/*
 * Declares the claim screen, which keeps its RewardData from entry to exit because the tap, the
 * answer and the closing step each read it again. The texts for the kinds of reward are fields
 * filled from outside, and the layout methods choose among them.
 */
#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"
#include "ui/level/RewardData.h"

namespace KTV {

class BoosterDataTile;
class UICardSpawner;

// A card or hero from a timeline, who can go along at once. Opened with a RewardData.
class UITimelineClaimScreen : public UIBaseMainScreen {
 public:
  void OnScreenTap();
  void OnEquipConfirmedClick(bool confirmed);

  void OnEnter(const std::any& data) override;
  // Empty on purpose: the back action does nothing, so the reward is left by a tap, which may
  // first ask about equipping.
  void PerformBack() override {}

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UITimelineClaimScreen>& type);
  void InitBoosterLayout(kvlib::ICard& card);
  void InitCardLayout(kvlib::ICard& card);
  void InitTooperLayout();
  const KTV::PlayerSkin& NextTrooper() const;
  void AskToEquip(std::string name);

  engine::Only<UICardSpawner> cardSpawner_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Label *titleText_ = nullptr, *nameText_ = nullptr, *descText_ = nullptr;
  engine::LocalText boosterTitleStr_, trooperTitleStr_, cardTitleStr_, boosterLevelStr_, trooperDescStr_;
  engine::UiRect *boosterUiRect_ = nullptr, *cardUiRect_ = nullptr;
  engine::Image* trooperImage_ = nullptr;

  RewardData rewardData_;
  // Both tiles are null except between the layout that spawns one and the end of the exit
  // animation.
  BoosterDataTile* boosterTile_ = nullptr;
  CardAccessTile* cardTile_ = nullptr;
};

}  // namespace KTV
