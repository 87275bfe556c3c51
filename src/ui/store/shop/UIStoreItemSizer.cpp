#include "ui/store/shop/UIStoreItemSizer.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"

namespace KTV {

void describe(engine::Type<UIStoreItemSizer>& type) {
  using T = UIStoreItemSizer;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("layoutElement", &T::layoutElement_).fromOwnObject().required();
  type.field("gridLayoutGroup", &T::gridLayoutGroup_).required();
}
static engine::Registered<UIStoreItemSizer> registered;

void UIStoreItemSizer::onFrame() {
  const engine::Vec2 cell = gridLayoutGroup_->cell(), spacing = gridLayoutGroup_->spacing();
  const auto& wares = gridLayoutGroup_->object().children();
  const auto count = static_cast<int>(
      std::count_if(wares.begin(), wares.end(), [](const auto& each) { return each->isActiveSelf() && !each->isDestroyed(); }));
  const int rows = std::max(1, static_cast<int>((gridLayoutGroup_->rect().height() + spacing.y) / (cell.y + spacing.y)));
  if (count == childCount_ && rows == rows_) return;
  childCount_ = count;
  rows_ = rows;
  const auto columns = static_cast<float>(std::max((count + rows - 1) / rows, 1));
  const float width = spacing.x * (columns - 1) + cell.x * columns;
  layoutElement_->setMinWidth(width);
  layoutElement_->setPreferredWidth(width);
  uiRect_->setWidth(width);
}

}  // namespace KTV
