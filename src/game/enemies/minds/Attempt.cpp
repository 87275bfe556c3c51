/*
 * Logs a failing asset once per handle: the same index with another generation is logged anew.
 */
#include "game/enemies/minds/Attempt.h"

#include <set>

#include "base/Log.h"

namespace KTV {

void logFailure(const engine::Asset& asset) noexcept {
  // Never destroyed, so calls during program exit can still use it.
  static std::set<std::pair<uint32_t, uint32_t>>& known = *new std::set<std::pair<uint32_t, uint32_t>>;
  if (known.emplace(asset.handle().index, asset.handle().generation).second) {
    base::Log::exception("'@" + asset.name() + "'", typeid(asset));
  }
}

}  // namespace KTV
