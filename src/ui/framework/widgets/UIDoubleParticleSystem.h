#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// Two clouds of particles as one.
class UIDoubleParticleSystem : public engine::Component {
 public:
  void Play();
  void Stop();
  bool isPlaying() const;

 private:
  friend void describe(engine::Type<UIDoubleParticleSystem>& type);
  engine::ParticleSystem *firstParticleSystem_ = nullptr, *secondParticleSystem_ = nullptr;
};

}  // namespace KTV
