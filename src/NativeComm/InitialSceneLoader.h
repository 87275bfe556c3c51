/*
 * Names one asset bundle, the variant, language and country that go with it, and two lists of
 * further bundles. The shorter constructors delegate to the longest, which alone sets the members.
 */
#pragma once

#include "NativeComm/Types.h"

namespace NativeComm {

// The game's answer to the question which bundle holds the first scene.
struct InitialSceneLoader {
  using Names = std::vector<std::string>;

  InitialSceneLoader(std::string assetBundle, Names ignoreDependencyBundles, Names extractBundles)
      : InitialSceneLoader(std::move(assetBundle), {}, std::move(ignoreDependencyBundles), std::move(extractBundles)) {}
  InitialSceneLoader(std::string assetBundle, Text variant, Names ignoreDependencyBundles, Names extractBundles)
      : InitialSceneLoader(std::move(assetBundle), std::move(variant), {}, {}, std::move(ignoreDependencyBundles),
                           std::move(extractBundles)) {}
  // Takes its arguments by value and moves them on, so a caller that passes temporaries pays for
  // no copy. In the initialisers the names inside std::move are the parameters, not the members.
  InitialSceneLoader(std::string assetBundle, Text variant, Text lang, Text country, Names ignoreDependencyBundles,
                     Names extractBundles)
      : assetBundle(std::move(assetBundle)),
        variant(std::move(variant)),
        lang(std::move(lang)),
        country(std::move(country)),
        ignoreDependencyBundles(std::move(ignoreDependencyBundles)),
        extractBundles(std::move(extractBundles)) {}

  std::string assetBundle;
  Text variant, lang, country;
  Names ignoreDependencyBundles;  // count as loaded
  Names extractBundles;           // go into the bundle cache
};

}  // namespace NativeComm
