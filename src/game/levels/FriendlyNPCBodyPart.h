#pragma once

#include "game/levels/FriendlyBodyPartBase.h"

namespace KTV {

class TargetDummy;

// Of the dummy that draws enemies off.
class FriendlyNPCBodyPart : public FriendlyBodyPartBase {
 public:
  engine::Object& OwnerObject() const override;
  IFriendly& Friendly() const override;

 private:
  friend void describe(engine::Type<FriendlyNPCBodyPart>& type);
  TargetDummy* targetDummy_ = nullptr;
};

}  // namespace KTV
