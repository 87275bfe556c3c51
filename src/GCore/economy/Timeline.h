#pragma once

#include "GCore/economy/TimelineGoodie.h"

namespace kvlib {

// A reward track beside the player's growth: of experience or of medals.
class Timeline {
 public:
  using TType = TimelineType;
  using Goodies = std::vector<std::unique_ptr<TimelineGoodie>>;  // of one progress value
  static constexpr const char *PREF_PROGRESS = "p", *PREF_RANK = "r", *PREF_SERVER_RANK = "s";

  // Built inside the core's own constructor: it must use `core`, never GCore::get().
  Timeline(GCore& core, Tallyforge& tallyforge, TType type);
  ~Timeline();

  TType getTimelineType() const { return type_; }
  GCore& getCore() const { return core_; }
  const std::vector<Goodies>& getAllGoodies() const { return goodies_; }
  std::string getPrefKey() const;
  Json getData();
  int getProgress();
  int getUnseenProgress();
  bool hasUnseenProgress();
  bool hasMaxProgress();
  int getProgressToNextGoodiePercent(std::vector<TimelineGoodie*>& nextGoodies);  // emptied when there are none
  bool hasUnopenedGoodies();
  std::vector<TimelineGoodieOpenResult> setProgressSeen();
  TimelineGoodieOpenResult generateOpenGoodieResult(TimelineGoodie& goodie);
  void setProgress();
  bool initialSetup();
  TimelineGoodie* findEarliestCardUnlockByRarity(Rarity rarity);
  int getTimelineRank();
  void setTimelineRank(int rank);
  int getServerRank();
  void setServerRank(int rank);
  void checkServerRank();
  void onResume() { checkServerRank(); }
  void onServerChanged() { getData().remove(PREF_SERVER_RANK); }
  void merge(const Json& newData);

 private:
  size_t currentGroup();  // the last one that the shown progress has reached, at least the first
  int openReached(int live, std::vector<TimelineGoodieOpenResult>& opened);
  TimelineGoodieOpenResult open(TimelineGoodie& goodie);
  void see(int progress);

  TType type_;
  GCore& core_;
  Tallyforge& tallyforge_;
  std::vector<Goodies> goodies_;
  bool inReq_ = false;
};

}  // namespace kvlib
