#pragma once

#include "engine/core/Component.h"

namespace engine {
class GridLayout;
}  // namespace engine

namespace KTV {

// Sets the cards of its grid out over the whole wall, as large as all of them find room, and puts the shelves below
// them.
class UIInventoryShelves : public engine::Component {
 public:
  void onFrame() override;

 private:
  friend void describe(engine::Type<UIInventoryShelves>& type);
  engine::GridLayout* grid_ = nullptr;
  engine::Object *wall_ = nullptr, *shelves_ = nullptr;
};

}  // namespace KTV
