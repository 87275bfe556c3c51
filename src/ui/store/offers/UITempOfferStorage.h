#pragma once

#include <memory>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace KTV {

// Keeps one product of the store, so that its offer can be shown again.
class UITempOfferStorage : public engine::Asset {
 public:
  using Product = std::shared_ptr<kvlib::MetaProduct>;
  void Initalize(Product metaProduct) { storedProduct_ = std::move(metaProduct); }
  bool CanRestoreOffer() const { return storedProduct_ != nullptr; }
  const Product& GetStoredMetaProduct() const { return storedProduct_; }
  void ResetStoredOffer() { storedProduct_ = nullptr; }

 private:
  Product storedProduct_;
};

}  // namespace KTV
