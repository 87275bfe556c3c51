#pragma once

#include "engine/core/Component.h"

namespace engine {
class GridLayout;
}  // namespace engine

namespace KTV {

// Spreads the cards of its grid over all the shelves that are in sight, from edge to edge.
class UIInventoryShelves : public engine::Component {
 public:
  void onFrame() override;

 private:
  friend void describe(engine::Type<UIInventoryShelves>& type);
  engine::GridLayout* grid_ = nullptr;
};

}  // namespace KTV
