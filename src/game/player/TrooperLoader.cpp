/*
 * Loads a hero's asset asynchronously, spawns it from the pool and remembers it, so that
 * UnloadTrooper can give it back.
 */
#include "game/player/TrooperLoader.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/framework/widgets/UIAsset.h"
#include "ui/framework/widgets/UIAssetLoader.h"

namespace KTV {

static engine::Registered<TrooperLoader> registered;

void TrooperLoader::LoadTrooper(UIAssetType assetType, std::function<void(engine::Object& spawnedAsset)> onCompleteCB) {
  uiAssetLoader_->LoadUIAssetAsync(assetType,
                                   [self = base::Ref(this), onCompleteCB = std::move(onCompleteCB)](UIAsset* asset) {
                                     // The loader may be gone when the asset arrives. In that
                                     // case, or without an asset, nothing is spawned and the
                                     // callback is not called.
                                     if (!self || !asset) return;
                                     engine::Object& hero = PoolManager::Spawn(asset->object());
                                     // Remembered before the callback runs, so the callback may
                                     // already unload it.
                                     self->spawnedAsset_ = &hero;
                                     if (onCompleteCB) onCompleteCB(hero);
                                   });
}

void TrooperLoader::UnloadTrooper() {
  if (engine::Object* hero = spawnedAsset_.get()) PoolManager::Despawn(*hero);
  spawnedAsset_ = {};
}

}  // namespace KTV
