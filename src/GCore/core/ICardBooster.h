#pragma once

#include "GCore/core/ICard.h"

namespace kvlib {

// A card whose stored activations are spent one a run. Its level is not bought but unlocked once.
class ICardBooster : public ICard {
 public:
  struct Prices {
    int tokensCost = 0;
    int multipleActivationsCount = 0;
    int multipleActivationPriceInTokens = 0;
  };
  ICardBooster(std::string id, Rarity rarity, ObjectType type, int boosterIndex, Prices prices, Inventory inventory,
               GCore& core, NativeComm::storage2::CloudLogStorage2* st, Tallyforge& tallyforge);

  bool includeInChests() override { return false; }
  bool boosterIsActive() override;
  void boosterCanBuyWithAd(Action<bool> cb) override;
  void boosterTutorialAddActivations() override;
  void boosterAddActivationsComradesLetsGiveToGive() override;
  void boosterActivate() override;
  void boosterDeactivate() override;
  int boosterGetCostInTokens() override { return prices_.tokensCost; }
  int boosterGetActivationCount() override;
  std::shared_ptr<QuickPurchase> boosterBuyActivation(PurchaseSource source) override;
  std::shared_ptr<QuickPurchase> boosterBuyMultipleActivations(PurchaseSource source) override;
  int boosterGetMultipleActivationsCount() override { return prices_.multipleActivationsCount; }
  int boosterGetMultipleActivationsCostInTokens() override { return prices_.multipleActivationPriceInTokens; }
  void boosterBuyActivationWithAd(PurchaseSource source, Action<bool> cb) override;
  void cancelBoosterBuyActivationWithAd() override;
  virtual int getBaseIndex() { return 40; }

  void addActivations(int count, int price, PurchaseSource source);
  void addBoosterEvent(int oldCount, int newCount, int price, PurchaseSource source, bool deactivated);
  void useBooster();  // up, in the level that begins

 private:
  std::string getActiveKey() const { return "bcai_" + id_; }
  std::shared_ptr<QuickPurchase> buyActivations(int count, int price, PurchaseSource source);
  void addStored(int count);
  int getItem();         // of the cloud save's transaction log
  int getStoredCount();  // with the one that is set aside for the next level
  bool isMarked();
  bool isSetAside();
  bool wasTakenOut();  // by an older game
  void putBack();
  void setActive(bool isActive);
  int boosterIndex_;
  Prices prices_;
  Tallyforge& tallyforge_;
  bool buyWithAd_ = false;
  int adActIndex_ = 0;
};

// A vehicle for one level: bought and spent like a booster.
class ICardVehicle : public ICardBooster {
 public:
  using ICardBooster::ICardBooster;
  int getBaseIndex() override { return 50; }
};

}  // namespace kvlib
