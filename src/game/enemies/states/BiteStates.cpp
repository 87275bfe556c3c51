/*
 * Runs the close attacks, the weapon throw and the death of enemies, with what changes per enemy
 * kept in CZ01_AttackData and not in the state. The head attack creates that data on entry,
 * switches the bite on when its trigger animation starts, feeds it damage in each update and
 * switches it off on exit; the crawling variant replaces two hooks of the same flow. The throw
 * state counts throws in the data, so that the end of the animation knows whether a new weapon is
 * due. The death state needs no data and asks its decision in each update.
 */
#include "game/enemies/states/BiteStates.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/enemies/minds/EnemyDecision.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/enemies/weapons/EnemyWeaponDynamicBehaviour.h"
#include "game/framework/TimeController.h"
#include "game/player/IFriendly.h"

namespace KTV {

void describe(engine::Type<CZ01_AttackHeadState>& type) {
  using State = CZ01_AttackHeadState;
  type.base<EnemyState>();
  type.field("triggerOnAnimation", &State::triggerOnAnimation_).required();
  type.field("biteSlideAdjustmentSpeed", &State::biteSlideAdjustmentSpeed_);
  type.field("biteDamagePerSecond", &State::biteDamagePerSecond_);
  type.field("rampUpDamageTime", &State::rampUpDamageTime_);
  type.field("compensatePlayerNeckPositionByRotationFace", &State::compensatePlayerNeckPositionByRotationFace_);
  type.field("compensatePlayerNeckPositionByRotationBack", &State::compensatePlayerNeckPositionByRotationBack_);
}
static engine::Registered<CZ01_AttackHeadState> registeredAttackHead;

// Has the same fields, but its empty UpdateStateInternal leaves the bone alone, so the two curves
// and the slide speed have no effect here.
void describe(engine::Type<CZ01_AttackHeadCrawlState>& type) { type.base<CZ01_AttackHeadState>(); }
static engine::Registered<CZ01_AttackHeadCrawlState> registeredAttackHeadCrawl;

void describe(engine::Type<CZ01_AttackWeaponThrowState>& type) {
  type.base<EnemyState>();
  type.field("throwAnimationName", &CZ01_AttackWeaponThrowState::throwAnimationName_).required();
  type.field("throwWeaponEventName", &CZ01_AttackWeaponThrowState::throwWeaponEventName_).required();
  type.field("dynamicWeaponBehaviour", &CZ01_AttackWeaponThrowState::dynamicWeaponBehaviour_);
  type.field("spawnWeaponCommand", &CZ01_AttackWeaponThrowState::spawnWeaponCommand_);
  type.field("weaponType", &CZ01_AttackWeaponThrowState::weaponType_);
}
static engine::Registered<CZ01_AttackWeaponThrowState> registeredAttackWeaponThrow;

void describe(engine::Type<CZ01_DeathState>& type) {
  type.base<EnemyState>();
  type.field("blowArcDegrees", &CZ01_DeathState::blowArcDegrees_);
  type.field("blowUpDecision", &CZ01_DeathState::blowUpDecision_);
}
static engine::Registered<CZ01_DeathState> registeredDeath;

static engine::Vec2 mouth(const EnemyController& enemy) { return enemy.MouthTransform()->worldPosition().xy(); }

void CZ01_AttackHeadState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  CZ01_AttackData data;
  // Looked up once on entry and kept in the data, since UpdateStateInternal turns this bone in
  // each update of the bite.
  data.frameBone = enemy.SkeletonAnimation()->bone("frame");
  AddEnemyData(enemy, data);
}

void CZ01_AttackHeadState::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  EnemyState::OnAnimationStart(enemy, trackEntry);
  if (trackEntry.name() == triggerOnAnimation_) ActivateAttackLayer(enemy, true);
}

void CZ01_AttackHeadState::ActivateAttackLayer(EnemyController& enemy, bool activate) {
  CZ01_AttackData* data = GetEnemyData(enemy);
  // Repeated calls change nothing: if the trigger animation starts again, the bite and its ramp go
  // on, and an exit without a bite ends none.
  if (!data || data->isBiting == activate) return;
  data->isBiting = activate;
  if (activate) {
    data->rampUpTime = 0;
    enemy.Bite().Start(GetBiteableInteractableType(), mouth(enemy));
  } else {
    enemy.Bite().End();
  }
}

