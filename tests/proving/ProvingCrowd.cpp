#include "tests/proving/ProvingCrowd.h"

#include "engine/render/Drawable.h"
#include "game/framework/pools/PoolManager.h"

void describe(engine::Type<ProvingCrowd>& type) {
  type.field("template", &ProvingCrowd::template_).required();
  type.field("from", &ProvingCrowd::from_);
  type.field("to", &ProvingCrowd::to_);
}
static engine::Registered<ProvingCrowd> registered;

void ProvingCrowd::onStart() {
  for (int i = 0; i < figures; ++i) {
    const float x = from_ + (to_ - from_) * (static_cast<float>(i) + 0.5f) / static_cast<float>(figures);
    engine::Object& each = KTV::PoolManager::Spawn(*template_, engine::Vec3(x, i % 2 ? 0.0f : -0.06f));
    if (auto* drawable = each.get<engine::Drawable>()) drawable->setOrder(i % 2 ? i : 100 + i);
  }
}
