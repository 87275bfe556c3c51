#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

// What the player gets for having signed up before the game was out.
class PreregOfferData : public engine::Asset {
 public:
  using Show = std::function<void(std::shared_ptr<kvlib::MetaProduct> product)>;
  bool CheckOfferMessage();                                // thanks him once; whether it did so now
  bool CheckDisplayOfferOnHomeScreen(const Show& showCB);  // whether it waits to be taken

 private:
  engine::Only<UIInstancePermanent> uiInstancePermanent_;
};

}  // namespace KTV
