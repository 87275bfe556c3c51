#pragma once

#include <memory>

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioController;
class UIGameOverWonResultPanel;
class UIGraphParticleMover;

// One kind of reward: its panel, and what flies from there to the status bar, with a glow around it.
struct ResultReward {
  engine::ParticleSystem* glow = nullptr;
  UIGraphParticleMover* mover = nullptr;
  UIGameOverWonResultPanel* panel = nullptr;
};

// Shows what a level gave, one thing after the other: each tap sends the one on show to the status bar, where its
// counter rises, and brings the next.
class UIGameResultContainer : public engine::Component {
 public:
  enum class RewardAnimationStage {
    STAGE_NONE = 1,
    STAGE_XP,
    STAGE_XP_MOVE,
    STAGE_GOLD,
    STAGE_GOLD_MOVE,
    STAGE_CRYSTALS,
    STAGE_CRYSTALS_MOVE,
    STAGE_MEDALS,
    STAGE_MEDALS_MOVE,
    STAGE_CHEST,
    STAGE_COMPLETE,
  };
  using Stage = RewardAnimationStage;
  using Result = std::shared_ptr<kvlib::EndLevelResult>;
  using Shown = std::function<void(bool hasChest)>;

  // Before a visit: fills the panels and begins anew.
  void Prepare(int gold, int crystals, int xp, int medals, const char* format = "+{0}");
  void SetParticleSystemsActive(bool active);
  void ResetParticleSystemsPosition();
  void SetAnimStage(Stage stage);
  void DispolseActivePanels();

  // One step: as the screen has come, and with each tap. `spawnedChest` may be none.
  void AnimateNextStage(const Result& result, UIChestObject* spawnedChest, Shown onRewardShownComplete);
  void AnimateNextStage(int xp, Action onRewardShownComplete);  // nothing but stars

  void SetupXp(bool animated);
  void SetUpXpAnimationComplate();
  void AnimateXP(Action completeCB);
  void MoveParticleWithStage(Stage stage, Action cb);

  UIGameOverWonResultPanel* GoldPanel() const { return gold_.panel; }
  UIGameOverWonResultPanel* CrystalsPanel() const { return crystals_.panel; }
  UIGameOverWonResultPanel* XPPanel() const { return xp_.panel; }
  UIGameOverWonResultPanel* MedalsPanel() const { return medals_.panel; }
  UIGameOverWonResultPanel* ChestPanel() const { return chestPanel_; }

 private:
  friend void describe(engine::Type<UIGameResultContainer>& type);
  ResultReward& RewardOf(Stage shown);
  void Show(Stage stage, Action onShown = {});
  void ShowChest(UIChestObject& chest);
  void Complete(const Shown& callback, bool hasChest);

  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::Only<UIInstanceMain> uIInstanceMain_;
  engine::Only<AudioController> audioController_;
  ResultReward xp_, gold_, crystals_, medals_;
  engine::ParticleSystem* xpChildParticleSystem_ = nullptr;  // may be none
  UIGameOverWonResultPanel* chestPanel_ = nullptr;
  std::string receiveXpSound_, receiveGoldSound_, receiveCrystalsSound_, rewardSound_, rewardChestSound_;

  Stage animStage_ = Stage::STAGE_NONE;
  bool animationRunning_ = false;  // taps are refused meanwhile
};

}  // namespace KTV
