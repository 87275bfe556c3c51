#include "GCore/economy/QuickPurchase.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/MetaProduct.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/StoreManager.h"

namespace kvlib {

std::shared_ptr<QuickPurchase> QuickPurchase::create(GCore* core, int price, Currency currency,
                                                     std::string baseProductId, SuccessFunction onPurchaseSuccess) {
  std::shared_ptr<QuickPurchase> qp(new QuickPurchase);
  qp->core_ = core;
  qp->price_ = currency == Currency::Ad ? 0 : price;
  qp->currency_ = currency;
  qp->baseProductId_ = std::move(baseProductId);
  qp->onPurchaseSuccess_ = std::move(onPurchaseSuccess);
  qp->checkedSucc_ = currency == Currency::Ad;
  return qp;
}

std::shared_ptr<QuickPurchase> QuickPurchase::forMoney(GCore* core, std::string productId, std::string baseProductId,
                                                       SuccessFunction onPurchaseSuccess) {
  auto qp = create(core, 0, Currency::Money, std::move(baseProductId), std::move(onPurchaseSuccess));
  qp->productId_ = std::move(productId);
  return qp;
}

bool QuickPurchase::hasSuccess() {
  if (!checkedSucc_ && currency_ != Currency::Money) succeed();
  checkedSucc_ = true;
  return hasSucc_;
}

// The seller's function may find that the player can't pay after all, or that the thing is no longer for sale.
bool QuickPurchase::succeed() {
  checkedSucc_ = true;
  hasSucc_ = onPurchaseSuccess_(*this);
  return hasSucc_;
}

int QuickPurchase::getMissingCurrencyForPurchase() {
  InventoryInternal& inventory = core_->getInventoryInternal();
  switch (currency_) {
    case Currency::Gold:
      return price_ - inventory.getGold();
    case Currency::Crystals:
      return price_ - inventory.getCrystals();
    case Currency::Tokens:
      return price_ - inventory.getTokens();
    default:
      throw std::runtime_error(std::string("Can not get missing currency value for currency: ") + nameOf(currency_));
  }
}

int QuickPurchase::getMissingCurrencyInCrystals() {
  if (currency_ == Currency::Crystals) throw std::runtime_error("Currency is already in crystals");
  const int missing = getMissingCurrencyForPurchase();
  StoreManager& store = core_->getStoreManager();
  return currency_ == Currency::Gold ? store.getCrystalsFromGoldViaExchangeRate(missing)
                                     : store.getCrystalsFromTokensViaExchangeRate(missing);
}

void QuickPurchase::loadQuickProduct(LoadCallback cb) {
  if (hasSucc_) throw std::runtime_error("Purchase alread succeeded");
  if (startedLoading_) throw std::runtime_error("Loading product data already started");
  if (product_) throw std::runtime_error("Already loaded a product");
  if (currency_ == Currency::Ad) throw std::runtime_error("Can not load products for AD currency");
  startedLoading_ = true;

  auto self = shared_from_this();
  if (currency_ == Currency::Money) {
    core_->getStoreManager().getProducts([self, cb](StoreManager::Catalogue& products, Text) {
      const std::shared_ptr<MetaProduct>* found = products.find(self->productId_);
      if (found && *found) {
        self->product_ = *found;
        return self->askLayout(cb);
      }
      self->startedLoading_ = false;
      cb(false, nullptr, nullptr);
    });
    return;
  }
  core_->getStoreManager().findBestCurrencyOffer(
      currency_, price_, [self, cb](bool status, std::shared_ptr<MetaProduct> pack, int requiredCrystals) {
        self->product_ = pack;
        if (status && requiredCrystals > 0) return cb(true, nullptr, self->convert());
        if (status && pack) return self->askLayout(cb);
        self->startedLoading_ = false;
        cb(status, nullptr, nullptr);
      });
}

// How the screen presents the purchase is under test.
void QuickPurchase::askLayout(LoadCallback cb) {
  static const std::vector<std::string> layouts = {"qp_default", "qp_v1", "qp_v1_anim", "qp_v2", "qp_v2_anim"};
  auto self = shared_from_this();
  core_->getGT().ask(
      "quick_purchase", layouts,
      [self, cb](GTAnswer& answer) {
        self->currentLayout_ = stringToLayout(answer.getValue());
        answer.use();
        self->mustSendOptReward_ = true;
        self->startedLoading_ = false;
        cb(true, self->product_, nullptr);
      },
      true);
}

// Sells exactly the gold or tokens that this purchase lacks. When the player has the crystals, the first question
// whether it succeeds completes this purchase, too. When he buys crystals first, the screen completes this one.
std::shared_ptr<QuickPurchase> QuickPurchase::convert() {
  const int missing = getMissingCurrencyForPurchase();
  const int crystals = getMissingCurrencyInCrystals();
  auto root = shared_from_this();
  auto pay = [root, missing, crystals, calls = 0](QuickPurchase&) mutable {
    const bool isFirstCall = ++calls == 1;
    InventoryInternal& inventory = root->core_->getInventoryInternal();
    const bool paid = inventory.spendCrystals(crystals, root->baseProductId_, true, [&] {
      if (root->currency_ == Currency::Gold) {
        inventory.addGold(missing, true, false, true);
      } else if (root->currency_ == Currency::Tokens) {
        inventory.addTokens(missing, true, false, true);
      } else {
        throw std::runtime_error(std::string("Could not convert crystals to currency: ") + nameOf(root->currency_));
      }
    });
    if (!paid) return false;
    if (isFirstCall) return root->succeed();
    root->rootQPSuccess_ = true;
    return true;
  };
  return create(core_, crystals, Currency::Crystals, baseProductId_, pay);
}

void QuickPurchase::purchaseQuickProduct(const std::string& location, Action<bool> cb) {
  if (!product_ && currency_ != Currency::Ad) throw std::runtime_error("No product loaded");
  if (startedPurchase_) throw std::runtime_error("Purchase already started");
  if (hasSucc_) throw std::runtime_error("Purchase already succeeded");

  if (rootQPSuccess_) {
    const bool granted = succeed();
    sendConversionReward();
    return cb(granted);
  }
  auto self = shared_from_this();
  if (currency_ == Currency::Ad) {
    core_->showReward([self, cb](bool completed) { cb(completed && self->succeed()); }, "qp", 0, 0, {});
    return;
  }
  startedPurchase_ = true;
  StoreManager& store = core_->getStoreManager();
  if (currency_ != Currency::Money) {
    store.setCallCrystalsGoldCBOnPurchaseSuccess();
  } else if (baseOffer_) {
    store.setOfferInPayment(productId_, *baseOffer_);
  }
  store.purchase(product_, "qp|" + baseProductId_ + "|" + location,
                 [self, cb](std::shared_ptr<ProductPurchaseResult> result) {
                   self->startedPurchase_ = false;
                   self->isToCome_ = result->isToCome;
                   if (!result->status) return cb(false);
                   self->sendConversionReward();
                   cb(self->succeed());
                 });
}

void QuickPurchase::sendConversionReward() {
  if (!mustSendOptReward_) return;
  mustSendOptReward_ = false;
  core_->getGT().reward("quick_purchase_convert");
}

std::string QuickPurchase::layoutToString(Layout layout) {
  switch (layout) {
    case Layout::qp_v1:
      return "qp_v1";
    case Layout::qp_v1_anim:
      return "qp_v1_anim";
    case Layout::qp_v2:
      return "qp_v2";
    case Layout::qp_v2_anim:
      return "qp_v2_anim";
    default:
      return "qp_default";
  }
}

QuickPurchase::Layout QuickPurchase::stringToLayout(const Text& name) {
  for (Layout layout : {Layout::qp_v1, Layout::qp_v1_anim, Layout::qp_v2, Layout::qp_v2_anim}) {
    if (name == layoutToString(layout)) return layout;
  }
  return Layout::qp_default;
}

}  // namespace kvlib
