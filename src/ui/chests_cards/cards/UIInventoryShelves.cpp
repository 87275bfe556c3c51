/*
 * Picks, every frame, the column count that gives the grid's cards the best use of the wall, then
 * sets the column gap, the grid's width and its scale, and moves the shelves to match. The search
 * tries each count from one column up to one per card. No result is kept between frames, so a
 * changed card count or wall size is taken up on the next one.
 */
#include "ui/chests_cards/cards/UIInventoryShelves.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/ui/LayoutGroup.h"

namespace KTV {

constexpr float LEAST_GAP = 48, SHELF_EDGE = 30;
constexpr float LEAST_SCALE = 0.999f;  // the numbers on smaller cards can't be read

void describe(engine::Type<UIInventoryShelves>& type) {
  using T = UIInventoryShelves;
  type.field("grid", &T::grid_).fromOwnObject().required();
  type.field("wall", &T::wall_).required();
  type.field("shelves", &T::shelves_).required();
}
static engine::Registered<UIInventoryShelves> registered;

void UIInventoryShelves::onFrame() {
  const int count = static_cast<int>(grid_->object().children().size());
  const engine::Vec2 cell = grid_->cell(), origin = grid_->rect().anchoredPosition();
  const float rowGap = grid_->spacing().y;
  const engine::UiRect& wall = engine::UiRect::of(*wall_);
  const engine::Edges& covered = wall.covered();
  const float width = wall.size().x - covered.low.x - covered.high.x - 2 * origin.x;
  const float height = wall.size().y - covered.low.y - covered.high.y + origin.y - SHELF_EDGE;
  const auto lengthOf = [](int cells, float size, float gap) { return static_cast<float>(cells) * (size + gap) - gap; };
  int columns = 0;
  float scale = 1, best = 0;
  for (int across = 1; across <= count; ++across) {
    // Rounded up to whole rows: 10 cards in 4 columns give 13 / 4 = 3 rows.
    const float high = lengthOf((count + across - 1) / across, cell.y, rowGap);
    const float fits = std::min(width / lengthOf(across, cell.x, LEAST_GAP), height / high);
    // Large cards, and no empty shelf; those that are too small only where there is no other way.
    const float worth = fits < LEAST_SCALE ? fits : fits * fits * high;
    if (worth <= best) continue;
    best = worth;
    columns = across;
    scale = fits;
  }
  // With no cards, or no room left on the wall, the grid stays as it was.
  if (columns == 0) return;
  // The spare width goes between the columns: 1000 wide at scale 1 with 4 cells of 200 leaves 200
  // / 3, about 67. For a single column, max keeps the divisor from being zero.
  const float gap =
      (width / scale - static_cast<float>(columns) * cell.x) / static_cast<float>(std::max(1, columns - 1));
  if (grid_->spacing().x != gap) grid_->setSpacing({gap, rowGap});
  // Divided by the scale, because the scale set next brings it back to the wall's free width.
  grid_->rect().setWidth(width / scale);
  grid_->object().setScale(scale);
  float below = cell.y;
  for (const auto& shelf : shelves_->children()) {
    engine::UiRect& board = engine::UiRect::of(*shelf);
    // The rows are counted in the grid's unscaled units, so the scale is applied here.
    board.setAnchoredPosition({board.anchoredPosition().x, -below * scale});
    below += cell.y + rowGap;
  }
}

}  // namespace KTV
