#include "game/framework/start/GCoreGetter.h"

#include "GCore/core/GCore.h"
#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<GCoreGetter> registered;

kvlib::GCore& GCoreGetter::GCore() const { return kvlib::GCore::get(); }

}  // namespace KTV
