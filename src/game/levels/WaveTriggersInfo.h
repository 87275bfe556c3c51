#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

class WaveTrigger;

// The wave triggers that the player hasn't passed yet, and the passes that no wave has used yet.
class WaveTriggersInfo : public engine::Asset {
 public:
  int WaveTriggersCount() const { return static_cast<int>(waveTriggers_.size()); }
  int PendingTriggersCount() const { return pendingTriggersCount_; }
  void SetPendingTriggersCount(int count) { pendingTriggersCount_ = count; }
  void RegisterWaveTrigger(WaveTrigger& t);
  void DeregisterWaveTrigger(WaveTrigger& t);

 private:
  std::vector<WaveTrigger*> waveTriggers_;
  int pendingTriggersCount_ = 0;
};

}  // namespace KTV
