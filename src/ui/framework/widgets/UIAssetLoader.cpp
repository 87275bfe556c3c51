/*
 * Turns an asset type into a path and loads the template from there, at once or asynchronously.
 * Asynchronous requests for a type that is still loading share that load: the first starts it,
 * later ones just leave their callback, and OnUILoaded answers them together. Both ways pass
 * through Named, which writes the type into the template. onCreate must have filled the map before
 * anything is looked up.
 */
#include "ui/framework/widgets/UIAssetLoader.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ResourceLoader.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/framework/widgets/UIAsset.h"

namespace KTV {

namespace {

constexpr const char* EXTENSION = "template";

// Runs on the pools' object, which outlives scenes and screens.
engine::Routine waitFor(kvlib::ResourceLoaderAsyncOperation<UIAsset> operation, std::function<void(UIAsset*)> done) {
  // Both parameters are taken by value, so the coroutine keeps its own copies while it is
  // suspended.
  co_await operation.wait();
  done(operation.asset());
}

}  // namespace

void describe(engine::Type<LoaderConfigForUI>& type) {
  type.field("assetType", &LoaderConfigForUI::assetType);
  type.field("path", &LoaderConfigForUI::path);
}

void describe(engine::Type<UIAssetLoader>& type) { type.field("config", &UIAssetLoader::config_); }
static engine::Registered<UIAssetLoader> registered;

void UIAssetLoader::onCreate() {
  // If a type is configured twice, the first entry stays, since emplace doesn't replace.
  for (const LoaderConfigForUI& each : config_) configByType_.emplace(each.assetType, each);
}

const LoaderConfigForUI& UIAssetLoader::GetUILoaderConfig(UIAssetType type) const {
  const auto found = configByType_.find(type);
  if (found != configByType_.end()) return found->second;
  throw std::logic_error("no path is configured for " + engine::Enum<UIAssetType>::nameOf(type));
}

void UIAssetLoader::LoadUIAssetAsync(UIAssetType type, Loaded cb) {
  if (currentlyLoadingTypes_.contains(type)) return AddToCallbacksOnUILoad(type, std::move(cb));
  // A type without a path throws here, before it is marked as loading, so no state has to be
  // undone.
  const auto operation =
      kvlib::GCore::get().getResourceLoader().LoadAsync<UIAsset>(GetUILoaderConfig(type).path, EXTENSION);
  if (operation.keepWaiting()) {
    currentlyLoadingTypes_.insert(type);
    AddToCallbacksOnUILoad(type, std::move(cb));
    PoolManager::Instance()->start(waitFor(operation, [this, type](UIAsset* uiAsset) { OnUILoaded(type, uiAsset); }));
  } else if (UIAsset* uiAsset = Named(type, operation.asset()); cb) {
    cb(uiAsset);
  }
}

UIAsset* UIAssetLoader::LoadUIAsset(UIAssetType type) {
  return Named(type, kvlib::GCore::get().getResourceLoader().Load<UIAsset>(GetUILoaderConfig(type).path, EXTENSION));
}

void UIAssetLoader::AddToCallbacksOnUILoad(UIAssetType type, Loaded cb) {
  if (cb) callbacksByType_[type].push_back(std::move(cb));
}

void UIAssetLoader::OnUILoaded(UIAssetType type, UIAsset* uiAsset) {
  Named(type, uiAsset);
  // The mark goes before the callbacks run. A callback that asks for the same type then makes a
  // fresh request instead of joining a list that has already been taken out.
  currentlyLoadingTypes_.erase(type);
  const std::vector<Loaded> callbacks = std::exchange(callbacksByType_[type], {});  // one may ask for it again
  for (const Loaded& each : callbacks) {
    base::guarded("after loading " + engine::Enum<UIAssetType>::nameOf(type), [&] { each(uiAsset); });
  }
}

UIAsset* UIAssetLoader::Named(UIAssetType type, UIAsset* uiAsset) const {
  if (uiAsset) {
    uiAsset->SetUIAssetType(type);
  } else {
    base::Log::error("'" + GetUILoaderConfig(type).path + "' can't be loaded as an interface asset");
  }
  return uiAsset;
}

}  // namespace KTV
