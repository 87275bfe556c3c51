#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

struct OfferInfo;

enum class OfferType { None = 0, GoldCrystalsTokens = 1, Chests = 2, TrooperGun = 3, WeaponUp = 4, LevelUp = 5 };
enum class OfferSlot { None = 0, HomeSlot1 = 1, HomeSlot2 = 2 };

// One special offer of the home screen. Its state is the stored record itself.
class BaseOffer : public std::enable_shared_from_this<BaseOffer> {
 public:
  using OfferType = kvlib::OfferType;
  static constexpr int MIN_TIME_BETWEEN_OFFERS_IN_SEC = 7200;
  static constexpr int LONGEST_TIME_IN_SEC = 7200;  // that an offer holds
  static constexpr const char *PREF_OFFER_TYPE = "ot", *PREF_OFFER_TIME = "ott", *PREF_PURCHASED = "op",
                              *PREF_PURCHASED_TIME = "opt", *PREF_PRICE_IN_CRYSTALS = "opc";

  BaseOffer(OfferManager& manager, Json offerData) : manager_(manager), offerData_(std::move(offerData)) {}
  virtual ~BaseOffer() = default;

  virtual bool updateExistingOffer() { return false; }
  virtual Json getEventParams();
  virtual std::shared_ptr<QuickPurchase> purchase() = 0;
  virtual bool initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                          OfferSlot slot) = 0;
  virtual std::string getOfferId() = 0;
  virtual bool isOfferValid();

  OfferType getOfferType();
  int getPriceInCrystals();
  int getDiscount() const { return 0; }
  double getOfferEndTime();  // times are unix seconds
  Seconds getTimeLeft();
  bool isPurchased();
  double getPurchaseTime();
  double getEndTime();
  void setBaseOfferInfo(OfferSlot slot, const OfferInfo& oi, int overridePriceInCrystals);
  void setPriceInCrystals(int price, bool round);
  void setTimeLeft(int seconds);
  void setPurchased();
  std::shared_ptr<QuickPurchase> initQP(std::shared_ptr<QuickPurchase> qp);
  Json getOfferData() const { return offerData_; }
  GCore& getCore();

  static std::shared_ptr<BaseOffer> loadOffer(OfferManager& m, const Json& offerData);  // none when unreadable
  static std::shared_ptr<BaseOffer> createNewOffer(OfferManager& m, OfferType ot);

 protected:
  std::string genOfferId(const std::string& kindCode);
  // The same on all devices that show this very offer.
  std::string getKey();
  // A purchase for crystals. Nothing is paid when the offer was bought already or doesn't hold any more, and once when
  // several of the player's devices sell him the same `thing` before they meet.
  std::shared_ptr<QuickPurchase> sell(const std::string& thing, Func<bool> stillHolds, Action<> grant);
  static bool endedWithin(BaseOffer* offer, int seconds);  // none: no
  OfferManager& manager_;
  Json offerData_;
  OfferSlot offerSlot_ = OfferSlot::None;  // not stored, as the tier
  int priceTier_ = 0;
};

}  // namespace kvlib
