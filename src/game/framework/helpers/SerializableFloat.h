#pragma once

#include "engine/core/Asset.h"

namespace KTV {

// One number that several things share.
class SerializableFloat : public engine::Asset {
 public:
  float Value() const { return value_; }

 private:
  friend void describe(engine::Type<SerializableFloat>& type);
  float value_ = 0;
};

}  // namespace KTV
