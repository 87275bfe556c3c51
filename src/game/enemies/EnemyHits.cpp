// What its body parts and its mind will tell an enemy. Nothing asks yet: all live by the simple mind.
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"

namespace KTV {

using engine::Collider;
using engine::TrackEntry;
using engine::Vec2;

EnemyController::EnemyController() = default;
EnemyController::~EnemyController() = default;

bool EnemyController::IsAlive() const { return health_ > 0; }
KTV::EnemyAssetType EnemyController::EnemyAssetType() const { return enemyAsset_->EnemyAssetType(); }
void EnemyController::TransitionToState(EnemyState&) {}
EnemyCommand* EnemyController::GetExternalEnemyCommand(const EnemyCommand&) const { return nullptr; }
int EnemyController::OnHitPlayerTrackId() const { return -1; }
void EnemyController::AddEnemyKilledListener(IEnemyKillListener& listener) {
  enemyKilledListeners_.emplace_back(&listener);
}
int EnemyController::ActiveSpawnedMinions() const {
  return spawnedEnemiesInfo_->GetRegisteredMinionsCount(*enemyAsset_);
}
void EnemyController::OnEnemyKilled(KTV::EnemyAsset&, EnemySpawnSource) { SuddenDeath(); }
void EnemyController::OnSpawn() {}

const std::vector<EnemyBodyPart*>* EnemyController::GetEnemyBodyPartsByType(InteractableType) const { return nullptr; }
const std::vector<DetachParticlePosition*>& EnemyController::GetDetachParticlePositionsByType(InteractableType) const {
  static const std::vector<DetachParticlePosition*> none;
  return none;
}
bool EnemyController::IsArmored(InteractableType) const { return false; }
void EnemyController::ActivateAllColliders(bool) {}
void EnemyController::UpdateHasUsableColliders() {}
EnemyBodyPart* EnemyController::GetRandomEnemyBodyPart() const { return nullptr; }

bool EnemyController::OnBulletHit(EnemyBodyPart&, Bullet&, Vec2, Vec2) { return IsAlive(); }
void EnemyController::OnMeleeHit(EnemyBodyPart&, MeleeHitDetectorPerHit&, Vec2) {}
void EnemyController::OnChainHitStarted(EnemyBodyPart&, MeleeHitDetectorPerSecond&, Vec2, DamageType) {}
void EnemyController::OnChainHitUpdated(EnemyBodyPart&, MeleeHitDetectorPerSecond&, Vec2, engine::Quat, DamageType) {}
void EnemyController::OnChainHitEnded(EnemyBodyPart&, MeleeHitDetectorPerSecond&, DamageType) {}
void EnemyController::OnExplosion(EnemyBodyPart&, ExplosionBase&, Vec2, Vec2, DamageType) {}
Vec2 EnemyController::GetExplodeDirectionReferencePoint() const { return object().worldPosition().xy(); }
void EnemyController::PrepareForOneShotKill() {}
void EnemyController::SetReducedDamageMode(float) {}
void EnemyController::BlowUpTemp(float) {}
void EnemyController::ApplyVFXOnHit(EnemyBodyPart&, const CurrentBodyPartHealth&, DamageType, Vec2) {}
void EnemyController::UpdateHealthBar() {}

void EnemyController::OnBodyPartTriggerEnter2D(Collider&, Collider&) {}
void EnemyController::OnBodyPartTriggerStay2D(Collider&, Collider&) {}
void EnemyController::OnBodyPartTriggerExit2D(Collider&, Collider&) {}
void EnemyController::OnWeaponTriggerEnter2D(Collider&, Collider&, EnemyWeaponController&) {}
void EnemyController::OnWeaponTriggerStay2D(Collider&, Collider&, EnemyWeaponController&) {}
void EnemyController::OnWeaponTriggerExit2D(Collider&, Collider&, EnemyWeaponController&) {}

EnemyWeaponController* EnemyController::GetWeapon(EnemyWeaponType) const { return nullptr; }
void EnemyController::SetWeapon(EnemyWeaponType, EnemyWeaponController*) {}
void EnemyController::FireWeapon(EnemyWeaponType, EnemyWeaponDynamicBehaviour*) {}
void EnemyController::DropWeapon(EnemyWeaponType) {}
void EnemyController::DespawnWeapon(EnemyWeaponType) {}
void EnemyController::OnWeaponDropComplete(EnemyWeaponType, EnemyWeaponController&) {}

void EnemyController::SetEnemyRendererSortingOrder(int) {}
void EnemyController::SetEnemyRendererSortingLayer(const std::string&) {}
void EnemyController::SetEnemyBaseColor(engine::Color) {}
void EnemyController::ActivateLights(bool, float) {}
void EnemyController::RepositionLightsAccordingToFlip() {}
void EnemyController::UpdateVisualAttachments() {}

void EnemyController::OnAnimationStart(TrackEntry&) {}
void EnemyController::OnAnimationEvent(TrackEntry&, const std::string&) {}
void EnemyController::OnAnimationComplete(TrackEntry&) {}
void EnemyController::OnAnimationEnd(TrackEntry&) {}

}  // namespace KTV
