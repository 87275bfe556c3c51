#pragma once

#include "engine/core/Asset.h"

namespace KTV {

// What a finished campaign leaves for the home screen to tell.
class CampaignDifficultyChangeMonitor : public engine::Asset {
 public:
  void UpdateHasNewDiff(bool hasNewDiff, bool hasCompletedCampaign) {
    hasNewDifficulty_ = hasNewDiff;
    hasCompletedCampaign_ = hasCompletedCampaign;
  }
  void Reset() { UpdateHasNewDiff(false, false); }
  bool HasNewDifficulty() const { return hasNewDifficulty_; }
  bool HasCompletedCampaign() const { return hasCompletedCampaign_; }

 private:
  bool hasNewDifficulty_ = false, hasCompletedCampaign_ = false;
};

}  // namespace KTV
