/*
 * Finds templates and shared assets by name, in the content folder or in the bundle, and can keep
 * the answers in a cache. Templates from the bundle are parsed on first use and then owned by the
 * loader, so the pointers handed out for them last only as long as it does. loadLater() runs the
 * same lookup as load(), but on a later main task unless the answer is at hand.
 */
#include "GCore/core/ResourceLoader.h"

#include "NativeComm/assets/AssetBundle.h"
#include "NativeComm/assets/AssetBundleManager.h"
#include "base/Log.h"
#include "base/Tasks.h"
#include "engine/core/Assets.h"
#include "engine/core/Template.h"

namespace kvlib {

using NativeComm::assets::Bundle;

ResourceLoader::ResourceLoader(NativeComm::assets::AssetBundleManager* manager)
    : isEditor_(!manager), bundle_(std::make_shared<Bundle>()) {
  if (isEditor_) return;
  // The callback holds the shared slot and not the loader, so the bundle may arrive after the
  // loader is gone.
  manager->load(BUNDLE_NAME, {}, {}, nullptr, [bundle = bundle_](Bundle loaded, const Text& error) {
    if (error) base::Log::error(std::string("The bundle '") + BUNDLE_NAME + "' can't be loaded: " + *error);
    *bundle = std::move(loaded);
  });
}

ResourceLoader::~ResourceLoader() = default;

// "Boss" with "prefab" gives "assets/templates/ForceInclude/boss.prefab": only the file name is
// put in lower case, and only its ASCII letters.
std::string ResourceLoader::getName(const std::string& n, const std::string& ext) {
  std::string file = n + "." + ext;
  for (char& c : file) {
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  }
  return "assets/templates/ForceInclude/" + file;
}

base::Referable* ResourceLoader::load(const std::string& rName, const std::string& ext, bool isData, bool cacheObject) {
  // The cache goes by rName alone: once a name is in it, ext and isData no longer count.
  const auto cached = cache_.find(rName);
  if (cached != cache_.end()) return cached->second;
  base::Referable* found = nullptr;
  if (isData) {
    found = engine::Assets::find(rName);
  } else {
    found = isEditor_ ? engine::Template::find(rName) : templateInBundle(getName(rName, ext));
  }
  if (cacheObject) cache_[rName] = found;
  return found;
}

std::shared_ptr<ResourceLoader::Request> ResourceLoader::loadLater(const std::string& rName, const std::string& ext,
                                                                   bool isData, bool cacheObject) {
  auto request = std::make_shared<Request>();
  if (isEditor_ || cache_.contains(rName)) {
    request->result = load(rName, ext, isData, false);
    request->isDone = true;
    return request;
  }
  base::Tasks::onMain([this, isAlive = std::weak_ptr(bundle_), request, rName, ext, isData, cacheObject] {
    // A missing template isn't kept as missing: the bundle may come yet.
    if (!isAlive.expired()) request->result = load(rName, ext, isData, false);
    if (cacheObject && request->result) cache_.emplace(rName, request->result);
    // Set even when nothing was found, since keepWaiting() looks only at this and would otherwise
    // wait forever.
    request->isDone = true;
  });
  return request;
}

engine::Object* ResourceLoader::templateInBundle(const std::string& path) {
  const auto known = templates_.find(path);
  if (known != templates_.end()) return known->second.get();
  // The inner pointer is null until the bundle has come, and then the answer is none.
  const auto text = *bundle_ ? (*bundle_)->load(path) : std::nullopt;
  if (!text) return nullptr;
  std::unique_ptr<engine::Object> made;
  base::guarded("template in a bundle", [&] { made = engine::Template::read(*text, path); });
  // A template that could not be made isn't stored, so the next call tries to read it again.
  return made ? (templates_[path] = std::move(made)).get() : nullptr;
}

}  // namespace kvlib
