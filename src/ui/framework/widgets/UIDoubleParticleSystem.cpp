/*
 * Passes play and stop on to two particle systems, either of which may be unset, and counts as
 * playing while at least one of them plays. With neither set, the calls do nothing and the answer
 * is false.
 */
#include "ui/framework/widgets/UIDoubleParticleSystem.h"

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"

namespace KTV {

void describe(engine::Type<UIDoubleParticleSystem>& type) {
  type.field("firstParticleSystem", &UIDoubleParticleSystem::firstParticleSystem_);
  type.field("secondParticleSystem", &UIDoubleParticleSystem::secondParticleSystem_);
}
static engine::Registered<UIDoubleParticleSystem> registered;

void UIDoubleParticleSystem::Play() {
  for (engine::ParticleSystem* each : {firstParticleSystem_, secondParticleSystem_}) {
    if (each) each->play();
  }
}

void UIDoubleParticleSystem::Stop() {
  for (engine::ParticleSystem* each : {firstParticleSystem_, secondParticleSystem_}) {
    if (each) each->stop();
  }
}

bool UIDoubleParticleSystem::isPlaying() const {
  return (firstParticleSystem_ && firstParticleSystem_->isPlaying()) ||
         (secondParticleSystem_ && secondParticleSystem_->isPlaying());
}

}  // namespace KTV
