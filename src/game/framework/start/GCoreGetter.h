#pragma once

#include "engine/core/Asset.h"

namespace kvlib {
class GCore;
}

namespace KTV {

// Gives the game core to things that are put together in content.
class GCoreGetter : public engine::Asset {
 public:
  virtual kvlib::GCore& GCore() const;
};

}  // namespace KTV
