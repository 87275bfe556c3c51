#pragma once

#include "GCore/economy/MetaProduct.h"

namespace kvlib {

// Sells copies of one card, a new one each day: as many as it needs for its next level, in stacks that get dearer.
class MetaProductCard : public MetaProduct {
 public:
  static constexpr int CARD_PRODUCT_SECONDS = 86400;
  MetaProductCard(GCore& core, std::string id, Rarity rarity, NativeComm::storage2::Storage2* st);

  bool isTimedOffer() override { return true; }
  int getTimedOfferTime() override { return CARD_PRODUCT_SECONDS; }
  void onTimeHit0() override;
  bool isComplete();  // nothing to sell: the player's cards of this rarity can't get better
  TimelineGoodie* getAvailabilityGoodie() override { return avGoodie_; }
  int getCountLeft() override { return getCardsCountInStack(); }

  void init();
  void reinit();
  void finalize();  // after a purchase
  bool isAvailable();
  ICard* getCard();
  void setCard(ICard& card, int count);
  ICard& getCardByRarity();
  int getIteration();
  void setIteration(int iteration);
  int getCardCount();
  int getAvailableStacksCount();
  int getCardsCountInStack();
  void initStoreProduct(ICard& card);
  int getPriceInGold();
  int getPriceForCardInGold(Rarity rarity, int iteration);
  float getBasePriceForCardInGold(Rarity rarity);

  std::string getIterationKey() const { return getPrefKey() + "||i"; }
  std::string getCardKey() const { return getPrefKey() + "||ca"; }
  std::string getCardCountKey() const { return getPrefKey() + "||co"; }

 private:
  std::vector<ICard*> getCandidates();

  GCore& core_;
  Rarity rarity_;
  TimelineGoodie* avGoodie_ = nullptr;
};

}  // namespace kvlib
