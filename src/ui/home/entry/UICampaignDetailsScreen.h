#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// What the campaign is about.
class UICampaignDetailsScreen : public UIStandInScreen {};

}  // namespace KTV
