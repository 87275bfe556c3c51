#include "game/enemies/minds/EnemyCollisionLogic.h"

#include "engine/core/Layers.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/Attempt.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/framework/helpers/Utils.h"
#include "game/levels/EnemyBodyPart.h"

namespace KTV {

void describe(engine::Type<EnemyCollisionLogic>& type) {
  using T = EnemyCollisionLogic;
  type.field("hittableBodyParts", &T::hittableBodyParts_);
  type.field("defaultLayer", &T::defaultLayer_);
  type.field("attackLayer", &T::attackLayer_);
  type.field("playerLayer", &T::playerLayer_);
  type.field("onHitCommand", &T::onHitCommand_);
}
static engine::Registered<EnemyCollisionLogic> registered;

void EnemyCollisionLogic::onLinked() {
  if (!defaultLayer_) defaultLayer_ = {engine::Layers::mask({"EnemyBody"})};
  if (!attackLayer_) attackLayer_ = {engine::Layers::mask({"EnemyAttack"})};
  if (!playerLayer_) playerLayer_ = {engine::Layers::mask({"Player"})};
}

bool EnemyCollisionLogic::isPlayer(const engine::Collider& collision) const {
  return collision.object().layer() == Utils::ExtractSingleLayerId(playerLayer_);
}

void EnemyCollisionLogic::OnStateTriggerEnter2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                                engine::Collider& collision, EnemyWeaponController* weapon) {
  if (!isPlayer(collision)) return;
  OnStateTriggerEnter2DInternal(enemy, colliderOnEnemy, collision, weapon);
  if (!onHitCommand_) return;
  attempt(*onHitCommand_, [&] { onHitCommand_->Execute(&enemy); });
  attempt(*onHitCommand_, [&] { onHitCommand_->Dispose(&enemy); });
}

void EnemyCollisionLogic::OnStateTriggerStay2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                               engine::Collider& collision, EnemyWeaponController* weapon) {
  if (isPlayer(collision)) OnStateTriggerStay2DInternal(enemy, colliderOnEnemy, collision, weapon);
}

void EnemyCollisionLogic::OnStateTriggerExit2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                               engine::Collider& collision, EnemyWeaponController* weapon) {
  if (isPlayer(collision)) OnStateTriggerExit2DInternal(enemy, colliderOnEnemy, collision, weapon);
}

std::vector<EnemyBodyPart*> EnemyCollisionLogic::attackingParts(const EnemyController& enemy) const {
  std::vector<EnemyBodyPart*> result;
  for (const InteractableType type : hittableBodyParts_) {
    const std::vector<EnemyBodyPart*>* parts = enemy.GetEnemyBodyPartsByType(type);
    if (parts) result.insert(result.end(), parts->begin(), parts->end());
  }
  return result;
}

void EnemyCollisionLogic::HittableObjectsActivation(EnemyController& enemy, bool activate) {
  const int layer = Utils::ExtractSingleLayerId(activate ? attackLayer_ : defaultLayer_);
  for (EnemyBodyPart* part : attackingParts(enemy)) part->object().setLayer(layer);
}

}  // namespace KTV
