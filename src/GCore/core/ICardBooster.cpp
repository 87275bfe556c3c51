#include "GCore/core/ICardBooster.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/QuickPurchase.h"
#include "NativeComm/storage2/CloudLogStorage2.h"

namespace kvlib {

// The value under the active key. In older saves it is `true`, and the activation has left the stored ones already.
constexpr int SET_ASIDE = 1;

ICardBooster::ICardBooster(std::string id, Rarity rarity, ObjectType type, int boosterIndex, Prices prices,
                           Inventory inventory, GCore& core, NativeComm::storage2::CloudLogStorage2* st,
                           Tallyforge& tallyforge)
    : ICard(std::move(id), rarity, type, std::move(inventory), core, st),
      boosterIndex_(boosterIndex),
      prices_(prices),
      tallyforge_(tallyforge) {}

int ICardBooster::getItem() { return getBaseIndex() + boosterIndex_; }
int ICardBooster::getStoredCount() { return st_ ? st_->getItemValue(getItem(), 0) : 0; }
int ICardBooster::boosterGetActivationCount() { return getStoredCount() - (isSetAside() ? 1 : 0); }

void ICardBooster::addStored(int count) {
  if (!st_) return;
  // Another device has used up the one that was set aside here. The next one is not set aside by itself.
  if (isMarked() && !isSetAside()) setActive(false);
  st_->addTransaction(getItem(), getStoredCount() + count);
}

void ICardBooster::addActivations(int count, int price, PurchaseSource source) {
  const int old = boosterGetActivationCount();
  addBoosterEvent(old, old + count, price, source, false);
  addStored(count);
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
  if (const int count = boosterGetActivationCount(); count < 2) addStored(2 - count);
}

void ICardBooster::boosterAddActivationsComradesLetsGiveToGive() { addStored(1); }

// --- for the next level ---

// It is set aside among the stored ones, and leaves them when it is used. So each device pays for what it has used,
// whatever they have prepared before they meet.
bool ICardBooster::isMarked() { return st_ && intIn(st_->getData(), getActiveKey()) == SET_ASIDE; }
bool ICardBooster::isSetAside() { return isMarked() && getStoredCount() > 0; }
bool ICardBooster::wasTakenOut() { return st_ && st_->get(getActiveKey()) == Json(true); }
bool ICardBooster::boosterIsActive() { return isSetAside() || wasTakenOut(); }

// With the time of the change: an older copy of the save neither takes an activation away nor gives it back.
void ICardBooster::setActive(bool isActive) {
  st_->setTimedValue(getActiveKey(), isActive ? Json(SET_ASIDE) : Json(false));
}

// Each device that has such a save may do so: the activation comes back once.
void ICardBooster::putBack() {
  if (!wasTakenOut()) return;
  const auto deal = core_.getInventoryInternal().onlyOnce(getActiveKey());
  addStored(1);
  setActive(true);
}

void ICardBooster::useBooster() {
  putBack();
  setActive(false);
  addStored(-1);
}

void ICardBooster::boosterActivate() {
  if (getLevel() == 0) throw std::runtime_error("Booster " + id_ + " is not active yet");
  if (boosterIsActive()) throw std::runtime_error("Booster " + id_ + " is already active");
  if (!boosterCanActivate()) throw std::runtime_error("Can not activate booster: " + id_);
  const int old = boosterGetActivationCount();
  addBoosterEvent(old, old - 1, 0, PurchaseSource::None, false);
  setActive(true);
  st_->commit();
}

void ICardBooster::boosterDeactivate() {
  if (!boosterIsActive()) throw std::runtime_error("Booster is not active: " + id_);
  putBack();
  const int old = boosterGetActivationCount();
  addBoosterEvent(old, old + 1, 0, PurchaseSource::None, true);
  setActive(false);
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
    addActivations(count, price, source);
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
          addActivations(1, 0, source);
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
