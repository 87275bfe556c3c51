#include "ui/store/shop/UIStoreItemSizer.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"

namespace KTV {

constexpr float COUNTER_EDGE = 92;

void describe(engine::Type<UIStoreItemSizer>& type) {
  using T = UIStoreItemSizer;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("layoutElement", &T::layoutElement_).fromOwnObject().required();
  type.field("gridLayoutGroup", &T::gridLayoutGroup_).required();
}
static engine::Registered<UIStoreItemSizer> registered;

// Whatever height another row doesn't fill, these grow into, but not over the edge of the counter below them.
void UIStoreItemSizer::onFrame() {
  const engine::Vec2 cell = gridLayoutGroup_->cell(), spacing = gridLayoutGroup_->spacing();
  const auto& wares = gridLayoutGroup_->object().children();
  const auto count = static_cast<int>(std::count_if(
      wares.begin(), wares.end(), [](const auto& each) { return each->isActiveSelf() && !each->isDestroyed(); }));
  const float height = gridLayoutGroup_->rect().height();
  const bool isAsSet = gridLayoutGroup_->rect().width() == width_;  // a notch counts until the shelf has its own place
  const int rows = std::max(1, static_cast<int>((height + spacing.y) / (cell.y + spacing.y)));
  if (count == childCount_ && height == height_ && isAsSet) return;
  childCount_ = count;
  height_ = height;
  const auto lengthOf = [](int cells, float size, float gap) { return static_cast<float>(cells) * (size + gap) - gap; };
  const float scale = std::max(1.0f, (height - COUNTER_EDGE) / lengthOf(rows, cell.y, spacing.y));
  const float width = lengthOf(std::max((count + rows - 1) / rows, 1), cell.x, spacing.x);
  gridLayoutGroup_->rect().setWidth(width);
  width_ = gridLayoutGroup_->rect().width();
  gridLayoutGroup_->object().setScale(scale);
  layoutElement_->setMinWidth(width * scale);
  layoutElement_->setPreferredWidth(width * scale);
  uiRect_->setWidth(width * scale);
}

}  // namespace KTV
