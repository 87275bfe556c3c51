/*
 * Declares the ground as a hit target whose answers to the hit queries are fixed. It can be hit
 * only between onEnable and onDisable, which enter and remove its collider.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/player/hits/ReactingTarget.h"

namespace KTV {

class InteractablesInfo;

// The ground of a level: stops shots and throws up dust.
class GroundInteractable : public engine::Component, public ReactingTarget {
 public:
  // Replaces the collider's x offset without moving the object itself.
  void ForceOffsetGroundColliderX(float offsetX);

  engine::Object& Transform() const override { return object(); }
  void ExtractRandomPoint(VFXReactionPoint& point) const override;
  KTV::InteractableType InteractableType() const override { return KTV::InteractableType::Ground; }
  bool IsArmored() const override { return true; }
  // Never alive, yet still registered as shootable, so code that looks for living targets can tell
  // it apart.
  bool IsAlive() const override { return false; }
  bool IsPenetrable() const override { return false; }
  bool IgnoreIsPenetrable() const override { return false; }

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<GroundInteractable>& type);
  engine::Only<KTV::InteractablesInfo> interactablesInfo_;
  // Taken from this very object, not from its children, and required, so the methods use it
  // without a null check.
  engine::Collider* groundCollider_ = nullptr;
  engine::Only<AudioController> audioController_;
};

}  // namespace KTV
