/*
 * Carries one batch of rewards through its presentation. The owner fills it with the setters, then
 * for each list asks for the next item, shows it and marks it as seen until the list is done.
 * Single rewards use public flags instead, which the presenting code sets itself.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "GCore/core/ICardMeta.h"
#include "GCore/core/Types.h"

namespace kvlib {
class TimelineGoodieOpenResult;
}

namespace KTV {

// One batch of rewards, and how far its presentation has come. Made afresh for each presentation: first one of the two
// initialisers, then what it holds.
class RewardData {
 public:
  template <class T>
  using List = std::vector<T>;

  // With no currency at all, these three flags start out as shown.
  void Initalize() { InitalizeWithCrystalsAndGoldAndTokens(0, 0, 0); }
  void InitalizeWithCrystalsAndGoldAndTokens(int crystals, int gold, int tokens);

  void SetXP(int xp);
  void SetSingleChest(std::shared_ptr<kvlib::Chest> chest);  // none changes nothing
  void SetChestOpenResults(List<std::shared_ptr<kvlib::ChestOpenResult>> results);
  void SetCard(kvlib::ICard* card, int cardLevel);  // none changes nothing
  void SetCards(List<kvlib::ICardMeta> cardMetas);
  void SetTroopers(List<std::string> troopers);

  // The next one to show, or none.
  std::shared_ptr<kvlib::ChestOpenResult> GetNextChest() const;
  // Points into the stored list, so do not keep it across another call of the setter.
  const kvlib::ICardMeta* GetNextCard() const;
  const std::string* GetNextTrooperId() const;
  // Call once for each item shown and not beyond the end: the tests for completion compare for
  // equality, so with 2 results a third call would make ChestsShown false again.
  void SetChestOpenResultSeen() { ++shownChestsCount_; }
  void SetCardSeen() { ++shownCardsCount_; }
  void SetTrooperSeen() { ++shownTroopersCount_; }

  kvlib::ICard* SingleCard() const { return card_; }
  int CardLevel() const { return cardLevel_; }
  int Crystals() const { return crystalsCount_; }
  int Gold() const { return goldCount_; }
  int Tokens() const { return tokensCount_; }
  int XP() const { return xpCount_; }
  std::shared_ptr<kvlib::Chest> SingleChest() const { return chest_; }
  // True from the start for an empty list, as 0 equals 0.
  bool ChestsShown() const { return shownChestsCount_ == chestOpenResults_.size(); }
  bool CardsShown() const { return shownCardsCount_ == cardMetas_.size(); }
  bool TroopersShown() const { return shownTroopersCount_ == troopers_.size(); }
  int ChestCounter() const;  // opened ones that wait behind the one being revealed
  bool HasBoosterInCards() const;

  bool IsClaimable = false;
  bool IsTimelineClaimable = false;
  bool ShouldReloadStore = false;
  bool ShouldReloadTroopers = false;
  bool IsUpgradeWeapon = false;
  // True here means that there is nothing to show; the setter clears it when a reward arrives. The
  // currency flags below start false and get their real value from the initialiser.
  bool SingleCardShown = true;
  bool CrystalsShown = false;
  bool GoldShown = false;
  bool TokensShown = false;
  bool XPShown = true;
  bool SingleChestShown = true;
  std::shared_ptr<kvlib::TimelineGoodieOpenResult> TimelineGoodie;
  std::function<void()> rewardShownCB;

 private:
  int xpCount_ = 0, crystalsCount_ = 0, goldCount_ = 0, tokensCount_ = 0;
  std::shared_ptr<kvlib::Chest> chest_;
  List<std::shared_ptr<kvlib::ChestOpenResult>> chestOpenResults_;
  // Not owned: nothing here deletes the card, so it has to outlive the batch.
  kvlib::ICard* card_ = nullptr;
  int cardLevel_ = 0;
  List<kvlib::ICardMeta> cardMetas_;
  List<std::string> troopers_;
  size_t shownChestsCount_ = 0, shownCardsCount_ = 0, shownTroopersCount_ = 0;
};

}  // namespace KTV
