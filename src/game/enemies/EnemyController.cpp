#include "game/enemies/EnemyController.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/health/EnemyDamageConfig.h"
#include "game/framework/EventsController.h"
#include "game/framework/PoolManager.h"
#include "game/framework/RandomUtils.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<EnemyController>& type) {
  type.field("enemyAsset", &EnemyController::enemyAsset_).fromOwnObject().required();
  type.field("skeletonAnimation", &EnemyController::skeletonAnimation_).fromChildren().required();
  type.field("spawnedEnemiesInfo", &EnemyController::spawnedEnemiesInfo_).onlyAsset();
  type.field("colliders", &EnemyController::colliders_).fromChildren();
  type.field("attack", &EnemyController::attack_);
  type.field("blood", &EnemyController::blood_);
  type.field("reach", &EnemyController::reach_);
  type.field("damage", &EnemyController::damage_);
  type.field("restAfterDeath", &EnemyController::restAfterDeath_);
}
static engine::Registered<EnemyController> registered;

constexpr float BLOOD_DURATION = 1;
constexpr float ROOM = 0.7f;  // that each leaves to the next of its kind in front of the player
constexpr int STRIKING_ROWS = 2;

void EnemyController::onCreate() {
  skeletonAnimation_->tracks().event.add(base::method<&EnemyController::onAnimationEvent>(this));
  EventsController::OnAsyncSceneLoadStarted.add(base::method<&EnemyController::OnAsyncSceneLoadStarted>(this));
}

void EnemyController::Initialize(IEnemyKillListener* enemyKilledListener, EnemySpawnSource enemySpawnSource,
                                 EnemyVisualDatabase* visualDatabase, KTV::WeakSpotPosition singleWeakSpotPosition) {
  waveKillListener_ = enemyKilledListener;
  spawnSource_ = enemySpawnSource;
  const KTV::EnemyAssetType type = enemyAsset_->EnemyAssetType();
  totalHealth_ = health_ = SpawnDatabase::Instance()->GetAssetConfig(type).DamageConfig()->TotalHealth();
  visualConfiguration_ = visualDatabase ? visualDatabase->GetEnemyVisualConfiguration(type) : nullptr;
  if (visualConfiguration_) {
    pathSortingOrder_ = visualConfiguration_->GetNextPath();
    skeletonAnimation_->setOrder(pathSortingOrder_);
    skeletonAnimation_->setColor(visualConfiguration_->CalculateShade(pathSortingOrder_, visualDatabase->ShadeStep(),
                                                                      visualDatabase->MinShadeMultiplier(),
                                                                      visualDatabase->MaxShadeMultiplier()));
    skeletonAnimation_->setSkin(visualConfiguration_->GetSkin());
    skeletonAnimation_->tracks().setTimeScale(visualConfiguration_->TimeScale());
    object().setScale(visualConfiguration_->SizeScale());
  }
  for (engine::Collider* collider : colliders_) collider->setEnabled(true);
  skeletonAnimation_->tracks().clear();
  skeletonAnimation_->tracks().set(0, "walk");
  spawnedEnemiesInfo_->RegisterEnemy(*enemyAsset_);
}

void EnemyController::onFrame() {
  if (!IsAlive()) return;
  const PlayerStats& player = *PlayerStats::Instance();
  const float away = player.PlayerTransform()->worldPosition().x - object().worldPosition().x;
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  const engine::TrackEntry* current = tracks.current(0);
  const bool isStriking = current && current->name() == attack_ && !current->isComplete();
  if (isStriking) return;
  skeletonAnimation_->setFlipped(away < 0);
  const int row = player.IsAlive() ? rowBeforePlayer(away) : 0;
  const char* next = "walk";
  if (player.IsAlive() && std::abs(away) < reach_ + ROOM * static_cast<float>(row)) {
    next = row < STRIKING_ROWS ? attack_.c_str() : "idle";
  }
  if (next == attack_ || !current || current->name() != next) tracks.set(0, next);
}

// How many of its kind stand between it and the player: they would hide one another.
int EnemyController::rowBeforePlayer(float away) const {
  const float x = object().worldPosition().x;
  const auto isBetween = [&](const KTV::EnemyAsset* other) {
    const float distance = other->object().worldPosition().x - x;
    return other->IsAlive() && other->EnemyAssetType() == enemyAsset_->EnemyAssetType() && distance * away > 0 &&
           std::abs(distance) < std::abs(away);
  };
  const std::vector<KTV::EnemyAsset*>& all = spawnedEnemiesInfo_->SpawnedEnemies();
  return static_cast<int>(std::count_if(all.begin(), all.end(), isBetween));
}

void EnemyController::onAnimationEvent(engine::TrackEntry& entry, const std::string& event) {
  PlayerControllerBase* player = PlayerStats::Instance()->Player();
  if (event != "strike_on" || !IsAlive() || !player) return;
  const engine::Vec2 own = object().worldPosition().xy();
  const engine::Vec2 way = player->Position() - own;
  if (std::abs(way.x) > reach_ * 1.3f + ROOM * (STRIKING_ROWS - 1)) return;  // it stepped back in time
  player->OnHit(*enemyAsset_, InteractableType::PlayerUpperBody, player->GearAnimationLayer(), damage_,
                player->Position() + engine::Vec2{0, 1.3f}, own, DamageType::Physical, way.normalized());
}

void EnemyController::TakeDamage(float damage, engine::Vec2 hitPosition) {
  if (!IsAlive()) return;
  if (blood_) PoolManager::Despawn(PoolManager::Spawn(*blood_, engine::Vec3(hitPosition)), BLOOD_DURATION);
  health_ = std::max(0.0f, health_ - damage);
  EventsController::TriggerOnEnemyHealthChanged(*this);
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  if (IsAlive()) {
    tracks.set(3, "hit");
    tracks.queueEmpty(3);
    return;
  }
  for (engine::Collider* collider : colliders_) collider->setEnabled(false);
  tracks.setEmpty(3);
  const float fall = tracks.set(0, "death").animation().length() / std::max(0.1f, tracks.timeScale());
  if (waveKillListener_) waveKillListener_->OnEnemyKilled(*enemyAsset_, spawnSource_);
  waveKillListener_ = nullptr;
  PoolManager::Despawn(object(), fall + restAfterDeath_);
}

void EnemyController::SuddenDeath() {
  if (!IsAlive()) return;
  health_ = 0;
  if (waveKillListener_) waveKillListener_->OnEnemyKilled(*enemyAsset_, spawnSource_);
  waveKillListener_ = nullptr;
  PoolManager::Despawn(object());
}

void EnemyController::OnAsyncSceneLoadStarted(SceneInfo& scene) { SuddenDeath(); }

void EnemyController::OnDespawn() {
  health_ = 0;
  spawnedEnemiesInfo_->DeregisterEnemy(*enemyAsset_);
  if (visualConfiguration_) visualConfiguration_->ReleasePath(std::exchange(pathSortingOrder_, -1));
}

std::optional<engine::RayHit> EnemyController::GetRaycastHitOnRandomBodyPart() const {
  if (colliders_.empty() || !IsAlive()) return {};
  engine::Collider* part = RandomUtils::GetRandomElement(colliders_);
  return engine::RayHit{part, part->bounds().centre(), 0};
}

}  // namespace KTV
