/*
 * Ties a waiting thing to its owner's handle and, for an object or component, to the object's life
 * number at that time.
 */
#include "engine/core/Owner.h"

#include "engine/core/Object.h"

namespace engine {

Owner::Owner(const base::Referable* owner) {
  if (!owner) return;
  handle_ = owner->handle();
  if (const auto* component = dynamic_cast<const Component*>(owner)) {
    object_ = &component->object();
  } else {
    object_ = dynamic_cast<const Object*>(owner);
  }
  if (object_) life_ = object_->life();
}

bool Owner::alive() const {
  // The default handle means nobody and always counts as alive. Otherwise the handle is asked
  // first, since object_ may only be read while the owner lives.
  return handle_ == base::Handle{} || (handle_.alive() && (!object_ || object_->life() == life_));
}

}  // namespace engine
