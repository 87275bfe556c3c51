#include "ui/chests_cards/cards/UIInventoryShelves.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Type.h"
#include "engine/ui/LayoutGroup.h"

namespace KTV {

constexpr float LEAST_GAP = 48, WIDEST_GAP = 360;

void describe(engine::Type<UIInventoryShelves>& type) {
  type.field("grid", &UIInventoryShelves::grid_).fromOwnObject().required();
}
static engine::Registered<UIInventoryShelves> registered;

void UIInventoryShelves::onFrame() {
  const engine::Vec2 cell = grid_->cell(), spacing = grid_->spacing();
  const engine::Padding padding = grid_->padding();
  const float width = grid_->rect().width() - padding.along(engine::Axis::Horizontal);
  const float height = grid_->rect().height() - padding.top;  // the last shelf may lie under a tablet's home bar
  const auto count = static_cast<float>(grid_->object().children().size());
  const float shelves = std::max(1.0f, std::floor((height + spacing.y) / (cell.y + spacing.y)));
  const float fewest = std::ceil((width + WIDEST_GAP) / (cell.x + WIDEST_GAP));
  const float most = std::max(2.0f, std::floor((width + LEAST_GAP) / (cell.x + LEAST_GAP)));
  const float columns = std::min(std::max(std::ceil(count / shelves), fewest), most);
  const float gap = std::max(0.0f, (width - columns * cell.x) / (columns - 1));
  if (std::abs(gap - spacing.x) > 0.5f) grid_->setSpacing({gap, spacing.y});
}

}  // namespace KTV
