#pragma once

#include <memory>

#include "GCore/economy/MetaProduct.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

class StoreVisualData;

// What a bundle is for. When it ends soon, that and the time that is left take turns.
class UIStoreSpecialRewardDescPanel : public engine::Component {
 public:
  // Without a text the product's own one; the product may be none.
  void Initalize(std::shared_ptr<kvlib::MetaProduct> metaProduct, const std::string& descText = "");
  engine::Label& DescText() const { return *descText_; }

 private:
  friend void describe(engine::Type<UIStoreSpecialRewardDescPanel>& type);
  bool IsTimed() const { return storedMetaProduct_ && storedMetaProduct_->isTimedOffer(); }
  engine::Routine CountDown();
  engine::Routine TakeTurns();

  engine::Only<StoreVisualData> storeVisualData_;
  engine::Label *descText_ = nullptr, *timer_ = nullptr;
  engine::LocalText expiresInStr_;
  std::shared_ptr<kvlib::MetaProduct> storedMetaProduct_;
  engine::RoutineHandle countdown_, turns_;
};

}  // namespace KTV
