/*
 * Maps a card to the home screen tile that its kind flies to. The four tiles are required fields,
 * so they are returned by reference without a test.
 */
#include "ui/level/results/rewards/UICollections.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "ui/level/results/rewards/UICollectionTile.h"

namespace KTV {

void describe(engine::Type<UICollections>& type) {
  using T = UICollections;
  type.field("weapons", &T::weapons_).required();
  type.field("gear", &T::gear_).required();
  type.field("heroes", &T::heroes_).required();
  type.field("boosters", &T::boosters_).required();
}
static engine::Registered<UICollections> registered;

UICollectionTile& UICollections::TileOf(const kvlib::ICard& card) const {
  switch (card.getObjectType()) {
    case kvlib::ObjectType::Weapon:
      return *weapons_;
    case kvlib::ObjectType::Gear:
      return *gear_;
    // Every kind other than weapon and gear ends here. The hero tile is never chosen by card and
    // has its own accessor.
    default:
      return *boosters_;
  }
}

}  // namespace KTV
