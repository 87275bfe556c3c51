#pragma once

#include "GCore/economy/MetaProductOffer.h"

namespace kvlib {

// The copies that several of the player's cards lack for their next levels, and most of the gold for the upgrades.
class MetaProductLevelUpOffer : public MetaProductOffer {
 public:
  enum class CardsNum { Low = 3, Mid = 4, High = 5 };
  MetaProductLevelUpOffer(GCore& core, std::string id, NativeComm::storage2::Storage2* st,
                          Func<int, MetaProduct&> calcPriceCrystals);

  void finalize() override;
  bool isVisible() override;

  void enableOffer(int newSessIndex, Action<bool> cb);
  void initOffer(CardsNum cardsNum);
  void initPrice();
  void restoreState();
  void saveCardsState();
  void sendConversionReward();
  bool isAvailable();
  LevelBinder* getAvLevel() const { return avLevel_; }  // the level that makes the offer available
  static CardsNum optToCN(const Text& option);
  static int getUpgradeLevelsForCardsNum(CardsNum cardsNum);
  std::vector<ICard*> getUpgradeableCardsToLevels(CardsNum cardsNum);  // empty when there are too few
  std::vector<ICardMeta> getUpgradeableCardsAndGold(CardsNum cardsNum, int& gold);
  std::vector<ICardMeta> prepareMeta(std::vector<ICard*> cards, CardsNum cardsNum, int& gold);

  std::string getCardsKey() const { return getPrefKey() + "||ck"; }
  std::string getAvWorldKey() const { return getPrefKey() + "||aw"; }
  std::string getAvLevelKey() const { return getPrefKey() + "||al"; }

 private:
  GCore& core_;
  Func<int, MetaProduct&> calcPriceCrystals_;
  LevelBinder* avLevel_ = nullptr;
};

}  // namespace kvlib
