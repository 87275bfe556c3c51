#include "ui/home/RankToIconData.h"

#include "engine/core/Type.h"
#include "engine/render/Picture.h"

namespace KTV {

void describe(engine::Type<RankToIcon>& type) {
  type.field("rank", &RankToIcon::rank);
  type.field("icon", &RankToIcon::icon);
}
void describe(engine::Type<RankToIconData>& type) {
  type.field("xpTimeleineIcons", &RankToIconData::xpTimeleineIcons_);
  type.field("medalsTimelineIcons", &RankToIconData::medalsTimelineIcons_);
}
static engine::Registered<RankToIconData> registered;

engine::Picture* RankToIconData::Find(const std::vector<RankToIcon>& icons, int rank) {
  const auto found =
      std::find_if(icons.begin(), icons.end(), [rank](const RankToIcon& each) { return each.rank == rank; });
  return found == icons.end() ? nullptr : found->icon;
}

}  // namespace KTV
