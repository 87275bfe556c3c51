#pragma once

#include <deque>
#include <memory>

#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace KTV {

// Lends the materials by which pictures flash: one for each group that flashes now.
class DotMaterialsFactory : public engine::Asset {
 public:
  engine::Material* GetDotMaterial();
  void Release(engine::Material* dotMaterial);  // may be none
  int Free() const { return static_cast<int>(materialQueue_.size()); }

  DotMaterialsFactory();
  ~DotMaterialsFactory() override;

 private:
  friend void describe(engine::Type<DotMaterialsFactory>& type);
  engine::Material* dotMaterialTemplate_ = nullptr;
  std::deque<engine::Material*> materialQueue_;
  std::vector<std::unique_ptr<engine::Material>> materials_;
};

}  // namespace KTV
