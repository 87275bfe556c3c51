#pragma once

#include "GCore/economy/BaseOffer.h"

namespace kvlib {

// The two special offers of the home screen: which one holds, and which comes next.
class OfferManager {
 public:
  using OfferSlot = kvlib::OfferSlot;
  static constexpr const char *PREF_OFFER_MANAGER = "offmn", *PREF_SLOT_DATA = "sd_", *PREF_SLOT_OFFER_TYPE = "so",
                              *PREF_OFFER_DATA = "od_", *PREF_WEAPON_UP = "wup";

  OfferManager(GCore& core, Tallyforge& tallyforge) : core_(core), tallyforge_(tallyforge) {}
  // Calls back before it returns, and not at all when the slot has nothing to show.
  void getOfferAtSlot(OfferSlot slot, Action<std::shared_ptr<BaseOffer>, bool> cb);
  void askWeaponUp(ICard& card);
  ICard* getWeaponUpCard();
  GCore& getCore() { return core_; }
  Tallyforge& getTallyforge() { return tallyforge_; }
  Json getData();
  std::string getSlotKey(OfferSlot slot) const { return PREF_SLOT_DATA + std::to_string(static_cast<int>(slot)); }
  Json getSlotData(OfferSlot slot);
  OfferType getSlotOfferType(OfferSlot slot);
  void setSlotOfferType(OfferSlot slot, OfferType type);
  std::string getOfferDataKey(OfferType type);
  Json getOfferDataForType(OfferType type);  // null when absent
  void setOfferDataForType(OfferType type, Json data);
  void commit();

 private:
  void tryCreateNewOffer(OfferSlot slot, OfferType checkedOfferType, std::shared_ptr<BaseOffer> checkOfferAtSlot,
                         const Action<std::shared_ptr<BaseOffer>>& cb);
  std::vector<OfferInfo> findOfferInfoForSlot(OfferSlot slot);
  std::vector<OfferInfo> checkOffersRestrictions(std::vector<OfferInfo> list);  // those that the player may see
  std::shared_ptr<BaseOffer> tryInitializeOffer(OfferSlot slot, std::vector<OfferInfo> list,
                                                std::shared_ptr<BaseOffer> checkOfferAtSlot,
                                                OfferType checkedOfferType);
  std::shared_ptr<BaseOffer> loadOfferOfType(OfferType type);
  GCore& core_;
  Tallyforge& tallyforge_;
};

}  // namespace kvlib
