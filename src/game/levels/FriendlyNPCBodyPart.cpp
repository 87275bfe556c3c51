/*
 * Ties a body region to the TargetDummy among its parents, so that the base class sends hits,
 * bites and poison there and not to the player.
 */
#include "game/levels/FriendlyNPCBodyPart.h"

#include "engine/core/Type.h"
#include "game/player/companions/TargetDummy.h"

namespace KTV {

void describe(engine::Type<FriendlyNPCBodyPart>& type) {
  type.base<FriendlyBodyPartBase>();
  type.field("targetDummy", &FriendlyNPCBodyPart::targetDummy_).fromParents();
}
static engine::Registered<FriendlyNPCBodyPart> registered;

engine::Object& FriendlyNPCBodyPart::OwnerObject() const { return targetDummy_->object(); }
IFriendly& FriendlyNPCBodyPart::Friendly() const { return *targetDummy_; }

}  // namespace KTV
