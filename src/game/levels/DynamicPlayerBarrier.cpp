#include "game/levels/DynamicPlayerBarrier.h"

#include "engine/core/Type.h"
#include "game/enemies/weapons/Spike01Controller.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/levels/DynamicPlayerBarriersInfo.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<DynamicPlayerBarrier>& type) {
  using T = DynamicPlayerBarrier;
  type.field("overrideSpikeHeight", &T::overrideSpikeHeight_);
  type.field("spikeHeightOverride", &T::spikeHeightOverride_);
  type.field("blockBehindPlayer", &T::blockBehindPlayer_);
}
static engine::Registered<DynamicPlayerBarrier> registered;

namespace {

float playerX() { return PlayerStats::Instance()->PlayerTransform()->worldPosition().x; }

}  // namespace

void DynamicPlayerBarrier::onEnable() {
  EventsController::OnGameInitialization.add(base::method<&DynamicPlayerBarrier::ForceInit>(this));
  dynamicPlayerBarriersInfo_->RegisterDynamicPlayerBarrier(*this);
}

void DynamicPlayerBarrier::onDisable() {
  EventsController::OnGameInitialization.remove(base::method<&DynamicPlayerBarrier::ForceInit>(this));
  dynamicPlayerBarriersInfo_->DeregisterDynamicPlayerBarrier(*this);
  if (Spike01Controller* spike = std::exchange(spike_, {}).get()) spike->Discard();
  isBlockingPlayer_ = false;
}

const PlayerSkin& DynamicPlayerBarrier::skin() const {
  return *playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin();
}

SpikeHeight DynamicPlayerBarrier::GetSpikeHeight() const {
  return overrideSpikeHeight_ ? spikeHeightOverride_ : skin().SkinSpikeHeight();
}

void DynamicPlayerBarrier::ForceInit() {
  if (spike_) {
    spike_->SetSpikeHeight(GetSpikeHeight());
  } else {
    isBlockingPlayer_ = false;  // the last one has gone with what it blocked
    spike_ = dynamic_cast<Spike01Controller*>(
        SpawnDatabase::Instance()->SpawnEnemyWeapon(EnemyAssetType::WeaponSpike01Barrier, object().worldPosition()));
    if (spike_) spike_->Initialize(GetSpikeHeight(), nullptr, EnemyWeaponBehaviour::Static, false);
  }
  isDisabled_ = hasPassed_ = false;
  UnblockPlayer();
}

void DynamicPlayerBarrier::BlockPlayer() {
  if (isBlockingPlayer_ || isDisabled_) return;
  isBlockingPlayer_ = true;
  if (spike_) spike_->Attack(0);
}

void DynamicPlayerBarrier::UnblockPlayer() {
  if (!isBlockingPlayer_) return;
  isBlockingPlayer_ = false;
  if (!spike_) return;
  spike_->ReleaseAttackSequence();
  spike_->PlayHide(0);
}

void DynamicPlayerBarrier::OpenWayForward() {
  if (playerX() < object().worldPosition().x) UnblockPlayer();
}

void DynamicPlayerBarrier::onLateFrame() {
  if (!blockBehindPlayer_ || !spike_ || gameController_->GameState() != GameState::Gameplay) return;
  const float x = object().worldPosition().x;
  if (hasPassed_ && playerX() < x) {  // he rolled back before the spike stood, and nothing else would let him on again
    hasPassed_ = false;
    UnblockPlayer();
  }
  if (playerX() <= x + spike_->BlockingDistance() + skin().AdditionalWidth()) return;
  hasPassed_ = true;
  if (spike_->SpikeHeight() != skin().SkinSpikeHeight()) spike_->SetSpikeHeight(skin().SkinSpikeHeight());
  BlockPlayer();
}

}  // namespace KTV
