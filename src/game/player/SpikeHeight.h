#pragma once

namespace KTV {

// How high the spikes of a barrier rise.
enum class SpikeHeight { High = 0, Medium = 1, Low = 2 };

}  // namespace KTV
