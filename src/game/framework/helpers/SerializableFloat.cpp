/*
 * Registers the shared number's type, so that content can set its `value`.
 */
#include "game/framework/helpers/SerializableFloat.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<SerializableFloat>& type) { type.field("value", &SerializableFloat::value_); }
static engine::Registered<SerializableFloat> registered;

}  // namespace KTV
