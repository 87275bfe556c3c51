/*
 * Turns the player's crossing of a line into one pending pass for a wave to use. Game
 * initialization arms the trigger and registers it, and each late frame in gameplay compares the
 * player's x with its own. Once passed, it leaves the shared list.
 */
#include "game/levels/WaveTrigger.h"

#include "engine/core/Type.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/levels/WaveTriggersInfo.h"
#include "game/player/PlayerStats.h"

namespace KTV {

static engine::Registered<WaveTrigger> registered;

void WaveTrigger::onEnable() {
  EventsController::OnGameInitialization.add(base::method<&WaveTrigger::OnGameInitialization>(this));
}

void WaveTrigger::onDisable() {
  EventsController::OnGameInitialization.remove(base::method<&WaveTrigger::OnGameInitialization>(this));
  // The list keeps bare pointers, so a disabled trigger must not stay in it.
  waveTriggersInfo_->DeregisterWaveTrigger(*this);
}

void WaveTrigger::OnGameInitialization() {
  ForceInit();
  // Passes left from an earlier play would otherwise start waves in this one.
  waveTriggersInfo_->SetPendingTriggersCount(0);
}

void WaveTrigger::ForceInit() {
  hasTriggered_ = false;
  waveTriggersInfo_->RegisterWaveTrigger(*this);
}

void WaveTrigger::onLateFrame() {
  if (hasTriggered_ || gameController_->GameState() != GameState::Gameplay) return;
  if (PlayerStats::Instance()->PlayerTransform()->worldPosition().x >= object().worldPosition().x) Trigger();
}

void WaveTrigger::Trigger() {
  if (hasTriggered_) return;
  hasTriggered_ = true;
  waveTriggersInfo_->DeregisterWaveTrigger(*this);
  waveTriggersInfo_->SetPendingTriggersCount(waveTriggersInfo_->PendingTriggersCount() + 1);
}

}  // namespace KTV
