#pragma once

#include <vector>

#include "GCore/core/RejimManager.h"
#include "engine/core/Asset.h"
#include "engine/core/Math.h"

namespace KTV {

struct RejimToColor {
  kvlib::RejimManager::RejimiType rejimiType = kvlib::RejimManager::RejimiType::Campaign;
  engine::Color color;
};

// Each way to fight has its colour.
class RejimColorData : public engine::Asset {
 public:
  engine::Color GetRejimColor(kvlib::RejimManager::RejimiType type) const;  // black when it has none

 private:
  friend void describe(engine::Type<RejimColorData>& type);
  std::vector<RejimToColor> rejimToColorData_;
};

}  // namespace KTV
