#pragma once

#include <map>

#include "GCore/core/Types.h"

namespace kvlib {

// Which playable heroes are unlocked, and which one is chosen.
class Troopers {
 public:
  static constexpr const char *TROOPER_BRANN = "brann", *TROOPER_BIFF = "biff", *TROOPER_RIVU = "rivu",
                              *TROOPER_RAM = "ram", *TROOPER_K47 = "k47", *TROOPER_VASKA = "vaska",
                              *TROOPER_BERTA = "berta";
  static constexpr const char *PREF_TROOPER = "troo", *PREF_CURRENT = "c", *PREF_LOCKED = "l_",
                              *PREF_OFFER_CHECK = "oc";

  Troopers(GCore& core, Tallyforge& tallyforge) : core_(core), tallyforge_(tallyforge) {}
  static bool isTrooper(const std::string& id);
  std::string getCurrentTrooper();
  void setCurrentTrooper(const std::string& trooperId);
  bool isLocked(const std::string& trooperId);
  void unlock(const std::vector<std::string>& trooperIds);
  std::string getTrooperLockKey(const std::string& id) const { return PREF_LOCKED + id; }
  int getTrooperPriceInCrystals(const Text& id);
  void setUnlockGoodie(const std::string& trooperId, TimelineGoodie& goodie) { unlockGoodies_[trooperId] = &goodie; }
  TimelineGoodie* getUnlockGoodie(const std::string& trooperId);
  void merge(const Json& newData);
  Json getData();
  void commit();

 private:
  GCore& core_;
  Tallyforge& tallyforge_;
  std::map<std::string, TimelineGoodie*> unlockGoodies_;
};

// A bundle of troopers sold for crystals.
class TroopersOffer {
 public:
  TroopersOffer(GCore& core, Troopers& tr, std::vector<std::string> troopers, int discountPer, std::string offerName);
  const std::vector<std::string>& getTroopers() const { return troopers_; }
  int getDiscountPerCent() const { return discountPer_; }
  int getPriceInCrystals();
  std::shared_ptr<QuickPurchase> purchase();

 private:
  GCore& core_;
  Troopers& tr_;
  std::vector<std::string> troopers_;
  int discountPer_;
  std::string offerName_;
};

}  // namespace kvlib
