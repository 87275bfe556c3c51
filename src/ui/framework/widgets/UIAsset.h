#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"
#include "ui/framework/widgets/UIAssetType.h"

namespace KTV {

// Stands at the root of every template that UIAssetLoader loads.
class UIAsset : public engine::Component {
 public:
  KTV::UIAssetType UIAssetType() const { return uiAssetType_; }
  void SetUIAssetType(KTV::UIAssetType type) { uiAssetType_ = type; }  // by the loader, which knows what it loads
  engine::UiRect& UiRect() const;
  engine::Object& Transfrom() const { return object(); }

 private:
  friend void describe(engine::Type<UIAsset>& type);
  KTV::UIAssetType uiAssetType_ = KTV::UIAssetType::TROOPER_LARGE_BRANN;
};

}  // namespace KTV
