#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Curve.h"
#include "ui/framework/Types.h"

namespace KTV {

// Flies a cloud of particles from one rectangle to another.
class UIArcadeParticleMovementData : public engine::Asset {
 public:
  void Animate(engine::ParticleSystem* movePS, engine::UiRect* startPoint, engine::UiRect* endPoint, Action completeCB);

 private:
  friend void describe(engine::Type<UIArcadeParticleMovementData>& type);
  float duration_ = 1;
  engine::Curve xCurve_, yCurve_;  // along, aside
};

// The medals' flight between two fixed places.
class UIMedalsParticleMover : public engine::Component {
 public:
  void Animate();
  void onCreate() override;

 private:
  friend void describe(engine::Type<UIMedalsParticleMover>& type);
  engine::Curve xCurve_, yCurve_;  // along, aside
  engine::UiRect* medalsPSRT_ = nullptr;
  engine::ParticleSystem *dustParticleSystem_ = nullptr, *medalsTrailPS_ = nullptr;
  engine::UiRect *startPos_ = nullptr, *endPos_ = nullptr;
  float duration_ = 0.5f;
};

// A decoration that spins, grows and jumps to its place.
class UIParticleRotator : public engine::Component {
 public:
  void StartRotating();
  void onStart() override;

 private:
  friend void describe(engine::Type<UIParticleRotator>& type);
  engine::UiRect *rotationObj_ = nullptr, *lenghtObj_ = nullptr;
  float endLenghtValue_ = 360, lenghtDuration_ = 0.6f, moveDuration_ = 0.2f;
  int rotationTimes_ = 2;
  engine::UiRect *moveRT_ = nullptr, *endRT_ = nullptr;
};

}  // namespace KTV
