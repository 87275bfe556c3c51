#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// The store.
class UIStoreScreen : public UIStandInScreen {};

}  // namespace KTV
