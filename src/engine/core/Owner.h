#pragma once

#include <cstdint>

#include "base/Handle.h"

namespace engine {

class Object;

// Whom something that waits must not outlive: nobody, something that may be destroyed, or one life of a pooled object.
class Owner {
 public:
  Owner() = default;
  explicit Owner(const base::Referable* owner);  // none: nobody
  bool alive() const;
  bool is(const base::Referable& other) const { return handle_ == other.handle(); }  // in whatever life
  base::Handle handle() const { return handle_; }
  friend bool operator==(const Owner&, const Owner&) = default;

 private:
  base::Handle handle_;
  const Object* object_ = nullptr;  // whose life counts
  uint32_t life_ = 0;
};

}  // namespace engine
