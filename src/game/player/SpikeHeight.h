#pragma once

#include "engine/core/Content.h"

namespace KTV {

// How high the spikes of a barrier rise.
enum class SpikeHeight { High = 0, Medium = 1, Low = 2 };
void describe(engine::Enum<SpikeHeight>& names);

}  // namespace KTV
