#include "game/player/DodgeReaction.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<DodgeReaction> registered;

}  // namespace KTV
