#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

class UICollectionTile;

// The tiles of all that the player collects, as they stand on the home screen.
class UICollections : public engine::Component {
 public:
  UICollectionTile& TileOf(const kvlib::ICard& card) const;
  UICollectionTile& Heroes() const { return *heroes_; }

 private:
  friend void describe(engine::Type<UICollections>& type);
  UICollectionTile *weapons_ = nullptr, *gear_ = nullptr, *heroes_ = nullptr, *boosters_ = nullptr;
};

}  // namespace KTV
