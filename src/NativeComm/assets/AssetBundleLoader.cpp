/*
 * Finds the bundle that a request means and keeps one AssetBundleInfo for each base name in use. A
 * request first waits for the manifest, then resolveBundle() picks the entry that fits the
 * variant, language and country, and the info does the loading. The infos call back into the
 * loader for their dependencies, the queue and the manifest. onUpdate() has to be called again and
 * again, as it alone moves the queued loads on.
 */
#include "NativeComm/assets/AssetBundleLoader.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "NativeComm/BaseCore.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/util/Runtime.h"
#include "base/Log.h"

namespace NativeComm::assets {

AssetBundleLoader::AssetBundleLoader(BaseCore& core) : core_(core) {
  if (core.getPlatform() == NComm::Platform::Other) readOverrides();
}

// A developer's choice of variant, language and country for every request. Without the file, or with a broken one,
// there is none.
void AssetBundleLoader::readOverrides() {
  std::ifstream file(Runtime::get().applicationData() + "/asset_bundle_settings.json");
  if (!file) return;
  std::ostringstream text;
  text << file.rdbuf();
  base::guarded("asset_bundle_settings.json", [&] {
    const Json settings = base::parseJson(text.str());
    const std::string target = core_.getEditorTargetPlatform().value_or("");
    // Keys are a prefix followed by the target's name. A value that is no string is written out as
    // JSON, so both 1 and "1" switch the overrides on; null gives none.
    const auto value = [&](const std::string& prefix) {
      const Json found = settings.get(prefix + target);
      return found.isNull() ? Text() : Text(found.isString() ? found.asString() : base::writeJson(found));
    };
    if (value("over_") != "1") return;
    overrideVariant_ = value("ov_");
    overrideLang_ = value("ol_");
    overrideCountry_ = value("oc_");
  });
}

void AssetBundleLoader::setDefaults(const Text& variant, const Text& lang, const Text& country) {
  defaultVariant_ = variant;
  defaultLang_ = lang;
  defaultCountry_ = country;
}

// --- loading ---

void AssetBundleLoader::loadInternal(const std::string& name, BundleWish wish, AssetBundleInfo::ProgressPtr progress,
                                     Finished onFinished, const AssetBundleInfo* parent) {
  // An override beats what the request asks for; one that is not set leaves the request's value
  // alone.
  if (overrideVariant_) wish.variant = overrideVariant_;
  if (overrideLang_) wish.lang = overrideLang_;
  if (overrideCountry_) wish.country = overrideCountry_;
  if (!manifestInfo_) manifestInfo_ = std::make_shared<AssetBundleManifestInfo>(*this);

  // The callback below may run much later, when the manifest has arrived. This keeps the parent
  // alive until then, since its name is needed for the claim.
  const auto keepParent = parent ? parent->shared_from_this() : nullptr;
  manifestInfo_->addCallbacks(
      [=, this, onFinished = std::move(onFinished)](Text manifestError) {
        if (manifestError) return onFinished(nullptr, manifestError);
        const std::shared_ptr<AssetBundleInfo> info = resolveBundle(name, wish);
        if (!info) return onFinished(nullptr, "Could not resolve asset bundle");
        // The info keeps this callback in its own list, hence the bare pointer: a shared one would
        // make the info hold itself for as long as it waits.
        info->addCallbacks([info = info.get(),
                            onFinished](Text error) { onFinished(error ? nullptr : info->getAssetBundle(), error); },
                           progress, wish, keepParent.get());
      },
      nullptr, wish, nullptr);
}

void AssetBundleLoader::onUpdate() {
  // Loads queued during this loop land in the new list and are looked at in the next call. Those
  // that are not done yet are put back.
  const auto infos = std::exchange(loadRegister_, {});  // a finished load may begin another
  for (const auto& info : infos) {
    try {
      if (!info->checkLoad()) loadRegister_.push_back(info);
    } catch (const std::exception& error) {
      info->fail(error.what());  // whoever waits must hear of it
    }
  }
}

// --- which bundle is meant ---

std::shared_ptr<AssetBundleInfo> AssetBundleLoader::resolveBundle(const std::string& name, const BundleWish& wish) {
  // Found by the base name alone: while the info exists, a request for another variant or language
  // gets the bundle chosen first. A new choice needs an unload before it.
  const auto found = bundleInfo_.find(name);
  if (found != bundleInfo_.end()) return found->second;
  const AssetBundleMeta* meta = chooseMeta(name, wish);
  if (!meta) return nullptr;
  return bundleInfo_[name] = std::make_shared<AssetBundleInfo>(*this, *meta);
}

const AssetBundleMeta* AssetBundleLoader::chooseMeta(const std::string& name, const BundleWish& wish) const {
  std::vector<const AssetBundleMeta*> candidates;
  bool hasVariant = false;  // from then on only those of the wanted variant count
  for (const auto& [fullName, meta] : manifestInfo_->getManifestMeta()) {
    if (meta.name != name) continue;
    // An entry without a variant is taken at once, as is one that fits in variant, language and
    // country; the search ends at whichever comes first.
    if (!meta.variant) return &meta;
    const bool isWanted = meta.variant == wish.variant;
    if (isWanted && meta.lang == wish.lang && meta.country == wish.country) return &meta;
    // The first entry of the wanted variant throws out those gathered before. With the wish hd,
    // de, AT and the entries sd/en, hd/en, hd/de, the list is sd/en, then hd/en, then hd/en and
    // hd/de, and the language decides for hd/de.
    if (isWanted && !std::exchange(hasVariant, true)) candidates.clear();
    if (isWanted || !hasVariant) candidates.push_back(&meta);
  }
  if (candidates.empty()) return nullptr;
  if (!hasVariant) {
    if (candidates.size() == 1) return candidates.front();
    // Nothing has the wanted variant, so the first one in text order stands in: of "sd" and "hd"
    // the entries of "hd" stay.
    const Text first = (*std::min_element(candidates.begin(), candidates.end(), [](const auto* a, const auto* b) {
                         return a->variant < b->variant;
                       }))->variant;
    std::erase_if(candidates, [&](const AssetBundleMeta* meta) { return meta->variant != first; });
  }
  return filterAssetBundlesByLangAndCountry(candidates, wish.lang, wish.country);
}

const AssetBundleMeta* AssetBundleLoader::filterAssetBundlesByLangAndCountry(
    const std::vector<const AssetBundleMeta*>& list, const Text& lang, const Text& country) {
  // A single candidate is taken even if its language doesn't fit.
  if (list.size() == 1) return list.front();
  const auto firstWith = [&](auto fits) -> const AssetBundleMeta* {
    const auto found = std::find_if(list.begin(), list.end(), [&](const AssetBundleMeta* meta) { return fits(*meta); });
    return found == list.end() ? nullptr : *found;
  };
  // Without a wished language the country is not looked at; an entry without a language and plain
  // "en" are equally good, and the first in the list wins.
  if (!lang) {
    return firstWith([](const AssetBundleMeta& meta) { return !meta.lang || (meta.lang == "en" && !meta.country); });
  }
  // Goes from the closest fit to the widest: language and country, language without country,
  // neither. For de and AT, an entry "de" is found in the second step. If there are only de/DE and
  // fr, nothing fits and the request fails.
  const AssetBundleMeta* found = nullptr;
  if (country) found = firstWith([&](const auto& meta) { return meta.lang == lang && meta.country == country; });
  if (!found) found = firstWith([&](const auto& meta) { return meta.lang == lang && !meta.country; });
  if (!found) found = firstWith([](const auto& meta) { return !meta.lang && !meta.country; });
  return found;
}

// --- unloading ---

void AssetBundleLoader::unload(const std::string& name, const AssetBundleInfo* parent, bool force) {
  const auto found = bundleInfo_.find(name);
  if (found == bundleInfo_.end()) {
    // A forced unload of a bundle that nobody loaded is no error.
    if (force) return;
    throw std::runtime_error("'" + name + "' has not been loaded via dep path: " + AssetBundleInfo::DIRECT_REQUEST);
  }
  // Holds the info while it unloads, because it calls back into this class for its dependencies.
  // It leaves the map only when it is really gone; as long as others have claims it stays.
  const std::shared_ptr<AssetBundleInfo> info = found->second;
  if (info->unload(parent, force)) bundleInfo_.erase(name);
}

void AssetBundleLoader::unloadDependency(const std::string& name, const AssetBundleInfo& parent) {
  const auto found = bundleInfo_.find(name);
  // A dependency may lack this parent's claim, for example when it was counted as loaded in a
  // circle. Without the check unload() would throw.
  if (found != bundleInfo_.end() && found->second->isRequestedBy(parent)) unload(name, &parent, false);
}

// --- downloads over mobile data ---

void AssetBundleLoader::checkCellData() {
  // The question is put once nothing else is on its way. If A waits for Wi-Fi while B still loads,
  // this returns at B; when B has finished, setFinished() calls here again and the question comes.
  // Bundles that only wait for their dependencies don't hold it back.
  bool waits = false;
  for (const auto& [name, info] : bundleInfo_) {
    if (!info->hasLoadingStarted()) continue;
    const bool waitsForWifi = info->mustConfirmCellDataDownload();
    // One failed bundle holds the question back until it is loaded anew or unloaded.
    if (info->hasLoadingError()) return;
    if (info->isInLoading() && !waitsForWifi && !info->isInLoadingDependencies()) return;
    waits |= waitsForWifi;
  }
  if (waits && onCellDataConfirmCB_) base::guarded("question about mobile data", onCellDataConfirmCB_);
}

void AssetBundleLoader::askConfirmCellData() { core_.getMisc().askConfirmOnDemand(); }

// None before the first request, which creates the manifest's info.
Text AssetBundleLoader::getQualityTag() const { return manifestInfo_ ? manifestInfo_->getQualityTag() : Text(); }

}  // namespace NativeComm::assets
