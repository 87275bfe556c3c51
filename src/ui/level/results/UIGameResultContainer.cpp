/*
 * Leads the rewards of a result through their stages: each is shown in its panel, then flies to
 * the status bar, and a chest comes last. animStage_ says how far this has got and
 * animationRunning_ blocks further steps while something moves. Prepare must come first, since it
 * resets both and fills the panels. Screens call AnimateNextStage repeatedly, and the callback
 * given there fires once the last stage is reached. A shorter path handles results that have just
 * xp.
 */
#include "ui/level/results/UIGameResultContainer.h"

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/LevelBinderInterface.h"
#include "engine/core/Format.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "game/framework/AudioController.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/UIGraphParticleMover.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/level/results/UIGameOverWonResultPanel.h"
#include "ui/level/results/UIGameOverWonScreen.h"

namespace KTV {

// How long the chest's figure stays invisible after the chest is switched on.
constexpr float FIGURE_DELAY = 0.1f;

void describe(engine::Type<ResultReward>& type) {
  type.field("glow", &ResultReward::glow).required();
  type.field("mover", &ResultReward::mover).required();
  type.field("panel", &ResultReward::panel).required();
}

void describe(engine::Type<UIGameResultContainer>& type) {
  using T = UIGameResultContainer;
  type.field("xp", &T::xp_);
  type.field("gold", &T::gold_);
  type.field("crystals", &T::crystals_);
  type.field("medals", &T::medals_);
  // Optional: SetupXp and SetUpXpAnimationComplate check it for null.
  type.field("xpChildParticleSystem", &T::xpChildParticleSystem_);
  type.field("chestPanel", &T::chestPanel_).required();
  type.field("receiveXpSound", &T::receiveXpSound_);
  type.field("receiveGoldSound", &T::receiveGoldSound_);
  type.field("receiveCrystalsSound", &T::receiveCrystalsSound_);
  type.field("rewardSound", &T::rewardSound_);
  type.field("rewardChestSound", &T::rewardChestSound_);
}
static engine::Registered<UIGameResultContainer> registered;

void UIGameResultContainer::Prepare(int gold, int crystals, int xp, int medals, const char* format) {
  // Back to the start: without this a second result would begin at the stage where the last one
  // ended.
  SetAnimStage(Stage::STAGE_NONE);
  gold_.panel->PopulateWithData(engine::format(format, gold));
  crystals_.panel->PopulateWithData(engine::format(format, crystals));
  xp_.panel->PopulateWithData(engine::format(format, xp));
  medals_.panel->PopulateWithData(engine::format(format, medals));
  chestPanel_->PopulateWithData("");
}

// Switches the objects that carry the glows, not their playback; Show activates one again before
// playing it.
void UIGameResultContainer::SetParticleSystemsActive(bool active) {
  for (ResultReward* reward : {&xp_, &gold_, &crystals_, &medals_}) reward->glow->object().setActive(active);
}

void UIGameResultContainer::ResetParticleSystemsPosition() {
  for (ResultReward* reward : {&xp_, &gold_, &crystals_, &medals_}) {
    // The mover is cancelled before the glow is put back, so it cannot carry the glow away from
    // the origin again.
    reward->mover->CancelOnExit();
    reward->glow->object().setPosition({});
  }
}

void UIGameResultContainer::SetAnimStage(Stage stage) {
  animStage_ = stage;
  // A new stage set this way also lifts the lock, so the next call is accepted at once.
  animationRunning_ = false;
}

void UIGameResultContainer::DispolseActivePanels() {
  // Hides the reward panels without animation; the chest panel is not among them.
  for (ResultReward* reward : {&gold_, &xp_, &crystals_, &medals_}) reward->panel->ResetSingleRewardItem(false);
}

ResultReward& UIGameResultContainer::RewardOf(Stage shown) {
  switch (shown) {
    case Stage::STAGE_XP:
      return xp_;
    case Stage::STAGE_GOLD:
      return gold_;
    case Stage::STAGE_CRYSTALS:
      return crystals_;
    // Anything but xp, gold and crystals ends up here, so callers should pass one of the four
    // shown stages.
    default:
      return medals_;
  }
}

// --- one by one ---

void UIGameResultContainer::Show(Stage stage, Action onShown) {
  // The stage is set before the animation ends; the lock, lifted when the panel has arrived, holds
  // back the next step until then.
  animStage_ = stage;
  ResultReward& reward = RewardOf(stage);
  reward.glow->object().setActive(true);
  reward.glow->play();
  audioController_->PlayUISound(rewardSound_);
  reward.panel->AnimateSingleRewardItem(true, [this, onShown = std::move(onShown)] {
    animationRunning_ = false;
    if (onShown) onShown();
  });
}

// Does one step per call. With 50 xp, no gold and 3 crystals, the first call shows the xp. The
// second sends it off, and its arrival calls this again, which skips the gold and shows the
// crystals. The third sends those off, and their arrival leads on to the chest or the end.
void UIGameResultContainer::AnimateNextStage(const Result& result, UIChestObject* spawnedChest,
                                             Shown onRewardShownComplete) {
  const bool isFlying = animStage_ == Stage::STAGE_XP_MOVE || animStage_ == Stage::STAGE_GOLD_MOVE ||
                        animStage_ == Stage::STAGE_CRYSTALS_MOVE || animStage_ == Stage::STAGE_MEDALS_MOVE;
  if (animationRunning_) {
    // Who is in a hurry may go on while it still flies.
    const bool isWon = uIInstanceMain_->Manager()->IsScreenOpen(uIInstanceMain_->Screens().Get<UIGameOverWonScreen>());
    // On the won screen a tap during a flight just lifts the lock. A second tap then moves on;
    // without one, the arrival continues as usual.
    if (isWon && isFlying) animationRunning_ = false;
    return;
  }
  animationRunning_ = true;

  // A result without a level is treated as a normal one, so its gold is shown.
  const kvlib::LevelType type = result->level ? result->level->getLevelType() : kvlib::LevelType::Normal;
  // For arena and challenge levels the gold amount counts as 0, so that stage is skipped even if
  // the result has gold.
  const bool hasGold = type != kvlib::LevelType::Arena && type != kvlib::LevelType::Challenge;
  const struct {
    Stage shown, flying;
    int amount;
  } rewards[] = {{Stage::STAGE_XP, Stage::STAGE_XP_MOVE, result->xp},
                 {Stage::STAGE_GOLD, Stage::STAGE_GOLD_MOVE, hasGold ? result->gold : 0},
                 {Stage::STAGE_CRYSTALS, Stage::STAGE_CRYSTALS_MOVE, result->crystals},
                 {Stage::STAGE_MEDALS, Stage::STAGE_MEDALS_MOVE, result->medals}};
  // The comparisons rely on the order of Stage: each shown stage must come before its flying one,
  // and that before the next reward's shown stage. A reward whose flight has begun is thereby
  // passed over.
  for (const auto& [shown, flying, amount] : rewards) {
    if (amount <= 0 || animStage_ > shown) continue;
    if (animStage_ < shown) return Show(shown);
    animStage_ = flying;
    return MoveParticleWithStage(shown, [this, flying, result, spawnedChest, onRewardShownComplete] {
      // If a tap has already moved the stage on, this late arrival must not advance it a second
      // time.
      if (animStage_ != flying) return;  // the player was faster
      animationRunning_ = false;
      AnimateNextStage(result, spawnedChest, onRewardShownComplete);
    });
  }
  if (result->hasNewChest && spawnedChest) {
    // The chest takes two steps: one call drops it in, and a further one completes with true.
    if (animStage_ < Stage::STAGE_CHEST) return ShowChest(*spawnedChest);
    if (animStage_ == Stage::STAGE_CHEST) Complete(onRewardShownComplete, true);
  } else if (animStage_ <= Stage::STAGE_CHEST) {
    Complete(onRewardShownComplete, false);
  }
}

void UIGameResultContainer::Complete(const Shown& callback, bool hasChest) {
  animationRunning_ = false;
  // The stage is left as it was, so the next call that brings a callback arrives here again and
  // can finish.
  if (!callback) return;  // nothing was earned, and nobody has tapped yet
  // Set before the callback, so a call made from inside it cannot complete a second time.
  animStage_ = Stage::STAGE_COMPLETE;
  callback(hasChest);
}

void UIGameResultContainer::ShowChest(UIChestObject& chest) {
  animStage_ = Stage::STAGE_CHEST;
  chest.object().setActive(true);
  // Shown without sliding because the chest, spawned in this panel's rect, has a drop animation of
  // its own.
  chestPanel_->AnimateSingleRewardItem(false);
  audioController_->PlayUISound(rewardChestSound_);
  // Taps are refused until the chest has landed.
  chest.PlayDropDownAnimation([this] { animationRunning_ = false; });
  // Its figure needs a moment to leave the pose that it had before.
  engine::Skeleton& figure = chest.SkeletonGraphic();
  figure.setColor(figure.color().withAlpha(0));
  // Makes the figure visible again after 0.1 s. The call captures a reference into the chest,
  // which is why the chest is its owner.
  engine::callAfter(FIGURE_DELAY, [&figure] { figure.setColor(figure.color().withAlpha(1)); }).owner(chest).unscaled();
}

// The variant for xp alone: one call shows the panel, the next sends the xp to the bar. The
// callback given to each runs when that step has ended.
void UIGameResultContainer::AnimateNextStage(int xp, Action onRewardShownComplete) {
  if (animationRunning_) return;
  animationRunning_ = true;
  if (xp <= 0) return;
  if (animStage_ < Stage::STAGE_XP) return Show(Stage::STAGE_XP, std::move(onRewardShownComplete));
  if (animStage_ == Stage::STAGE_XP) AnimateXP(std::move(onRewardShownComplete));
}

// Goes straight to the shown xp stage, so a following AnimateNextStage with xp starts the flight.
// The extra particles stay off until SetUpXpAnimationComplate plays them.
void UIGameResultContainer::SetupXp(bool animated) {
  animStage_ = Stage::STAGE_XP;
  if (xpChildParticleSystem_) xpChildParticleSystem_->object().setActive(false);
  xp_.glow->object().setActive(true);
  xp_.glow->play();
  audioController_->PlayUISound(rewardSound_);
  xp_.panel->AnimateSingleRewardItem(animated, [this] { animationRunning_ = false; });
}

void UIGameResultContainer::SetUpXpAnimationComplate() {
  if (!xpChildParticleSystem_) return;
  xpChildParticleSystem_->object().setActive(true);
  xpChildParticleSystem_->play();
}

void UIGameResultContainer::AnimateXP(Action completeCB) {
  animStage_ = Stage::STAGE_XP_MOVE;
  MoveParticleWithStage(Stage::STAGE_XP, [this, completeCB = std::move(completeCB)] {
    // As with the full sequence, an arrival counts just while its own flight is still the current
    // stage.
    if (animStage_ != Stage::STAGE_XP_MOVE) return;
    animationRunning_ = false;
    if (completeCB) completeCB();
  });
}

// --- to the status bar ---

void UIGameResultContainer::MoveParticleWithStage(Stage stage, Action cb) {
  UIPlayerStatusScreen& bar = *uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>();
  engine::Vec3 target;
  switch (stage) {
    case Stage::STAGE_XP:
      audioController_->PlayUISound(receiveXpSound_);
      target = bar.GetXPBarPosition();
      break;
    case Stage::STAGE_GOLD:
      audioController_->PlayLoopingUISoundOnce(receiveGoldSound_);
      target = bar.GetGoldTextPosition();
      break;
    case Stage::STAGE_CRYSTALS:
      audioController_->PlayLoopingUISoundOnce(receiveCrystalsSound_);
      target = bar.GetCrystalsTextPosition();
      break;
    // Medals have no receive sound here.
    case Stage::STAGE_MEDALS:
      target = bar.GetMedalsBarPosition();
      break;
    default:
      // Other stages have nothing to move; the callback still runs, so the caller is not left
      // waiting.
      if (cb) cb();
      return;
  }
  ResultReward& reward = RewardOf(stage);
  // The number fades as the glow sets off, while the panel around it stays until the arrival.
  reward.panel->ResetTextRewardItemAlpha(true);
  const auto arrive = [stage, &bar, &reward, cb = std::move(cb)] {
    reward.glow->stop();
    if (stage == Stage::STAGE_XP) bar.AnimateXpFillAmount();
    if (stage == Stage::STAGE_GOLD) bar.UpdateGoldAmountAnimated(0, 0, {});
    if (stage == Stage::STAGE_CRYSTALS) bar.UpdateCrystalsAmountAnimated(0, 0, {});
    if (stage == Stage::STAGE_MEDALS) bar.AnimateMedalsFillAmount();
    // The callback waits for the panel's fade-out of 0.3 s, so the next reward does not appear
    // before this one is gone.
    reward.panel->ResetSingleRewardItem(true, cb);
  };
  reward.mover->StartMovingWithEndPos({target.x, target.y}, arrive, stage != Stage::STAGE_XP, 1);
}

}  // namespace KTV
