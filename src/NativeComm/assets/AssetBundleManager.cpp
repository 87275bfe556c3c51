/*
 * Passes every call on to a single AssetBundleLoader and holds no other state. Each shorter load
 * overload fills in what its caller left out from the loader's defaults and calls the next longer
 * one. The longest packs the whole choice into one wish and starts the loader with it.
 */
#include "NativeComm/assets/AssetBundleManager.h"

#include "NativeComm/assets/AssetBundleLoader.h"

namespace NativeComm::assets {

AssetBundleManager::AssetBundleManager(BaseCore& core) : loader_(std::make_unique<AssetBundleLoader>(core)) {}
// Defined here, where AssetBundleLoader is a complete type. The header only declares it, and the
// unique_ptr can't delete an incomplete type.
AssetBundleManager::~AssetBundleManager() = default;

void AssetBundleManager::setDefaults(const Text& variant, const Text& lang, const Text& country) {
  loader_->setDefaults(variant, lang, country);
}

void AssetBundleManager::setOnCellDataConfirmCB(Action<> cb) { loader_->setOnCellDataConfirmCB(std::move(cb)); }
void AssetBundleManager::askConfirmCellData() { loader_->askConfirmCellData(); }
Text AssetBundleManager::getQualityTag() const { return loader_->getQualityTag(); }
void AssetBundleManager::onUpdate() { loader_->onUpdate(); }

void AssetBundleManager::load(const std::string& name, const Names& ignoreDependencyBundles,
                              const Names& extractBundles, Action<int> onProgress, Finished onFinished) {
  load(name, ignoreDependencyBundles, extractBundles, loader_->getDefaultVariant(), std::move(onProgress),
       std::move(onFinished));
}

void AssetBundleManager::load(const std::string& name, const Names& ignoreDependencyBundles,
                              const Names& extractBundles, const Text& variant, Action<int> onProgress,
                              Finished onFinished) {
  load(name, ignoreDependencyBundles, extractBundles, variant, loader_->getDefaultLang(), loader_->getDefaultCountry(),
       std::move(onProgress), std::move(onFinished));
}

void AssetBundleManager::load(const std::string& name, const Names& ignoreDependencyBundles,
                              const Names& extractBundles, const Text& variant, const Text& lang, const Text& country,
                              Action<int> onProgress, Finished onFinished) {
  // Without a callback the progress is null, rather than an object that reports to nobody. The
  // last nullptr means that no other bundle is the parent; unload below passes the same, so it
  // gives back the claim of a direct load.
  loader_->loadInternal(name, {variant, lang, country, ignoreDependencyBundles, extractBundles},
                        onProgress ? std::make_shared<AssetBundleProgress>(std::move(onProgress)) : nullptr,
                        std::move(onFinished), nullptr);
}

void AssetBundleManager::unload(const std::string& name, bool force) { loader_->unload(name, nullptr, force); }

}  // namespace NativeComm::assets
