#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace engine {
class GridLayout;
class LayoutElement;
}  // namespace engine

namespace KTV {

// Makes a section as wide as its cards in two rows.
class UIInventorySectionSizer : public engine::Component {
 public:
  void onFrame() override;

 private:
  friend void describe(engine::Type<UIInventorySectionSizer>& type);
  engine::UiRect* uiRect_ = nullptr;
  engine::LayoutElement* layoutElement_ = nullptr;
  engine::GridLayout* gridLayoutGroup_ = nullptr;
  int childCount_ = 0;
};

}  // namespace KTV
