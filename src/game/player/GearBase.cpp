#include "game/player/GearBase.h"

#include "engine/core/Type.h"
#include "game/player/CardUpgradeInfoBase.h"

namespace KTV {

void describe(engine::Type<GearBase>& type) { type.field("cardUpgradeInfo", &GearBase::cardUpgradeInfo_).required(); }
static engine::Registered<GearBase> registered;

std::string GearBase::getId() { return cardUpgradeInfo_->CardUpgradeId(); }

}  // namespace KTV
