/*
 * Takes one bundle from its first request to its unloading. addCallbacks() notes who asks and
 * begins the load: first the dependencies, then the bundle's own bytes from the web, the installed
 * content or an asset pack of the store. startRequest() puts the info into the loader's queue, and
 * checkLoad() turns the finished request into a bundle. Success and failure both end in
 * setFinished(), which tells everybody who waits. unload() takes claims back and lets go of the
 * bundle when none is left or when forced.
 */
#include "NativeComm/assets/AssetBundleInfo.h"

#include <algorithm>
#include <stdexcept>

#include "NativeComm/BaseCore.h"
#include "NativeComm/assets/AssetBundleLoader.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/util/Runtime.h"
#include "base/Log.h"
#include "base/Rounding.h"

namespace NativeComm::assets {

namespace {

bool contains(const std::vector<std::string>& names, const std::string& name) {
  return std::find(names.begin(), names.end(), name) != names.end();
}

}  // namespace

// --- requests ---

void AssetBundleInfo::addCallbacks(Loaded loaded, ProgressPtr progress, const BundleWish& wish,
                                   const AssetBundleInfo* parent) {
  // The claim is noted before anything else, so it also stands when the load fails later. It is a
  // set: a requester that asks twice has one claim, and one unload() takes it back.
  parentDependencies_.insert(parent ? parent->meta_.name : DIRECT_REQUEST);
  // The mark lasts until unload() lets the bundle go, so later requests count it as loaded too,
  // even if their wish doesn't ignore it.
  if (contains(wish.ignoreDependencyBundles, meta_.name)) isNoneLoaded_ = true;
  if (bundle_ || isNoneLoaded_) {
    loaded({});
    return;
  }
  loadedCBs_.push_back(std::move(loaded));
  if (progress) progressCBs_.push_back(progress);
  // Whoever comes during a load just waits for its end; the wish of the first request decides how
  // it is done.
  if (inLoading_) return;
  // Set before load(), which may finish within the call, as for LOAD_TYPE_NONE. Set afterwards,
  // inLoading_ would stay true and no later request could begin a load.
  inLoading_ = true;
  loadingStarted_ = true;
  hadLoadingError_ = false;
  try {
    load(wish, progress);
  } catch (const std::exception& error) {  // a name in the manifest that can't be read
    fail(error.what());
  }
}

void AssetBundleInfo::setFinished(Bundle bundle, Text error) {
  const auto keep = shared_from_this();  // a callback may unload this bundle
  bundle_ = std::move(bundle);
  // The state is settled before the callbacks run: one that asks again after an error finds
  // inLoading_ false and begins a new load.
  inLoading_ = false;
  waitingForWifi_ = false;
  hadLoadingError_ = error.has_value();
  progressCBs_.clear();
  // The list is emptied first, so a callback that asks again adds to the new list and doesn't
  // disturb this loop.
  for (const Loaded& loaded : std::exchange(loadedCBs_, {})) {
    base::guarded("bundle '" + meta_.fullName() + "'", [&] { loaded(error); });
  }
  // This load may have been the last one that held back the question about mobile data.
  if (!error) bundleLoader_.checkCellData();
}

void AssetBundleInfo::reportProgress(int percent) {
  // A copy, because a listener may end this load, and setFinished() clears the list.
  const auto listeners = progressCBs_;
  for (const ProgressPtr& progress : listeners) {
    base::guarded("bundle progress", [&] { progress->updateProgress(percent); });
  }
}

// --- loading: first what it needs, then itself ---

void AssetBundleInfo::load(const BundleWish& wish, const ProgressPtr& progress) {
  const std::vector<std::string> dependencies = bundleLoader_.getManifestInfo().getDependencies(meta_);
  if (dependencies.empty()) {
    loadItself(wish);
  } else {
    loadDependencies(dependencies, wish, progress);
  }
}

// The wish is taken by value: the name added to neededFor goes down to the dependencies and
// doesn't touch the caller's wish.
void AssetBundleInfo::loadDependencies(const std::vector<std::string>& names, BundleWish wish,
                                       const ProgressPtr& progress) {
  inLoadingDependencies_ = true;
  wish.neededFor.push_back(meta_.name);
  // Begins with the full number, since an answer may come within the loop below. With three names
  // it goes 3, 2, 1, 0, and the last answer begins loadItself(). An error at 2 sets it to 0 and
  // fails this bundle once; answers after that are passed over.
  const auto left = std::make_shared<size_t>(names.size());  // 0 also after an error
  const auto onLoaded = [self = shared_from_this(), left, wish](Bundle, Text error) {
    if (*left == 0) return;
    *left = error ? 0 : *left - 1;
    if (*left > 0) return;
    self->inLoadingDependencies_ = false;
    if (error) {
      self->setFinished(nullptr, error);
    } else {
      self->loadItself(wish);
    }
  };
  for (const std::string& each : names) {
    const std::string name = AssetBundleMeta(each).name;
    // If A needs B and B needs A, B is loaded with neededFor [A] and adds itself. It then finds A
    // in the list, counts it as there and loads itself, after which A follows. Otherwise each
    // would wait for the other.
    if (contains(wish.neededFor, name)) {  // in a circle one has to be the first
      onLoaded(nullptr, {});
    } else {
      bundleLoader_.loadInternal(name, wish, progress ? std::make_shared<AssetBundleProgress>(*progress) : nullptr,
                                 onLoaded, this);
    }
  }
}

void AssetBundleInfo::loadItself(const BundleWish& wish) {
  if (meta_.deployType == AssetBundleMeta::LOAD_TYPE_WEB) {
    loadFromWeb();
  } else if (meta_.deployType == AssetBundleMeta::LOAD_TYPE_DEMAND &&
             meta_.demandMethod != AssetBundleMeta::LOAD_DEMAND_INSTALL_TIME) {
    // Packs with the install-time method don't come here; they are read like installed files by
    // loadInternal().
    loadAssetPack();
  } else if (meta_.deployType == AssetBundleMeta::LOAD_TYPE_NONE) {
    isNoneLoaded_ = true;
    // Ends without a bundle and without an error, so requesters must expect a null bundle after a
    // success.
    setFinished(nullptr, {});
  } else {
    loadInternal(wish);
  }
}

void AssetBundleInfo::startRequest(std::unique_ptr<FileRequest> request) {
  request_ = std::move(request);
  bundleLoader_.addToQueue(shared_from_this());
}

void AssetBundleInfo::loadFromWeb() {
  const AssetBundleManifestInfo& manifest = bundleLoader_.getManifestInfo();
  // The two flags steer checkLoad(): isWebRequest_ lets it report percents and pass the request's
  // own error on, and noProgressReport_ holds the percents back.
  isWebRequest_ = true;
  noProgressReport_ = false;
  startRequest(FileRequest::download(manifest.getBundlesBaseUrl() + "/" + meta_.fullNameWithHash(),
                                     {manifest.getAssetBundleHash(meta_), meta_.crc}, manifest.getSize(meta_)));
}

void AssetBundleInfo::loadInternal(const BundleWish& wish) {
  const NComm::Platform platform = bundleLoader_.getCore().getPlatform();
  const std::string folder = Runtime::get().installContent() + "/" + AssetBundleMeta::AB_DATA_PATH_NAME + "/";
  const Text hash = bundleLoader_.getManifestInfo().getAssetBundleHash(meta_);
  std::string path = folder + meta_.fullNameWithHash();
  // Set anew for each load, because the value of an earlier attempt may still be there.
  isWebRequest_ = false;
  switch (platform) {
    case NComm::Platform::iOS:
      path = "res://" + meta_.fullName() + "_" + meta_.tag.value_or("");
      break;
    case NComm::Platform::WSA:
      // Made of the base name and the tag, without a hash: "ui" with the tag "x" gives
      // "ui.x.bundle", without a tag "ui.bundle".
      path = folder + meta_.name + (meta_.tag ? "." + *meta_.tag : "") + ".bundle";
      break;
    case NComm::Platform::Android:
      // Handled as a web request for the sake of the error text, but without percents.
      isWebRequest_ = true;
      noProgressReport_ = true;
      path += ".obb";
      if (contains(wish.extractBundles, meta_.name)) {
        startRequest(FileRequest::extract(path, {meta_.hash}));
      } else {
        startRequest(FileRequest::read(path, {hash}));
      }
      return;
    case NComm::Platform::Other:  // a developer's own build
      path = AssetBundleMeta::getGeneratedAssetBundlesPath() + "/" +
             bundleLoader_.getCore().getEditorTargetPlatform().value_or("") + "/" + meta_.fullNameWithHash();
      // Neither hash nor checksum is handed over here, unlike in the other cases.
      startRequest(FileRequest::read(path, {}));
      return;
    case NComm::Platform::ThirdParty:
      if (bundleLoader_.getCore().isPlatformWeb()) {
        isWebRequest_ = true;
        noProgressReport_ = false;
        startRequest(FileRequest::extract(path, {hash, meta_.crc}));
        return;
      }
      break;
    default:
      break;
  }
  startRequest(FileRequest::read(path, {hash, meta_.crc}));
}

// --- asset packs of the store ---

std::string AssetBundleInfo::packTag() const {
  // Loading and unloading both name the pack by this, so it must give the same text each time.
  // With name "ui", tag "t" and variant "hd" the Android form is the prefix followed by "t_ui_hd".
  const std::string tag = meta_.tag.value_or("");
  if (bundleLoader_.getCore().getPlatform() == NComm::Platform::Android && !hasLegacyDelivery()) {
    return AssetBundleMeta::ANDROID_ON_DEMAND_ASSET_PREFIX + tag + "_" + meta_.name +
           (meta_.variant ? "_" + *meta_.variant : "");
  }
  return meta_.fullName() + "_" + tag;
}

void AssetBundleInfo::loadAssetPack() {
  // The path is still there when the pack arrived earlier but its file could not be opened. A new
  // attempt then opens it again without asking the store.
  if (onDemandPath_) {
    openAssetPack();
    return;
  }
  const auto self = shared_from_this();
  bundleLoader_.getCore().getMisc().loadOnDemandAsset(
      packTag(), meta_.isPatch,
      [self](int progress, bool waitingForWiFi) {
        // While the pack waits for Wi-Fi no percents are reported; the loader checks instead
        // whether it is time to ask about mobile data.
        self->waitingForWifi_ = waitingForWiFi;
        if (waitingForWiFi) {
          self->bundleLoader_.checkCellData();
        } else {
          self->reportProgress(progress);
        }
      },
      [self](Text path, Text error) {
        self->waitingForWifi_ = false;
        if (!path) return self->fail(error.value_or("The asset pack did not arrive"));
        self->onDemandPath_ = std::move(path);
        // Noted only once the pack has arrived, so that unload() gives back nothing that never
        // came.
        self->mustUnloadOnDemandResource_ = true;
        self->openAssetPack();
      });
}

void AssetBundleInfo::openAssetPack() {
  std::string path = *onDemandPath_;
  const NComm::Platform platform = bundleLoader_.getCore().getPlatform();
  if (platform == NComm::Platform::Android && !hasLegacyDelivery()) {
    path += "/" + std::string(AssetBundleMeta::AB_DATA_PATH_NAME) + "/" + meta_.fullNameWithHash() + ".obb";
  } else if (platform == NComm::Platform::iOS) {
    path = "res://" + path;
  }
  // Opening the fetched file reports no percents; those of the pack came from the store's
  // callback.
  isWebRequest_ = false;
  startRequest(FileRequest::read(path, {bundleLoader_.getManifestInfo().getAssetBundleHash(meta_), meta_.crc}));
}

// --- once a frame ---

std::unique_ptr<FileRequest> AssetBundleInfo::takeDoneRequest() {
  // A finished request is moved out, which leaves request_ empty for the next load. A running one
  // stays, and checkLoad() reads its fraction.
  return request_ && request_->isDone() ? std::move(request_) : nullptr;
}

bool AssetBundleInfo::checkLoad() {
  const std::unique_ptr<FileRequest> request = takeDoneRequest();
  if (!request) {
    // A fraction of 0.256 is reported as 26.
    if (isWebRequest_ && !noProgressReport_) reportProgress(base::roundEven(request_->fraction() * 100.0f));
    return false;
  }
  Text error = request->error();
  Bundle bundle;
  if (!error) {
    // The constructor throws when the bytes are no whole bundle. `bundle` then stays null, and the
    // next line makes that an error.
    base::guarded("bundle '" + meta_.fullName() + "'",
                  [&] { bundle = std::make_shared<AssetBundle>(request->takeBytes()); });
    if (!bundle) error = "dlh.assetBundle is null";
  }
  if (!error) {
    setFinished(std::move(bundle), {});
  } else if (isWebRequest_) {
    fail("Could not load AssetBundle '" + meta_.fullName() + "'. Error: " + *error);
  } else {
    // The cause goes to the log alone; those who wait get the general text below.
    base::Log::error("bundle '" + meta_.fullName() + "': " + *error);
    fail("Could not load internal AssetBundle '" + meta_.fullName() + "'");
  }
  return true;
}

// --- unloading ---

bool AssetBundleInfo::unload(const AssetBundleInfo* parent, bool force) {
  if (!force) {
    const std::string requester = parent ? parent->meta_.name : DIRECT_REQUEST;
    // With claims of ".." and "menu", the game's unload leaves "menu" and returns false; the one
    // by "menu" then goes on and frees the bundle. A forced unload doesn't look at claims at all.
    if (!parentDependencies_.erase(requester)) {
      throw std::runtime_error("'" + meta_.name + "' has not been loaded via dep path: " + requester);
    }
    if (!parentDependencies_.empty()) return false;
  }
  // The exchange makes sure that a fetched pack is given back once. Its path is forgotten too, so
  // the next load has to ask the store again.
  if (std::exchange(mustUnloadOnDemandResource_, false)) {
    onDemandPath_.reset();
    bundleLoader_.getCore().getMisc().unloadOnDemandAsset(packTag(), meta_.isPatch);
  }
  // Drops this object's share only; a requester that still holds the Bundle can go on using it.
  bundle_.reset();
  isNoneLoaded_ = false;
  // Takes back the claims that loadDependencies() made in this bundle's name. A bundle that lists
  // itself is passed over, as it is being unloaded already.
  for (const std::string& each : bundleLoader_.getManifestInfo().getDependencies(meta_)) {
    const std::string name = AssetBundleMeta(each).name;
    if (name != meta_.name) bundleLoader_.unloadDependency(name, *this);
  }
  return true;
}

}  // namespace NativeComm::assets
