#pragma once

#include "GCore/core/GTWrapper.h"

namespace KTV {

using kvlib::GTWrapper;  // also the tests of the game core need it

}  // namespace KTV
