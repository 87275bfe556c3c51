#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// What the game layer knows of one card; the core matches it by its id.
class ICardDataInterface {
 public:
  virtual ~ICardDataInterface() = default;
  virtual std::string getId() = 0;
};

// One collectible card: a weapon, a gear item, a booster or a vehicle. Its progress lives in the saved game alone.
class ICard {
 public:
  using Rarity = kvlib::Rarity;
  using ObjectType = kvlib::ObjectType;
  static constexpr const char* OPT_UP_GOLD = "ugold";
  static constexpr const char* OPT_UP_AD = "uads";
  static constexpr const char* PREF_COUNT = "c";
  static constexpr const char* PREF_LEVEL = "l";
  static constexpr const char* PREF_IS_NEW = "n";
  static constexpr const char* PREF_PURCHASED = "p";

  // What the inventory lends its cards.
  struct Inventory {
    Func<Json> getCardsStorage;
    Func<bool, ICard&> onIsEquipped;  // none for boosters and vehicles, as onEquipCB
    Action<ICard&> onEquipCB;
    Func<bool, int, int, std::string, bool, Action<>> onSpendGold;    // gold, xp, item, pingCallback, onSuccess
    Func<bool, int, int, std::string, bool, Action<>> onSpendTokens;  // boosters and vehicles
    Action<std::string, int> onUpgradeCard;                           // id, next level
    Action<std::string, int, int> onUpgradeCardAd;                    // id, next level, xp
  };

  ICard(std::string id, Rarity rarity, ObjectType type, Inventory inventory, GCore& core,
        NativeComm::storage2::CloudLogStorage2* st);
  virtual ~ICard();

  const std::string& getId() const { return id_; }
  Rarity getRarity() const { return rarity_; }
  ObjectType getObjectType() const { return type_; }
  bool isBooster() const { return type_ == ObjectType::Booster; }
  bool isVehicle() const { return type_ == ObjectType::Vehicle; }
  bool canEquip() const { return type_ == ObjectType::Weapon || type_ == ObjectType::Gear; }
  void equip();
  bool isEquipped();
  bool isAvailable();
  bool isIncludedInBuild() const;

  int getLevel();
  int getMaxLevel() const;
  bool isMaxLevel();
  bool useMaxLevel();  // before the first tutorial step every card reads as complete
  int getTotalCount();
  int getCount();
  int getCountForNextLevel();
  bool canUpgrade();
  void addCount(int count);

  int getUpgradeGoldCost();
  int getUpgradeXP();
  std::shared_ptr<QuickPurchase> upgrade();
  bool canUpgradeWithAd();
  void checkAdUpgradeOpportunity(Action<bool> cb, bool inTutorial);
  void cancelCheckAdUpgradeOpportunity();
  bool disableAdUpgradeOp(bool result);
  void upgradeAd(Action<bool> cb);
  int getValueForUpOpt(const std::string& opt, int level);
  void upgradeToNextLevel();

  bool boosterCanActivate() { return boosterGetActivationCount() > 0; }
  bool isNewCard() const { return false; }
  void setCardAlreadySeen() {}
  TimelineGoodie* getUnlockGoodie() const { return unlockTimelineGoodie_; }
  void setUnlockGoodie(TimelineGoodie* tg) { unlockTimelineGoodie_ = tg; }
  void setDataInterface(ICardDataInterface* dataInt) { dataInt_ = dataInt; }
  void setSimulationParams(int count, int level);
  Json getCardStorage();
  void mergeInternal(const Json& newData);

  static Rarity getNextRarity(Rarity r);
  static int getMaxLevelForRarity(Rarity r);

  // Boosters and vehicles; on other cards each of these fails.
  virtual bool includeInChests() { return true; }
  virtual bool boosterIsActive();
  virtual void boosterCanBuyWithAd(Action<bool> cb);
  virtual void boosterTutorialAddActivations();
  virtual void boosterAddActivationsComradesLetsGiveToGive();
  virtual void boosterActivate();
  virtual void boosterDeactivate();
  virtual int boosterGetCostInTokens();
  virtual int boosterGetActivationCount();
  virtual std::shared_ptr<QuickPurchase> boosterBuyActivation(PurchaseSource source);
  virtual std::shared_ptr<QuickPurchase> boosterBuyMultipleActivations(PurchaseSource source);
  virtual int boosterGetMultipleActivationsCount();
  virtual int boosterGetMultipleActivationsCostInTokens();
  virtual void boosterBuyActivationWithAd(PurchaseSource source, Action<bool> cb);
  virtual void cancelBoosterBuyActivationWithAd();

 protected:
  std::string id_;
  Rarity rarity_;
  ObjectType type_;
  Inventory inventory_;
  GCore& core_;
  NativeComm::storage2::CloudLogStorage2* st_;  // none in the editor context

 private:
  ICardDataInterface* dataInt_ = nullptr;
  bool adUpgradeOp_ = false;
  bool askedGTForUpgrade_ = false;
  int upgradeAdOpportunityCount_ = 0;
  TimelineGoodie* unlockTimelineGoodie_ = nullptr;
};

}  // namespace kvlib
