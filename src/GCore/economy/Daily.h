#pragma once

#include <map>

#include "GCore/core/ICardMeta.h"
#include "GCore/core/Types.h"
#include "base/Random.h"

namespace kvlib {

// What the claim of a daily reward gave.
struct DailyRewardClaimResult {
  bool status = false;
  bool isTooEarly = false;  // by the server's clock
  std::shared_ptr<ChestOpenResult> chestOpenResult;
  std::vector<ICardMeta> cardsMeta;
  int gold = 0, tokens = 0;
};

// Three timed rewards, each with a second claim for a video, and a special chest for the points they earn.
class Daily {
 public:
  enum class Reward { Card = 0, Gold = 1, Tokens = 2, Special = 3 };
  static constexpr const char* PREF_DAILY_REWARD = "drw";
  static constexpr float TOKENS_DEVIATION = 0.25f, GOLD_DEVIATION = 0.25f, CARDS_DEVIATION = 0.25f;
  static constexpr int TIME_GOLD_SECONDS = 3600, TIME_CARD_SECONDS = 10800, TIME_TOKENS_SECONDS = 21600;
  static constexpr int CLAIMABLE_WITH_AD_SECONDS = 240;
  static constexpr int GOLD_POINTS = 1, CARD_POINTS = 2, TOKENS_POINTS = 3;
  static constexpr const char *PREF_POINTS = "p", *PREF_CARD = "ca", *PREF_ID = "i_", *PREF_TIME = "t_",
                              *PREF_CLAIM = "c_";  // one that the server hasn't answered
  static constexpr int N_DAILY_ID = 1, N_REPEAT_TIME = 86400;
  static constexpr const char* N_DAILY_PARAM = "daily";
  using ClaimCallback = Action<DailyRewardClaimResult>;

  Daily(NativeComm::storage2::Storage2& st, InventoryInternal& inventory, GCore& core, SlotsMasterInternal& slots,
        Tallyforge& tallyforge, Action<std::string> onNotifScheduledCB);
  Seconds getTimeLeft(Reward r, bool& isAdTimer);
  Seconds getTimeLeftInternal(Reward r, bool& timeExists);
  int getStartTimeSinceEpoch(Reward r);
  void setStartTimeSinceEpoch(Reward r, bool fromAd, bool reset);
  bool canClaimWithAd(Reward r);
  bool canClaim(Reward r, bool& timeExists);
  bool canClaim(Reward r);
  bool hasClaimableReward();
  void claim(Reward r, ClaimCallback cb);
  void claimWithAd(Reward r, ClaimCallback cb);
  void getGoldReward(int& min, int& max);
  void getTokensReward(int& min, int& max);
  int getInventoryGold(bool ad, bool max);
  int getInventoryTokens(bool ad, bool max);
  int getDeviation(int value, float deviation);
  std::vector<ICardMeta> getCardsReward();  // empty when none can be drawn; draws one when needed
  bool setCard(bool willGetFromAd);
  std::shared_ptr<Chest> getSpecialReward();
  int getSpecialPoints();
  void setSpecialPoints(int points);
  int getRequiredSpecialPoints();
  std::string getId(Reward r);
  Json getData();
  bool scheduleNotifications();
  void stopNotifications();
  void reset();
  static const char* nameOf(Reward r);

 private:
  std::vector<ICardMeta> getCardsMetaFromList();  // the stored offer
  bool hasCardOffer();
  Seconds getWaitingTime(Reward r);  // 0 while there is nothing to wait for
  void claim2(Reward r, bool fromAd, ClaimCallback cb);
  void claimSpecial(ClaimCallback cb);
  void onGranted(Reward r, bool fromAd, int points);
  void onClaimedReward(Reward r, bool fromAd, int chestTier);

  NativeComm::storage2::Storage2& st_;
  base::MersenneTwister rand_;
  InventoryInternal& inventory_;
  GCore& core_;
  SlotsMasterInternal& slots_;
  Tallyforge& tallyforge_;
  Action<std::string> onNotifScheduledCB_;
  std::optional<Rarity> prevSpecialRarity_;
  std::map<Reward, double> adClaimable_;  // when it was last claimed normally
};

}  // namespace kvlib
