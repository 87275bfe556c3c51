#include "ui/chests_cards/chests/UIChestSpawner.h"

#include "engine/core/Type.h"
#include "engine/ui/UiRect.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/chests/UIChestObject.h"

namespace KTV {

void describe(engine::Type<UIChestSpawner>& type) {
  type.field("pfbChest", &UIChestSpawner::pfbChest_).required();
  type.field("lights", &UIChestSpawner::lights_).required();
}
static engine::Registered<UIChestSpawner> registered;

void UIChestSpawner::Initialize() { PoolManager::ExpandPoolToSize(pfbChest_->object(), DEFAULT_POOL_SIZE); }
void UIChestSpawner::OnUIDestroy() { PoolManager::ClearPool(pfbChest_->object()); }

UIChestObject* UIChestSpawner::Spawn(engine::UiRect& parent, float scale) {
  UIChestObject& chest = PoolManager::Spawn(*pfbChest_, &parent.object());
  chest.object().get<engine::UiRect>()->size();  // a new one finds its place only now
  chest.object().setPosition({});
  chest.SkeletonGraphic().object().setScale(scale);
  return &chest;
}

void UIChestSpawner::Despawn(UIChestObject* chest) {
  if (chest) PoolManager::Despawn(chest->object());
}

}  // namespace KTV
