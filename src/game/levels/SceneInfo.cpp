#include "game/levels/SceneInfo.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<SceneInfo>& type) { type.field("sceneName", &SceneInfo::sceneName_); }
static engine::Registered<SceneInfo> registered;

}  // namespace KTV
