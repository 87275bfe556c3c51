#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"
#include "ui/framework/widgets/UIAssetType.h"

namespace KTV {

// Stands at the root of every template that UIAssetLoader loads and says which one it is.
class UIAsset : public engine::Component {
 public:
  KTV::UIAssetType UIAssetType() const { return uiAssetType_; }
  engine::UiRect& UiRect() const;
  engine::Object& Transfrom() const { return object(); }

 private:
  friend void describe(engine::Type<UIAsset>& type);
  KTV::UIAssetType uiAssetType_ = KTV::UIAssetType::TROOPER_LARGE_BRANN;
};

}  // namespace KTV
