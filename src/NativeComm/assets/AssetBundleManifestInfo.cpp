/*
 * Loads two files in turn: the meta data, which says how each bundle is delivered, then the
 * manifest with hashes, sizes and dependencies. Depending on the platform, the meta data comes
 * through a Misc callback or through a file request that checkLoad picks up; both ways lead to
 * onMeta, which starts the manifest. Platform::Other has no meta data step, so onManifest builds
 * the list from the manifest itself. Errors along the way end in fail, and success ends in
 * setFinished.
 */
#include "NativeComm/assets/AssetBundleManifestInfo.h"

#include <limits>
#include <stdexcept>

#include "NativeComm/BaseCore.h"
#include "NativeComm/assets/AssetBundleLoader.h"
#include "NativeComm/components/Data.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/util/Runtime.h"
#include "base/Log.h"

namespace NativeComm::assets {

namespace {

// Both keys begin with two dots. No bundle can have such a name, because the AssetBundleMeta
// constructor throws on more than one dot.
constexpr const char* URL_KEY = "..URL";
constexpr const char* QUALITY_TAG_KEY = "..QT";

// Files that are part of the program itself.
std::string builtIn(const std::string& name) { return Runtime::get().applicationData() + "/resources/" + name; }

AssetBundleMeta readMeta(const std::string& name, const Json& data) {
  const Json* tag = data.find("tag");
  if (!tag) throw std::runtime_error("'tag' of bundle " + name + " is missing");
  const Json crc = data.get("crc");
  // Checked in 64 bits, before the cast below can cut anything off: 4294967296 would become 0,
  // which stands for a checksum that isn't known.
  if (!crc.isNull() && (crc.asInt64() < 0 || crc.asInt64() > std::numeric_limits<uint32_t>::max())) {
    throw std::runtime_error("'crc' of bundle " + name + " is no checksum");
  }
  return AssetBundleMeta(name, components::getText(data, AssetBundleMeta::LOAD_TYPE_KEY),
                         components::findText(data, AssetBundleMeta::LOAD_DEMAND_KEY),
                         data.has(AssetBundleMeta::LOAD_PATCH_KEY),
                         crc.isNull() ? 0 : static_cast<uint32_t>(crc.asInt64()), components::findText(data, "tag"));
}

}  // namespace

// --- what the others ask ---

std::vector<std::string> AssetBundleManifestInfo::getDependencies(const AssetBundleMeta& meta) const {
  // Before the manifest is there, and for a bundle that it doesn't list, the answer is empty and
  // not an error. The hash and the size below follow the same rule.
  const auto* entry = manifest_ ? manifest_->find(meta.fullNameWithHash()) : nullptr;
  return entry ? entry->dependencies : std::vector<std::string>();
}

Text AssetBundleManifestInfo::getAssetBundleHash(const AssetBundleMeta& meta) const {
  const auto* entry = manifest_ ? manifest_->find(meta.fullNameWithHash()) : nullptr;
  return entry ? Text(entry->hash) : Text();
}

int64_t AssetBundleManifestInfo::getSize(const AssetBundleMeta& meta) const {
  const auto* entry = manifest_ ? manifest_->find(meta.fullNameWithHash()) : nullptr;
  return entry ? entry->size : 0;
}

const Text& AssetBundleManifestInfo::getQualityTag() const {
  if (!hasMeta_) throw std::runtime_error("ManifestMeta has not been loaded yet.");
  return qualityTag_;
}

// --- first how each bundle is delivered ---

std::string AssetBundleManifestInfo::getManifestMetaPathInInstallContent() {
  return Runtime::get().installContent() + "/" + AssetBundleMeta::AB_DATA_PATH_NAME + "/" +
         AssetBundleMeta::MANIFEST_META_NAME + ".json";
}

void AssetBundleManifestInfo::load(const BundleWish&, const ProgressPtr&) {
  // Reset on every load, because loadManifest sets it. Otherwise checkLoad would take the meta
  // data of a later load for the manifest.
  inManifest_ = false;
  switch (bundleLoader_.getCore().getPlatform()) {
    case NComm::Platform::Other:
      return loadManifest();
    case NComm::Platform::iOS:
      return loadMetaByMisc(AssetBundleMeta::MANIFEST_META_NAME);
    case NComm::Platform::WSA:
      return loadMetaByMisc(getManifestMetaPathInInstallContent());
    case NComm::Platform::Android:
      return startRequest(FileRequest::read(getManifestMetaPathInInstallContent(), {}));
    default:
      return startRequest(FileRequest::read(builtIn(AssetBundleMeta::MANIFEST_META_NAME), {}));
  }
}

void AssetBundleManifestInfo::loadMetaByMisc(const std::string& name) {
  // The callback holds this shared pointer, so the object is still there when the answer comes,
  // however late.
  const auto self = std::static_pointer_cast<AssetBundleManifestInfo>(shared_from_this());
  bundleLoader_.getCore().getMisc().loadAssetData(name, true, [self](Text content, Text error) {
    if (content && !content->empty()) {
      self->onMeta(*content);
    } else {
      self->fail("Error loading manifest meta data via Misc.loadAssetData: " + error.value_or(""));
    }
  });
}

void AssetBundleManifestInfo::onMeta(const std::string& text) {
  // What parseMeta throws turns into a failed load here. The return after fail keeps the manifest
  // from being requested for a list that couldn't be read.
  try {
    parseMeta(text);
  } catch (const std::exception& error) {
    fail(error.what());
    return;
  }
  loadManifest();
}

void AssetBundleManifestInfo::parseMeta(const std::string& text) {
  const Json meta = base::parseJson(text);
  manifestMeta_.clear();
  for (const Json::Entry& entry : meta.entries()) {
    if (entry.key == URL_KEY || entry.key == QUALITY_TAG_KEY) continue;
    AssetBundleMeta bundle = readMeta(entry.key, entry.value);
    // The key leaves out the hash: "menu_<32 digits>.hd" is stored as "menu.hd", the form in which
    // bundles are asked for.
    manifestMeta_[bundle.fullName()] = std::move(bundle);
  }
  bundlesBaseUrl_ = components::findText(meta, URL_KEY).value_or("");
  qualityTag_ = components::findText(meta, QUALITY_TAG_KEY);
  // Set last, so that a run that throws on a bad entry doesn't mark the list as loaded.
  hasMeta_ = true;
}

// --- then the manifest ---

std::string AssetBundleManifestInfo::getGeneratedManifestBundlePath() const {
  // The folder and the file in it both bear the target's name, so "Android" gives
  // ".../Android/Android".
  const std::string target = bundleLoader_.getCore().getEditorTargetPlatform().value_or("");
  return AssetBundleMeta::getGeneratedAssetBundlesPath() + "/" + target + "/" + target;
}

void AssetBundleManifestInfo::loadManifest() {
  const bool isOther = bundleLoader_.getCore().getPlatform() == NComm::Platform::Other;
  // Has to come before the path is built, since getGeneratedManifestBundlePath turns a missing
  // target into an empty name.
  if (isOther && !bundleLoader_.getCore().getEditorTargetPlatform()) {
    fail(
        "EditorTargetPlatform not set. If want to test the AssetBundles in the editor call "
        "Core::setEditorTargetPlatform before initCore()");
    return;
  }
  inManifest_ = true;
  startRequest(
      FileRequest::read(isOther ? getGeneratedManifestBundlePath() : builtIn(AssetBundleMeta::MANIFEST_NAME), {}));
}

bool AssetBundleManifestInfo::checkLoad() {
  // The finished request is taken out first, because onMeta may start the next one before this
  // method returns.
  const std::unique_ptr<FileRequest> request = takeDoneRequest();
  if (!request) return false;
  std::string bytes = request->takeBytes();
  if (inManifest_) {
    onManifest(std::move(bytes));
  } else if (!bytes.empty()) {
    onMeta(bytes);
  } else {
    fail(bundleLoader_.getCore().getPlatform() == NComm::Platform::Android ? "Error loading manifest meta data via Web"
                                                                           : "Error loading manifest meta data");
  }
  return true;
}

void AssetBundleManifestInfo::onManifest(std::string bytes) {
  const bool isOther = bundleLoader_.getCore().getPlatform() == NComm::Platform::Other;
  if (bytes.empty() && !isOther) return fail("Error loading manifest bytes");
  Bundle bundle;
  base::guarded("manifest", [&] { bundle = std::make_shared<AssetBundle>(std::move(bytes)); });
  if (!bundle) return fail("Error loading manifest bundle");
  // Text that can't be parsed throws inside emplace and leaves manifest_ empty, so the one check
  // below covers both a missing asset and an unreadable one.
  base::guarded("manifest", [&] {
    if (const auto text = bundle->load(AssetBundleManifest::ASSET_NAME)) manifest_.emplace(*text);
  });
  if (!manifest_) return fail("Error loading manifest bundle asset");

  // Cached files are named after their hashes, so this is the list of those that cleanCache lets
  // stay.
  std::vector<std::string> hashes;
  for (const auto& [name, entry] : manifest_->bundles()) {
    hashes.push_back(entry.hash);
    if (!isOther) continue;
    // Stands in for the meta data that this platform doesn't load: every bundle in the manifest
    // counts as internal, with no checksum or tag.
    AssetBundleMeta meta(name, AssetBundleMeta::LOAD_TYPE_INTERNAL, {}, false, 0, {});
    manifestMeta_[meta.fullName()] = std::move(meta);
    hasMeta_ = true;
  }
  if (!isOther) FileRequest::cleanCache(std::move(hashes));  // of earlier versions
  setFinished(std::move(bundle), {});
}

bool AssetBundleManifestInfo::unload(const AssetBundleInfo* parent, bool force) {
  // The lists stay for as long as the base class answers false.
  if (!AssetBundleInfo::unload(parent, force)) return false;
  manifestMeta_.clear();
  manifest_.reset();
  // The quality tag keeps its text, but getQualityTag throws again until the next load has set
  // this flag.
  hasMeta_ = false;
  return true;
}

}  // namespace NativeComm::assets
