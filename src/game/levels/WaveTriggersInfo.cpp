/*
 * Keeps a trigger in the list at most once, so that the list's size is the number of triggers
 * still to pass.
 */
#include "game/levels/WaveTriggersInfo.h"

#include <algorithm>

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<WaveTriggersInfo> registered;

void WaveTriggersInfo::RegisterWaveTrigger(WaveTrigger& t) {
  if (std::find(waveTriggers_.begin(), waveTriggers_.end(), &t) == waveTriggers_.end()) waveTriggers_.push_back(&t);
}

void WaveTriggersInfo::DeregisterWaveTrigger(WaveTrigger& t) { std::erase(waveTriggers_, &t); }

}  // namespace KTV
