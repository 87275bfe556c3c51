#include "ui/framework/widgets/UIInventorySectionSizer.h"

#include "engine/core/Type.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"

namespace KTV {

void describe(engine::Type<UIInventorySectionSizer>& type) {
  using T = UIInventorySectionSizer;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("layoutElement", &T::layoutElement_).fromOwnObject().required();
  type.field("gridLayoutGroup", &T::gridLayoutGroup_).fromChildren().required();
}
static engine::Registered<UIInventorySectionSizer> registered;

void UIInventorySectionSizer::onFrame() {
  const int count = static_cast<int>(gridLayoutGroup_->object().children().size());
  if (count == childCount_) return;
  childCount_ = count;
  const auto columns = static_cast<float>((count + 1) / 2);
  const float width =
      gridLayoutGroup_->spacing().x * std::max(columns - 1, 0.0f) + gridLayoutGroup_->cell().x * columns;
  layoutElement_->setMinWidth(width);
  layoutElement_->setPreferredWidth(width);
  uiRect_->setSize({layoutElement_->preferredWidth(), layoutElement_->preferredHeight()});
}

}  // namespace KTV
