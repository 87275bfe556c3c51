#pragma once

#include <optional>

#include "tests/ui/framework/HubGame.h"

namespace KTV {
class Map;
struct MapScreenData;
}  // namespace KTV

// The hub with a campaign to get on in, and its map.
class MapGame : public HubGame {
 public:
  using HubGame::HubGame;

  KTV::World* world(const std::string& id);
  void win(const std::string& world, int levels, int stars = 3);  // the first so many of them
  void winAll(const std::string& world);
  void giveFirstWeapons();  // with them, better chests can be filled
  void openMap(std::optional<KTV::MapScreenData> data);
  void leaveMap();  // by the way back, as often as it takes
  KTV::Map& map() const;
};
