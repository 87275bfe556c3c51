#pragma once

#include <map>

#include "GCore/core/Types.h"
#include "base/Handle.h"
#include "engine/core/Asset.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"

namespace NativeComm::assets {
class AssetBundle;
class AssetBundleManager;
}  // namespace NativeComm::assets

namespace kvlib {

// What LoadAsync() gives: `co_await operation.wait();`, then `operation.asset()`. Keep it in a variable meanwhile.
template <class T>
class ResourceLoaderAsyncOperation;

// Loads the game's templates and shared assets by name. A desktop reads its content folder; a device has them in the
// bundle "misc", which arrives a while after the loader was made.
//
// T is a kind of shared asset, or a component: then the name is that of a template with such a component at its root.
class ResourceLoader {
 public:
  static constexpr const char* BUNDLE_NAME = "misc";
  static constexpr bool DEFAULT_CACHE_OBJECT = false;

  // Without a manager it reads the content folder.
  explicit ResourceLoader(NativeComm::assets::AssetBundleManager* manager);
  ~ResourceLoader();

  // None when there is no such thing. With `cacheObject` the answer stays the same from now on, also when it is none.
  template <class T>
  T* Load(const std::string& rName, const std::string& ext, bool cacheObject = DEFAULT_CACHE_OBJECT) {
    return as<T>(load(rName, ext, std::is_base_of_v<engine::Asset, T>, cacheObject));
  }
  template <class T>
  ResourceLoaderAsyncOperation<T> LoadAsync(const std::string& rName, const std::string& ext,
                                            bool cacheObject = DEFAULT_CACHE_OBJECT);

  static std::string getName(const std::string& n, const std::string& ext);  // where the bundle keeps it

 private:
  template <class T>
  friend class ResourceLoaderAsyncOperation;
  struct Request {
    bool isDone = false;
    base::Referable* result = nullptr;
  };
  template <class T>
  static T* as(base::Referable* found) {
    if constexpr (!std::is_base_of_v<engine::Asset, T> && !std::is_same_v<engine::Object, T>) {
      return found ? static_cast<engine::Object*>(found)->get<T>() : nullptr;
    } else {
      return dynamic_cast<T*>(found);
    }
  }
  base::Referable* load(const std::string& rName, const std::string& ext, bool isData, bool cacheObject);
  std::shared_ptr<Request> loadLater(const std::string& rName, const std::string& ext, bool isData, bool cacheObject);
  engine::Object* templateInBundle(const std::string& path);

  const bool isEditor_;
  std::shared_ptr<std::shared_ptr<const NativeComm::assets::AssetBundle>> bundle_;  // filled when it has come
  std::map<std::string, std::unique_ptr<engine::Object>> templates_;                // of the bundle, by path
  std::map<std::string, base::Referable*> cache_;
};

template <class T>
class ResourceLoaderAsyncOperation {
 public:
  bool keepWaiting() const { return !request_->isDone; }
  T* asset() const { return ResourceLoader::as<T>(request_->result); }
  auto wait() const {
    return engine::waitWhile([this] { return keepWaiting(); });
  }

 private:
  friend class ResourceLoader;
  explicit ResourceLoaderAsyncOperation(std::shared_ptr<ResourceLoader::Request> request)
      : request_(std::move(request)) {}
  std::shared_ptr<ResourceLoader::Request> request_;
};

template <class T>
ResourceLoaderAsyncOperation<T> ResourceLoader::LoadAsync(const std::string& rName, const std::string& ext,
                                                          bool cacheObject) {
  return ResourceLoaderAsyncOperation<T>(loadLater(rName, ext, std::is_base_of_v<engine::Asset, T>, cacheObject));
}

}  // namespace kvlib
