/*
 * Shows what a lost level still gave and lets the player tap through it. OnEnter picks the texts
 * and fills the reward container; the end of the enter animation runs the first stage and each
 * accepted tap the next, both through Advance. The container keeps track of the stage, and its
 * final callback closes the screen.
 */
#include "ui/level/results/dormant/UIArcadeGameOverLostScreen.h"

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/LevelBinderInterface.h"
#include "engine/ui/Label.h"
#include "ui/framework/ScreenData.h"
#include "ui/level/results/UIGameResultContainer.h"

namespace KTV {

using kvlib::LevelType;

void describe(engine::Type<UIArcadeGameOverLostScreen>& type) {
  using T = UIArcadeGameOverLostScreen;
  type.base<UIBaseMainScreen>();
  type.field("gameResultContainer", &T::gameResultContainer_).fromChildren().required();
  type.field("titleText", &T::titleText_).required();
  type.field("descText", &T::descText_).required();
  type.field("arenaMessage", &T::arenaMessage_);
  type.field("arenaDesc", &T::arenaDesc_);
  type.field("challengeMessage", &T::challengeMessage_);
  type.field("challengeDesc", &T::challengeDesc_);
  type.field("missionMessage", &T::missionMessage_);
  type.field("missionDesc", &T::missionDesc_);
  type.method("OnTap", &T::OnTap);
}
static engine::Registered<UIArcadeGameOverLostScreen> registered;

void UIArcadeGameOverLostScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  gameResultContainer_->SetParticleSystemsActive(false);
}

void UIArcadeGameOverLostScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // Kept as a member because each later Advance passes it on again.
  result_ = NeededData<UIGameOverLostScreenData>(data).EndLevelResult;
  // A result without a level counts as Normal and so gets the mission texts, like any type but
  // Arena and Challenge.
  const LevelType type = result_->level ? result_->level->getLevelType() : LevelType::Normal;
  const bool isArena = type == LevelType::Arena, isChallenge = type == LevelType::Challenge;
  titleText_->setText(isArena ? arenaMessage_ : isChallenge ? challengeMessage_ : missionMessage_);
  descText_->setText(isArena ? arenaDesc_ : isChallenge ? challengeDesc_ : missionDesc_);
  gameResultContainer_->object().setActive(true);
  gameResultContainer_->SetParticleSystemsActive(true);
  gameResultContainer_->Prepare(result_->gold, result_->crystals, result_->xp, result_->medals);
}

void UIArcadeGameOverLostScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  Advance();
}

void UIArcadeGameOverLostScreen::OnTap() {
  if (IsInteractable()) Advance();
}

void UIArcadeGameOverLostScreen::Advance() {
  // No chest is handed over, so the flag in the callback is ignored. The container refuses taps
  // while a reward moves, which is why no lock of its own is kept here.
  gameResultContainer_->AnimateNextStage(result_, nullptr, [this](bool) { CloseSelf(); });
}

void UIArcadeGameOverLostScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  // Undone only after the exit animation, so the rewards stay in place while the screen is still
  // visible.
  gameResultContainer_->ResetParticleSystemsPosition();
  gameResultContainer_->SetParticleSystemsActive(false);
  gameResultContainer_->object().setActive(false);
}

}  // namespace KTV
