#pragma once

#include "engine/core/Asset.h"

namespace KTV {

// Logs what is being thrown, once for each asset: it may fail in every frame.
void logFailure(const engine::Asset& asset) noexcept;

// Runs what content made of an enemy's mind. When it fails, the enemy goes on without it.
template <class F>
bool attempt(const engine::Asset& asset, F&& call) noexcept {
  try {
    call();
    return true;
  } catch (...) {
    logFailure(asset);
    return false;
  }
}

}  // namespace KTV
