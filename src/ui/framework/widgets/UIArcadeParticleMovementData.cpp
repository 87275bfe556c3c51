/*
 * Moves particle effects across the interface with tweens. Two of the movers share fly(), which
 * leads an object along a path shaped by two curves. The path starts where the object is at the
 * call, so they put it on its start point first. The third mover turns and stretches a decoration
 * in one sequence and, once that is complete, lets it jump to its end place.
 */
#include "ui/framework/widgets/UIArcadeParticleMovementData.h"

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UiRect.h"
#include "ui/framework/widgets/ParticlePath.h"

namespace KTV {

namespace {

engine::Tween fly(engine::Object& what, engine::Vec2 to, float duration, const engine::Curve& along,
                  const engine::Curve& aside) {
  const ParticlePath path(what.worldPosition().xy(), to);
  // The path is copied because the local one is gone when fly() returns. The object and both
  // curves are held by reference, so whoever owns the curves must outlive the flight.
  const auto place = [&what, &along, &aside, path](float progress) {
    what.setWorldPosition(path.At(progress, along, aside));
  };
  return engine::tweenValue<float>(0, 1, duration, place).ease(engine::Ease::OutQuad).owner(what);
}

}  // namespace

void describe(engine::Type<UIArcadeParticleMovementData>& type) {
  type.field("duration", &UIArcadeParticleMovementData::duration_);
  type.field("xCurve", &UIArcadeParticleMovementData::xCurve_);
  type.field("yCurve", &UIArcadeParticleMovementData::yCurve_);
}
static engine::Registered<UIArcadeParticleMovementData> dataRegistered;

void UIArcadeParticleMovementData::Animate(engine::ParticleSystem* movePS, engine::UiRect* startPoint,
                                           engine::UiRect* endPoint, Action completeCB) {
  engine::Object& cloud = movePS->object();
  movePS->stop();
  // The cloud changes place while it is inactive, so the leap from wherever the last flight left
  // it is not part of the new one.
  cloud.setActive(false);
  cloud.setWorldPosition(startPoint->object().worldPosition());
  cloud.setActive(true);
  movePS->play();
  fly(cloud, endPoint->object().worldPosition().xy(), duration_, xCurve_, yCurve_).onComplete(std::move(completeCB));
}

void describe(engine::Type<UIMedalsParticleMover>& type) {
  using T = UIMedalsParticleMover;
  type.field("xCurve", &T::xCurve_);
  type.field("yCurve", &T::yCurve_);
  type.field("medalsPSRT", &T::medalsPSRT_).required();
  type.field("dustParticleSystem", &T::dustParticleSystem_).required();
  type.field("medalsTrailPS", &T::medalsTrailPS_).required();
  type.field("startPos", &T::startPos_).required();
  type.field("endPos", &T::endPos_).required();
  type.field("duration", &T::duration_);
  type.method("Animate", &T::Animate);
}
static engine::Registered<UIMedalsParticleMover> medalsRegistered;

void UIMedalsParticleMover::onCreate() {
  for (engine::ParticleSystem* ps : {dustParticleSystem_, medalsTrailPS_}) ps->object().setActive(false);
  medalsPSRT_->object().setWorldPosition(startPos_->object().worldPosition());
}

void UIMedalsParticleMover::Animate() {
  // Puts the medals back on the start point and switches both particle systems off, so a repeated
  // call begins like the first. It must come before fly(), which reads the start from the object.
  onCreate();
  for (engine::ParticleSystem* ps : {medalsTrailPS_, dustParticleSystem_}) {
    ps->object().setActive(true);
    ps->play();
  }
  fly(medalsPSRT_->object(), endPos_->object().worldPosition().xy(), duration_, xCurve_, yCurve_);
}

void describe(engine::Type<UIParticleRotator>& type) {
  using T = UIParticleRotator;
  type.field("rotationObj", &T::rotationObj_).required();
  type.field("lenghtObj", &T::lenghtObj_).required();
  type.field("endLenghtValue", &T::endLenghtValue_);
  type.field("lenghtDuration", &T::lenghtDuration_);
  type.field("moveDuration", &T::moveDuration_);
  type.field("rotationTimes", &T::rotationTimes_);
  type.field("moveRT", &T::moveRT_).required();
  type.field("endRT", &T::endRT_).required();
}
static engine::Registered<UIParticleRotator> rotatorRegistered;

void UIParticleRotator::onStart() {
  engine::callAfter(3, [this] { StartRotating(); }).owner(*this);
}

void UIParticleRotator::StartRotating() {
  constexpr float START = -180, JUMP_HEIGHT = 40;
  engine::Object& spinning = rotationObj_->object();
  spinning.setAngle(START);
  // With 2 rotations the end is -(2 * 360 + 90) = -810. The tween takes a difference, not a
  // target: -810 - (-180) = -630, one and three quarter turns.
  const float end = -(static_cast<float>(rotationTimes_) * 360 + 90);
  engine::sequence()
      .append(engine::tween(*lenghtObj_, &engine::UiRect::height, &engine::UiRect::setHeight, endLenghtValue_,
                            lenghtDuration_))
      .join(engine::tweenTurn(spinning, end - START, lenghtDuration_))
      .owner(*this)
      .onComplete([this] {
        // The target's position is read when the growth is over, so a target that moved in the
        // meantime is still met.
        engine::tweenJump(moveRT_->object(), endRT_->object().worldPosition(), JUMP_HEIGHT, 1, moveDuration_);
      });
}

}  // namespace KTV
