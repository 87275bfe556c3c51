#include "GCore/core/ICardBooster.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/QuickPurchase.h"
#include "NativeComm/storage2/CloudLogStorage2.h"

namespace kvlib {

ICardBooster::ICardBooster(std::string id, Rarity rarity, ObjectType type, int boosterIndex, Prices prices,
                           Inventory inventory, GCore& core, NativeComm::storage2::CloudLogStorage2* st,
                           Tallyforge& tallyforge)
    : ICard(std::move(id), rarity, type, std::move(inventory), core, st),
      boosterIndex_(boosterIndex),
      prices_(prices),
      tallyforge_(tallyforge) {}

int ICardBooster::boosterGetActivationCount() { return st_ ? st_->getItemValue(getBaseIndex() + boosterIndex_, 0) : 0; }

void ICardBooster::setActivationCount(int count) {
  if (st_) st_->addTransaction(getBaseIndex() + boosterIndex_, count);
}

void ICardBooster::addActivations(int count, int price, PurchaseSource source, bool deactivated) {
  const int old = boosterGetActivationCount();
  addBoosterEvent(old, old + count, price, source, deactivated);
  setActivationCount(old + count);
}

void ICardBooster::addBoosterEvent(int oldCount, int newCount, int price, PurchaseSource source, bool deactivated) {
  Json how = Json::object({{"d", deactivated ? 1 : 0}});
  if (price > 0) {
    how.set("p", price);
    how.set("s", static_cast<int>(source));
  }
  tallyforge_.addEvent(ProgressEventType::Booster, oldCount, newCount, id_, base::writeJson(how));
}

void ICardBooster::boosterTutorialAddActivations() {
  if (boosterGetActivationCount() < 2) setActivationCount(2);
}

void ICardBooster::boosterAddActivationsComradesLetsGiveToGive() {
  setActivationCount(boosterGetActivationCount() + 1);
}

// --- for the next level ---

bool ICardBooster::boosterIsActive() { return st_ && st_->get(getActiveKey()) == Json(true); }

// With the time of the change: an older copy of the save neither takes an activation away nor gives it back.
void ICardBooster::doActivateBooster() {
  if (st_) st_->setTimedValue(getActiveKey(), true);
}

void ICardBooster::deactivateBooster() {
  if (st_) st_->setTimedValue(getActiveKey(), false);
}

// Several devices may activate it for the next level before they meet. That takes one activation, until each has used
// its own.
void ICardBooster::useBooster() {
  deactivateBooster();
  const int left = boosterGetActivationCount();
  {
    const auto deal = core_.getInventoryInternal().onlyOnce(getActiveKey());
    setActivationCount(left + 1);
  }
  setActivationCount(left);
}

void ICardBooster::boosterActivate() {
  if (getLevel() == 0) throw std::runtime_error("Booster " + id_ + " is not active yet");
  if (boosterIsActive()) throw std::runtime_error("Booster " + id_ + " is already active");
  if (!boosterCanActivate()) throw std::runtime_error("Can not activate booster: " + id_);
  const auto deal = core_.getInventoryInternal().onlyOnce(getActiveKey());
  addActivations(-1, 0, PurchaseSource::None, false);
  doActivateBooster();
  st_->commit();
}

void ICardBooster::boosterDeactivate() {
  if (!boosterIsActive()) throw std::runtime_error("Booster is not active: " + id_);
  const auto deal = core_.getInventoryInternal().onlyOnce(getActiveKey());
  deactivateBooster();
  addActivations(1, 0, PurchaseSource::None, true);
  st_->commit();
}

// --- buying activations ---

std::shared_ptr<QuickPurchase> ICardBooster::boosterBuyActivation(PurchaseSource source) {
  return buyActivations(1, boosterGetCostInTokens(), source);
}

std::shared_ptr<QuickPurchase> ICardBooster::boosterBuyMultipleActivations(PurchaseSource source) {
  return buyActivations(boosterGetMultipleActivationsCount(), boosterGetMultipleActivationsCostInTokens(), source);
}

std::shared_ptr<QuickPurchase> ICardBooster::buyActivations(int count, int price, PurchaseSource source) {
  const std::string item = "act_" + id_;
  const auto get = [this, count, price, source] {
    if (count > 1) {
      core_.getGT().reward("buy_booster_r", Json::object({{"count", count}}));
    } else {
      core_.getGT().reward("buy_booster_r");
    }
    addActivations(count, price, source, false);
  };
  return QuickPurchase::create(&core_, price, PurchaseCurrency::Tokens, item, [this, item, price, get](auto&) {
    return inventory_.onSpendTokens(price, 0, item, false, get);
  });
}

void ICardBooster::boosterCanBuyWithAd(Action<bool> cb) {
  if (id_ != kvlib::Inventory::BOOSTER_VEST && id_ != kvlib::Inventory::BOOSTER_SPEED) {
    buyWithAd_ = false;
    return cb(false);
  }
  core_.getGT().ask(
      "buy_booster", std::vector<std::string>{"b_t", "b_ad"},
      [this, cb](GTAnswer& answer) {
        buyWithAd_ = answer.getValue() == "b_ad";
        answer.use();
        cb(buyWithAd_);
      },
      true);
}

void ICardBooster::boosterBuyActivationWithAd(PurchaseSource source, Action<bool> cb) {
  if (!buyWithAd_) throw std::runtime_error("Can not buy with ad. call boosterCanBuyWithAd()");
  const int purchase = ++adActIndex_;
  core_.showReward(
      [this, purchase, source, cb](bool status) {
        const bool isCurrent = purchase == adActIndex_;
        if (isCurrent) buyWithAd_ = false;
        if (status) {  // who saw the video gets the activation, even if he has left the screen
          core_.getGT().reward("buy_booster_r");
          addActivations(1, 0, source, false);
          if (st_) st_->commit();
        }
        if (isCurrent) cb(status);
      },
      "ba", static_cast<int>(source), 0, id_);
}

void ICardBooster::cancelBoosterBuyActivationWithAd() {
  ++adActIndex_;
  core_.cancelRewardLoad();
}

}  // namespace kvlib
