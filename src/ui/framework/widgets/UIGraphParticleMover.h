#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/framework/Types.h"
#include "ui/framework/widgets/ParticlePath.h"

namespace KTV {

// How a reward flies.
class UIParticleGraphicMoveDesc : public engine::Asset {
 public:
  float duration = 3;
  engine::Curve xCurve, yCurve;  // aside, along
};
void describe(engine::Type<UIParticleGraphicMoveDesc>& type);

// Moves one object along a curved path. Every start is answered by one call, unless it is cancelled.
class UIGraphParticleMover : public engine::Component {
 public:
  void StartMovingWithEndPos(engine::Vec2 endPos, Action onComplete, bool reverted, float multiplyDuration);
  void CancelOnExit();
  void OnAnimComplete();
  void EndReset();
  bool IsAnimationRunning() const { return movementStarted_; }
  engine::UiRect* UiRect() const { return ownUiRect_; }
  UIGraphParticleMoverShowStopper* RotationStopper() const { return showStopper_; }  // may be none

  void onDisable() override;

 private:
  friend void describe(engine::Type<UIGraphParticleMover>& type);
  engine::Routine Move(bool reverted, float duration);
  void Arrive();
  engine::Routine ResetOnceStopped();

  engine::Only<UIParticleGraphicMoveDesc> particleMoveData_;
  engine::ParticleSystem* ps_ = nullptr;
  engine::UiRect *moveObj_ = nullptr, *ownUiRect_ = nullptr;
  UIGraphParticleMoverShowStopper* showStopper_ = nullptr;
  bool persistant_ = false;  // else it goes back to its pool once cancelled
  bool movementStarted_ = false;
  bool isResetting_ = false;  // cancelled; its last particles are still seen
  engine::Vec2 startPos_;
  ParticlePath path_;
  Action onComplete_;
  engine::RoutineHandle move_;
};

// The same out of a pool; fades when it has arrived.
class UIReusableGraphParticleMover : public engine::Component, public ISpawnable {
 public:
  static constexpr float FADE_DURATION = 0.3f;

  void StartMovingWithEndPos(engine::Vec2 endPos, Action onComplete, bool reverted, float multiplyDuration);
  void CancelOnExit();
  void OnSpawn() override {}
  void OnDespawn() override;

  void onDisable() override;

 private:
  friend void describe(engine::Type<UIReusableGraphParticleMover>& type);
  void PutBack();
  void Reset();
  void EndReset();
  engine::Routine ResetOnceStopped();

  engine::Only<UIParticleGraphicMoveDesc> particleMoveData_;
  engine::UiRect *ownUiRect_ = nullptr, *moveObj_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  bool persistant_ = true;
  engine::ParticleSystem* ps_ = nullptr;
  engine::Vec2 startPos_;
  engine::Tween tween_;
  bool isResetting_ = false;  // faded; its last particles are still seen
};

// Switches the spin of a mover's particles.
class UIGraphParticleMoverShowStopper : public engine::Component {
 public:
  void SetSpinEnabled(bool spinEnabled);
  void onEnable() override;

 private:
  friend void describe(engine::Type<UIGraphParticleMoverShowStopper>& type);
  bool particleStopped_ = false;
  engine::ParticleSystem* singleParticleSystem_ = nullptr;
};

}  // namespace KTV
