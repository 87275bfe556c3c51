#pragma once

#include <memory>
#include <vector>

#include "GCore/economy/BaseOffer.h"
#include "engine/core/Component.h"
#include "engine/core/Content.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "ui/framework/ScreenData.h"

namespace engine {
class Picture;
}

namespace KTV {

class UIHomeOfferPresentQueue;
class UIXpCacheData;
class UserInfo;

void describe(engine::Enum<UIOfferType>& names);

// How one kind of offer looks on the home screen.
struct UIOfferData {
  UIOfferType offerType = UIOfferType::NONE;
  engine::Color textBgrColor;
  engine::Picture* offerBgr = nullptr;  // none: it shows its card
};

// An offer on the home screen with the time that is left for it; its place is hidden when there is none. A new one asks
// to be shown at once, a tap opens it.
class UIHomeOfferPanel : public engine::Component {
 public:
  void Initalize(kvlib::OfferSlot slot);
  void OnScreenExit();
  void OnOfferClick();
  void OnPurchaseClick();

  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }
  UIOfferType OfferType() const { return offerType_; }
  const std::shared_ptr<kvlib::BaseOffer>& Offer() const { return offer_; }
  static UIOfferType OfferTypeOf(kvlib::BaseOffer& offer);  // NONE for a kind that has no looks, which is logged

 private:
  friend void describe(engine::Type<UIHomeOfferPanel>& type);
  void Show(std::shared_ptr<kvlib::BaseOffer> offer, bool isNew);
  void InitOfferLayout();
  void InitICardLayout(const kvlib::ICard& card);
  engine::Routine CountDown();
  engine::Routine Announce(bool isNew);
  void Buy(kvlib::BaseOffer& offer);
  void OnFinalPurchaseSuccess(bool success);

  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<OpenOfferScreenBroker> openOfferScreenBroker_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStats_;
  engine::Only<UIInstanceMain> uiInstance_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Only<UserInfo> userInfo_;
  engine::Only<UIXpCacheData> xpCacheData_;
  UIHomeOfferPresentQueue* homeOfferPresentQueue_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Image *bgrImage_ = nullptr, *textBgr_ = nullptr, *icardLayout_ = nullptr;
  engine::Label *timeText_ = nullptr, *priceText_ = nullptr;
  engine::Object* buyButton_ = nullptr;
  std::vector<UIOfferData> offerLayouts_;

  kvlib::OfferSlot slot_ = kvlib::OfferSlot::None;
  UIOfferType offerType_ = UIOfferType::NONE;
  std::shared_ptr<kvlib::BaseOffer> offer_;
  std::shared_ptr<kvlib::QuickPurchase> qp_;  // the last one
  engine::RoutineHandle countdown_, announcement_;
};

}  // namespace KTV
