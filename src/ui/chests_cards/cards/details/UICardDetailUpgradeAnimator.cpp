/*
 * Runs the show after an upgrade as a chain: the card bounces and shrinks back, the figures count
 * up, the particles fly to the experience bar, and after a short rest the buttons and the caller's
 * callback get their turn. A stored callback marks a run in progress, and Reset uses it to tell
 * whether there is anything to cut short. Two routine handles cover the waits before and after the
 * flight. A card and tile must be set through Initialize before the first run.
 */
#include "ui/chests_cards/cards/details/UICardDetailUpgradeAnimator.h"

#include <utility>

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "game/framework/AudioControllerBase.h"
#include "game/player/PlayerStats.h"
#include "ui/chests_cards/cards/CardDataTile.h"
#include "ui/chests_cards/cards/details/UICardDetailStatsPanel.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/UIGraphParticleMover.h"
#include "ui/home/UIPlayerStatusScreen.h"

namespace KTV {

constexpr float STATS_DELAY = 0.7f, XP_REST = 0.2f;

void describe(engine::Type<UICardDetailUpgradeAnimator>& type) {
  using T = UICardDetailUpgradeAnimator;
  type.field("xpParticleSystem", &T::xpParticleSystem_).required();
  type.field("xpDustParticleSystem", &T::xpDustParticleSystem_).required();
  type.field("xpParticleMover", &T::xpParticleMover_).fromChildren().required();
  type.field("upgradeButton", &T::upgradeButton_).required();
  type.field("closeButton", &T::closeButton_).required();
  type.field("cardUpgradePS", &T::cardUpgradePS_).required();
  type.field("xpGainSound", &T::xpGainSound_);
  type.field("upgradeCardParticleSound", &T::upgradeCardParticleSound_);
}
static engine::Registered<UICardDetailUpgradeAnimator> registered;

namespace {
void show(engine::ParticleSystem& particles) {
  particles.object().setActive(true);
  particles.play();
}
void hide(engine::ParticleSystem& particles) {
  particles.stop();
  particles.object().setActive(false);
}
}  // namespace

void UICardDetailUpgradeAnimator::OnScreenInitalize() {
  hide(*xpParticleSystem_);
  hide(*cardUpgradePS_);
}

// Keeps both pointers without owning them. The dust stays off until the flight begins.
void UICardDetailUpgradeAnimator::Initialize(kvlib::ICard& card, CardDataTile& cardDataTile) {
  card_ = &card;
  cardDataTile_ = &cardDataTile;
  show(*xpParticleSystem_);
  xpDustParticleSystem_->object().setActive(false);
}

void UICardDetailUpgradeAnimator::AnimateUpgrade(UICardDetailStatsPanel& statsPanel, Action completeCB) {
  // Comes first because it drops the stored callback and, by ending an old run, turns the upgrade
  // button on. The new callback and button state must be set after that.
  Reset(&statsPanel);
  completeCB_ = std::move(completeCB);
  upgradeButton_->setInteractable(card_->canUpgrade());
  UIPlayerStatusScreen& bar = *uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>();
  bar.UpdateGoldAmount(-1);
  bar.UpdateCrystalsAmount(-1);
  // The panel is kept as a pointer through the whole chain, so it must outlive the run.
  cardDataTile_->AnimateBounceBig(false, {}, [this, panel = &statsPanel] {
    cardDataTile_->ScaleDown([this, panel] {
      stop(afterCard_);
      afterCard_ = start(PlayAfterCardAnimations(panel, STATS_DELAY));
    });
  });
  show(*cardUpgradePS_);
  ac_->PlayUISound(upgradeCardParticleSound_);
  cardDataTile_->ResetUpgradeFillBar({}, [this] { cardDataTile_->Initialize(*card_, false, true); });
}

// The delay is used twice: at 0.7 the figures start after 0.7 seconds and the flight after 1.4.
engine::Routine UICardDetailUpgradeAnimator::PlayAfterCardAnimations(UICardDetailStatsPanel* statsPanel, float delay) {
  co_await engine::seconds(delay);
  statsPanel->Initalize(*card_, true);
  co_await engine::seconds(delay);
  FlyXp();
  afterCard_ = {};
}

void UICardDetailUpgradeAnimator::FlyXp() {
  const engine::Vec3 target = uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>()->GetXPBarPosition();
  ac_->PlayUISound(xpGainSound_);
  show(*xpParticleSystem_);
  show(*xpDustParticleSystem_);
  xpParticleMover_->StartMovingWithEndPos(
      target.xy(),
      [this] {
        stop(flightEnd_);
        flightEnd_ = start(RestartParticleSystem());
      },
      true, 1);
}

engine::Routine UICardDetailUpgradeAnimator::RestartParticleSystem() {
  co_await engine::seconds(XP_REST);
  EndParticleMovement();
}

void UICardDetailUpgradeAnimator::EndParticleMovement() {
  uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>()->AnimateXpFillAmount();
  if (UIGraphParticleMoverShowStopper* spin = xpParticleMover_->RotationStopper()) spin->SetSpinEnabled(false);
  // The dust is off while the particles jump back to their origin.
  xpDustParticleSystem_->object().setActive(false);
  xpParticleSystem_->object().setPosition({});
  xpDustParticleSystem_->object().setActive(true);
  if (!xpParticleSystem_->isPlaying()) xpParticleSystem_->play();
  xpDustParticleSystem_->play();
  // The handle is cleared before the callback runs, so a new flight started there is not the one
  // stopped below.
  const engine::RoutineHandle ended = std::exchange(flightEnd_, {});
  OnAnimationComplete();
  stop(ended);
}

void UICardDetailUpgradeAnimator::OnAnimationComplete() {
  upgradeButton_->setInteractable(true);
  closeButton_->setInteractable(true);
  // Emptied before the call, so a callback that starts another upgrade finds no run in progress.
  if (const Action complete = std::exchange(completeCB_, {})) complete();
}

void UICardDetailUpgradeAnimator::Reset(UICardDetailStatsPanel* statsPanel) {
  if (!completeCB_) return;
  // Cleared before EndParticleMovement(), which ends in OnAnimationComplete(): a run cut short
  // here does not call its callback.
  completeCB_ = {};
  uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>()->ReloadData();
  hide(*cardUpgradePS_);
  cardDataTile_->Reset();
  cardDataTile_->Initialize(*card_, false, false);
  stop(afterCard_);
  xpParticleMover_->CancelOnExit();
  EndParticleMovement();
  if (statsPanel) statsPanel->Initalize(*card_, PlayerStats::Instance() != nullptr);
}

void UICardDetailUpgradeAnimator::OnScreenExit() {
  xpParticleSystem_->object().setPosition({});
  xpParticleMover_->CancelOnExit();
  // Once the particles have arrived, the run is finished properly and its callback is called, so
  // Reset finds nothing left to do. Before that, Reset drops the callback.
  if (flightEnd_) EndParticleMovement();
  Reset(nullptr);
}

// The particles are hidden only now, so that they do not vanish while the screen is still closing.
void UICardDetailUpgradeAnimator::OnScreenExitAnimationComplete() {
  hide(*xpParticleSystem_);
  hide(*cardUpgradePS_);
}

}  // namespace KTV
