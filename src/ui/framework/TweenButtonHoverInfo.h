#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Object.h"

namespace KTV {

// The button under the pointer.
class TweenButtonHoverInfo : public engine::Asset {
 public:
  engine::Object* HoveredButton() const { return hoveredButton_.get(); }  // or none
  void SetHoveredButton(engine::Object* button) { hoveredButton_ = button; }

 private:
  base::Ref<engine::Object> hoveredButton_;
};

}  // namespace KTV
