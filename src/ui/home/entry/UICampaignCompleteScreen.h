#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The campaign is won.
class UICampaignCompleteScreen : public UIStandInScreen {};

}  // namespace KTV
