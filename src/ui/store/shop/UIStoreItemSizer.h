#pragma once

#include "engine/core/Component.h"

namespace engine {
class GridLayout;
class LayoutElement;
class UiRect;
}  // namespace engine

namespace KTV {

// Makes a shelf as long as the wares that stand on it, in as many rows as it has room for, and as large as they fit.
class UIStoreItemSizer : public engine::Component {
 public:
  void onFrame() override;

 private:
  friend void describe(engine::Type<UIStoreItemSizer>& type);
  engine::UiRect* uiRect_ = nullptr;
  engine::LayoutElement* layoutElement_ = nullptr;
  engine::GridLayout* gridLayoutGroup_ = nullptr;
  int childCount_ = 0;
  float width_ = 0, height_ = 0;  // of the wares' place
};

}  // namespace KTV
