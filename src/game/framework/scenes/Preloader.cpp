#include "game/framework/scenes/Preloader.h"

#include "engine/core/Object.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"

namespace KTV {

void describe(engine::Type<Preloader>& type) { type.field("image", &Preloader::image_).fromOwnObject(); }
static engine::Registered<Preloader> registered;

void Preloader::onFrame() { object().setAngle(object().angle() + ROTATION_SPEED * engine::Time::delta()); }

}  // namespace KTV
