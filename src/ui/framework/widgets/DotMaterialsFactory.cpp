/*
 * Keeps a pool of copies of one material, making a new copy only when none is free.
 */
#include "ui/framework/widgets/DotMaterialsFactory.h"

#include "engine/core/Type.h"
#include "engine/render/Material.h"

namespace KTV {

void describe(engine::Type<DotMaterialsFactory>& type) {
  type.field("dotMaterialTemplate", &DotMaterialsFactory::dotMaterialTemplate_).required();
}
static engine::Registered<DotMaterialsFactory> registered;

DotMaterialsFactory::DotMaterialsFactory() = default;
DotMaterialsFactory::~DotMaterialsFactory() = default;

engine::Material* DotMaterialsFactory::GetDotMaterial() {
  // materials_ owns every copy for the factory's life; the queue only lists the free ones.
  if (materialQueue_.empty()) return materials_.emplace_back(dotMaterialTemplate_->copy()).get();
  engine::Material* free = materialQueue_.front();
  materialQueue_.pop_front();
  return free;
}

void DotMaterialsFactory::Release(engine::Material* dotMaterial) {
  // Hand back each loan once, or two borrowers would get the same material.
  if (dotMaterial) materialQueue_.push_back(dotMaterial);
}

}  // namespace KTV
