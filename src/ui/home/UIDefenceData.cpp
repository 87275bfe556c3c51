#include "ui/home/UIDefenceData.h"

#include "base/Rounding.h"
#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<UIDefenceData>& type) { type.field("uiBaseDmg", &UIDefenceData::uiBaseDmg_); }
static engine::Registered<UIDefenceData> registered;

int UIDefenceData::GetCurrentDefenceDMG(int level) const {
  return Knows(level) ? base::roundEven(uiBaseDmg_[level - 1]) : 0;
}

int UIDefenceData::GetNextCurrentDefenceDMG(int level) const {
  return Knows(level + 1) ? GetCurrentDefenceDMG(level + 1) - GetCurrentDefenceDMG(level) : 0;
}

}  // namespace KTV
