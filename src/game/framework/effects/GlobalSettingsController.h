#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Math.h"

namespace KTV {

// Whether blood has another colour than usual, and which.
class GlobalSettingsController : public engine::Asset {
 public:
  bool EnableOverrideBloodColor() const { return enableOverrideBloodColor_; }
  engine::Color OverrideBloodMaterialColor() const { return overrideBloodMaterialColor_; }

 private:
  friend void describe(engine::Type<GlobalSettingsController>& type);
  bool enableOverrideBloodColor_ = false;
  engine::Color overrideBloodMaterialColor_;
};

}  // namespace KTV
