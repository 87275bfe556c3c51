#include "game/framework/camera/CameraShaker.h"

#include "base/Random.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/render/Camera.h"

namespace KTV {

static engine::Registered<CameraShaker> registered;

void CameraShaker::onCreate() { home_ = object().position(); }

CameraShaker::ShakeId CameraShaker::ShakeOnce(float magnitude, float roughness, float fadeInTime, float fadeOutTime) {
  const float begin = base::sharedRandom().range(0.0f, 2 * engine::PI);
  shakes_.push_back({++lastId_, magnitude, roughness, fadeInTime, fadeOutTime, begin});
  return lastId_;
}

bool CameraShaker::IsShaking(ShakeId shake) const {
  return std::any_of(shakes_.begin(), shakes_.end(), [shake](const Shake& each) { return each.id == shake; });
}

void CameraShaker::onLateFrame() {
  if (shakes_.empty()) return;
  for (Shake& shake : shakes_) shake.time += engine::Time::delta();
  std::erase_if(shakes_, [](const Shake& shake) { return shake.time >= shake.fadeInTime + shake.fadeOutTime; });
  engine::Vec2 sum;
  for (const Shake& shake : shakes_) sum += offset(shake);
  object().setPosition(home_ + engine::Vec3(sum * get<engine::Camera>()->size()));
}

// Grows, then fades. Two speeds that never meet again look like chance.
engine::Vec2 CameraShaker::offset(const Shake& shake) {
  const bool grows = shake.time < shake.fadeInTime;
  const float strength =
      grows ? shake.time / shake.fadeInTime : 1 - (shake.time - shake.fadeInTime) / shake.fadeOutTime;
  const float way = shake.begin + shake.roughness * shake.time;
  return engine::Vec2{std::sin(7.3f * way), std::sin(9.1f * way)} * (0.01f * shake.magnitude * strength);
}

}  // namespace KTV