void CZ01_AttackHeadState::UpdateState(EnemyController& enemy, float deltaTime) {
  CZ01_AttackData* data = GetEnemyData(enemy);
  if (data && data->isBiting && enemy.CurrentFriendlyTarget()) {
    const float delta = TimeController::DeltaTime();
    data->rampUpTime += delta;
    // Damage grows evenly from the start of the bite. With 0.5 s and 30 per second, 0.25 s in
    // gives a ramp of 0.5, so a frame of 0.02 s deals 0.3. A ramp time of zero or less means full
    // damage at once and avoids the division.
    const float ramp = rampUpDamageTime_ > 0 ? engine::clamp01(data->rampUpTime / rampUpDamageTime_) : 1;
    enemy.Bite().Update(ramp * biteDamagePerSecond_ * delta, mouth(enemy));
    UpdateStateInternal(enemy, *data);
  }
  // The base update can take the enemy out of its state, so it runs after the last use of data.
  EnemyState::UpdateState(enemy, deltaTime);
}

// The target turns and bends: the biting head goes with its neck.
void CZ01_AttackHeadState::UpdateStateInternal(EnemyController& enemy, CZ01_AttackData& data) {
  const IFriendly& target = *enemy.CurrentFriendlyTarget();
  const float away = enemy.object().worldPosition().x - target.Position().x;
  // In front means on the side to which the target faces: an enemy at x 5 is in front of a target
  // at 3 that faces right, and behind it if that target faces left. At exactly the same x it
  // counts as behind.
  const bool isInFront = (away > 0 && target.IsFacingInDirection(CharacterFaceDirection::Right)) ||
                         (away < 0 && target.IsFacingInDirection(CharacterFaceDirection::Left));
  const float neck = target.BiteAdjustmentTransform()->worldPosition().x - target.Position().x;
  float lean = engine::clamp01((neck + 1) * 0.5f);
  if (!isInFront && away < 0) lean = 1 - lean;
  const float angle = isInFront ? compensatePlayerNeckPositionByRotationFace_.at(lean)
                                : compensatePlayerNeckPositionByRotationBack_.at(lean);
  const float now = data.frameBone.angle();
  // Closes a part of the gap per frame: at speed 10 a frame of 0.02 s gives 0.2, so a bone at 0 on
  // its way to 30 goes to 6. The clamp keeps frames longer than 0.1 s from overshooting.
  const float share = engine::clamp01(TimeController::DeltaTime() * biteSlideAdjustmentSpeed_);
  data.frameBone.setAngle(now + (angle - now) * share);
}

void CZ01_AttackHeadState::OnExit(EnemyController& enemy, EnemyState* newState) {
  // Goes before the base exit because it reads the enemy's data to see whether a bite is running.
  ActivateAttackLayer(enemy, false);
  EnemyStatefulState::OnExit(enemy, newState);
}

void CZ01_AttackWeaponThrowState::takeWeapon(EnemyController& enemy) const {
  ExecuteCommandArray(&enemy, {spawnWeaponCommand_});
}

void CZ01_AttackWeaponThrowState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  AddEnemyData(enemy, {});
  // A weapon of this type brought along from an earlier state is kept and thrown first.
  if (!enemy.GetWeapon(weaponType_)) takeWeapon(enemy);
}

void CZ01_AttackWeaponThrowState::OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry,
                                                   const std::string& e) {
  EnemyState::OnAnimationEvent(enemy, trackEntry, e);
  CZ01_AttackData* data = GetEnemyData(enemy);
  if (!data || !enemy.GetWeapon(weaponType_)) return;
  if (trackEntry.name() != throwAnimationName_ || e != throwWeaponEventName_) return;
  // Tells OnAnimationComplete that the weapon was thrown in this state and not lacking for another
  // reason.
  ++data->hitsPerAttack;
  enemy.FireWeapon(weaponType_, dynamicWeaponBehaviour_);
}

void CZ01_AttackWeaponThrowState::OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry,
                                                      bool unblockedState) {
  EnemyState::OnAnimationComplete(enemy, trackEntry, unblockedState);
  CZ01_AttackData* data = GetEnemyData(enemy);
  if (!data || data->hitsPerAttack <= 0 || trackEntry.name() != throwAnimationName_) return;
  // If a weapon is still held, the count stays, so the next end of the throw animation tries
  // again.
  if (enemy.GetWeapon(weaponType_)) return;
  data->hitsPerAttack = 0;
  takeWeapon(enemy);
}

void CZ01_DeathState::UpdateState(EnemyController& enemy, float deltaTime) {
  EnemyState::UpdateState(enemy, deltaTime);
  if (!enemy.CurrentState()) return;  // back in its pool
  // Without a decision the enemy bursts in its first update here.
  if (!blowUpDecision_ || blowUpDecision_->Decide(&enemy)) enemy.BlowUpTemp(blowArcDegrees_);
}

}  // namespace KTV
