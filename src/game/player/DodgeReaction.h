#pragma once

#include "engine/core/Asset.h"

namespace KTV {

// The player's roll out of harm's way.
class DodgeReaction : public engine::Asset {
 public:
  bool IsAttacking() const { return isAttacking_; }  // rolling

 private:
  bool isAttacking_ = false;
};

}  // namespace KTV
