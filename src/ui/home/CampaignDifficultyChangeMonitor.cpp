#include "ui/home/CampaignDifficultyChangeMonitor.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<CampaignDifficultyChangeMonitor> registered;

}  // namespace KTV
