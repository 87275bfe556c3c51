#pragma once

#include <vector>

#include "GCore/core/FBScore.h"
#include "GCore/core/MissionState.h"
#include "engine/core/Asset.h"

namespace KTV {

// What the player's friends have reached in the mission that he starts.
class UIGameplayScores : public engine::Asset {
 public:
  void OnFBScoresCB(kvlib::MissionType missionType, std::vector<kvlib::FBScore> fBScores) {
    missionType_ = missionType;
    fBScores_ = std::move(fBScores);
  }
  const std::vector<kvlib::FBScore>& GetAllFBScores() const { return fBScores_; }
  kvlib::MissionType MissionType() const { return missionType_; }
  const kvlib::FBScore* GetNextFBScore(int currentScore) const;  // the first above that; none when nobody is left

 private:
  kvlib::MissionType missionType_{};
  std::vector<kvlib::FBScore> fBScores_;
};

}  // namespace KTV
