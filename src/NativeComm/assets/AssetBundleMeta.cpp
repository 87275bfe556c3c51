/*
 * Takes a bundle name apart and puts it together again. The first constructor parses, the second
 * builds on it and adds how the bundle is delivered, and the third takes finished parts without
 * checking them. The name methods share suffix(), so the forms with and without the hash differ in
 * nothing else.
 */
#include "NativeComm/assets/AssetBundleMeta.h"

#include <algorithm>
#include <stdexcept>

#include "NativeComm/util/Runtime.h"

namespace NativeComm::assets {

namespace {

constexpr size_t HASH_LENGTH = 32;

}  // namespace

AssetBundleMeta::AssetBundleMeta(const std::string& bundleName) {
  if (std::count(bundleName.begin(), bundleName.end(), '.') > 1) {
    throw std::runtime_error("Could not parse bundle name. Must have 1 dot only in: " + bundleName);
  }
  const size_t dot = bundleName.find('.');
  name = bundleName.substr(0, dot);
  const size_t underscore = name.rfind('_');
  // What follows the last underscore is a hash only if it is exactly 32 characters long, so
  // "main_menu" stays whole. An underscore at the very start doesn't count, as no name would be
  // left before it.
  if (underscore != std::string::npos && underscore > 0 && name.size() - underscore - 1 == HASH_LENGTH) {
    hash = name.substr(underscore + 1);
    name.resize(underscore);
  }
  if (dot == std::string::npos) return;

  // "variant-la" or "variant-la_CO"; a suffix of any other form is a variant as a whole.
  const std::string suffix = bundleName.substr(dot + 1);
  const size_t dash = suffix.rfind('-');
  const std::string place = dash == std::string::npos ? "" : suffix.substr(dash + 1);
  // "hd-de" gives variant "hd" and language "de"; "hd-pt_BR" adds the country "BR". In "hd-high"
  // the last part has four characters, so all of it is the variant.
  if (place.size() == 2 && place.find('_') == std::string::npos) {
    lang = place;
  } else if (place.size() == 5 && place.find('_') == 2 && place.rfind('_') == 2) {
    lang = place.substr(0, 2);
    country = place.substr(3);
  }
  // A language is found only behind a dash, so dash is a valid position whenever lang is set.
  variant = lang ? suffix.substr(0, dash) : suffix;
}

AssetBundleMeta::AssetBundleMeta(const std::string& bundleName, std::string deployType, Text demandMethod, bool isPatch,
                                 uint32_t crc, Text tag)
    : AssetBundleMeta(bundleName) {
  this->deployType = std::move(deployType);
  this->demandMethod = std::move(demandMethod);
  this->isPatch = isPatch;
  this->crc = crc;
  this->tag = std::move(tag);
}

AssetBundleMeta::AssetBundleMeta(std::string name, Text hash, Text variant, Text lang, Text country)
    : name(std::move(name)),
      hash(std::move(hash)),
      variant(std::move(variant)),
      lang(std::move(lang)),
      country(std::move(country)) {}

std::string AssetBundleMeta::suffix() const {
  return (variant ? "." + *variant : "") + (lang ? "-" + *lang : "") + (country ? "_" + *country : "");
}

std::string AssetBundleMeta::fullName() const { return name + suffix(); }
std::string AssetBundleMeta::fullNameWithHash() const { return name + (hash ? "_" + *hash : "") + suffix(); }
std::string AssetBundleMeta::manifestName() const { return fullName() + ".manifest"; }

std::string AssetBundleMeta::getGeneratedAssetBundlesPath() {
  return Runtime::get().applicationData() + "/../AssetBundles";
}

}  // namespace NativeComm::assets
