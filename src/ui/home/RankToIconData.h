#pragma once

#include <vector>

#include "engine/core/Asset.h"

namespace engine {
class Picture;
}

namespace KTV {

struct RankToIcon {
  int rank = 0;
  engine::Picture* icon = nullptr;
};

// The badges of the ranks on both timelines; none for a rank without one.
class RankToIconData : public engine::Asset {
 public:
  engine::Picture* GetXPIconFromRank(int rank) const { return Find(xpTimeleineIcons_, rank); }
  engine::Picture* GetMedalsIconFromRank(int rank) const { return Find(medalsTimelineIcons_, rank); }

 private:
  friend void describe(engine::Type<RankToIconData>& type);
  static engine::Picture* Find(const std::vector<RankToIcon>& icons, int rank);
  std::vector<RankToIcon> xpTimeleineIcons_, medalsTimelineIcons_;
};

}  // namespace KTV
