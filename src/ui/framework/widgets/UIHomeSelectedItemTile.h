#pragma once

#include <optional>

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

// The hero, weapon or gear that the player has chosen.
class UIHomeSelectedItemTile : public engine::Component {
 public:
  void InitalizeWithTrooper(bool animated);
  void InitalizeWithWeapon(bool animated);
  void InitalizeWithGear(bool animated);
  void ChangeItem(engine::Picture* sprite, const std::string& title, bool animated);

 private:
  friend void describe(engine::Type<UIHomeSelectedItemTile>& type);
  void ShowCard(std::optional<kvlib::ICard*>& shown, kvlib::ICard* card, const char* idOfNone, const char* titleOfNone,
                bool animated);

  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Image* itemImage_ = nullptr;
  engine::Label* titleText_ = nullptr;                  // may be none
  std::optional<kvlib::ICard*> weaponCard_, gearCard_;  // shown last; at first not even none
  std::string trooperId_;
  engine::Tween change_;
};

}  // namespace KTV
