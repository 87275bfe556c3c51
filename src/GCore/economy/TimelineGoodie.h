#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// One reward on a timeline.
class TimelineGoodie {
 public:
  enum class GoodieType { CardUnlock = 1, Chest = 2, Gold = 3, Trooper = 4, CardUpgrade = 5, Rank = 6 };

  // Each also tells what it unlocks that this goodie does so.
  static std::unique_ptr<TimelineGoodie> unlocking(Timeline& timeline, int progress, ICard& card);
  static std::unique_ptr<TimelineGoodie> chest(Timeline& timeline, int progress, ChestSlot slot);
  static std::unique_ptr<TimelineGoodie> withGold(Timeline& timeline, int progress, int gold);
  static std::unique_ptr<TimelineGoodie> ofTrooper(Timeline& timeline, int progress, std::string trooper);
  static std::unique_ptr<TimelineGoodie> upgrading(Timeline& timeline, int progress, ICard& card, int level);
  static std::unique_ptr<TimelineGoodie> withRank(Timeline& timeline, int progress, int rank);

  GoodieType getType() const { return type_; }
  int getTimelineProgress() const { return timelineProgress_; }
  Timeline& getTimeline() const { return timeline_; }
  ICard* getUnlockCard() const { return cardUnlock_; }
  ICard* getUpgradeCard() const { return cardUpgrade_; }
  int getCardUpgradeLevel() const { return cardUpgradeLevel_; }
  ChestSlot getChestSlot() const { return chestSlot_; }
  std::shared_ptr<Chest> getChest();
  int getGold() const { return gold_; }
  const std::string& getTrooper() const { return trooper_; }
  int getRank() const { return rank_; }
  bool isGoodieConsumed();
  static const char* nameOf(GoodieType type);

 private:
  TimelineGoodie(Timeline& timeline, GoodieType type, int progress)
      : type_(type), timelineProgress_(progress), timeline_(timeline) {}
  GoodieType type_;
  int timelineProgress_;
  Timeline& timeline_;
  ICard* cardUnlock_ = nullptr;
  ChestSlot chestSlot_{};
  int gold_ = 0;
  std::string trooper_;
  ICard* cardUpgrade_ = nullptr;
  int cardUpgradeLevel_ = 0;
  int rank_ = 0;
};

// A goodie that was opened, with what it gave.
class TimelineGoodieOpenResult {
 public:
  explicit TimelineGoodieOpenResult(TimelineGoodie& goodie) : goodie_(goodie) {}
  int getGoodieTimelineProgress() const { return goodie_.getTimelineProgress(); }
  TimelineGoodie::GoodieType getGoodieType() const { return goodie_.getType(); }
  ICard& getUnlockedCard();
  ICard& getUpgradedCard(int& level);
  std::shared_ptr<ChestOpenResult> getChestOpenResult();
  int getGold();
  std::string getUnlockedTrooperId();
  int getRank();

 private:
  void demand(TimelineGoodie::GoodieType type);
  TimelineGoodie& goodie_;
  std::shared_ptr<ChestOpenResult> cor_;
};

}  // namespace kvlib
