#include "ui/framework/widgets/UIHomeSelectedItemTile.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/Troopers.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/CardTileInfo.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f;

void describe(engine::Type<UIHomeSelectedItemTile>& type) {
  using T = UIHomeSelectedItemTile;
  type.field("itemImage", &T::itemImage_).required();
  type.field("titleText", &T::titleText_);
}
static engine::Registered<UIHomeSelectedItemTile> registered;

void UIHomeSelectedItemTile::InitalizeWithTrooper(bool animated) {
  const std::string current = kvlib::GCore::get().getTroopers().getCurrentTrooper();
  if (trooperId_ == current) return;
  const PlayerSkin& skin = *playerSkinControllerInfo_->PlayerSkinController()->PlayerSkinByTrooperId().at(current);
  trooperId_ = current;
  ChangeItem(skin.UIPlayerSkinHead(), skin.UISkinName().get(), animated);
}

void UIHomeSelectedItemTile::InitalizeWithWeapon(bool animated) {
  kvlib::ICard* equipped = kvlib::GCore::get().getInventory().getEquippedWeapon();
  ShowCard(weaponCard_, equipped, kvlib::Inventory::WEAPON_PISTOL, "PISTOL", animated);
}

void UIHomeSelectedItemTile::InitalizeWithGear(bool animated) {
  kvlib::ICard* equipped = kvlib::GCore::get().getInventory().getEquippedGear();
  ShowCard(gearCard_, equipped, kvlib::Inventory::GEAR_GRENADE, "GRENEDE", animated);
}

void UIHomeSelectedItemTile::ShowCard(std::optional<kvlib::ICard*>& shown, kvlib::ICard* card, const char* idOfNone,
                                      const char* titleOfNone, bool animated) {
  if (shown == card) return;
  shown = card;
  if (card) {
    ChangeItem(cardTileInfo_->GetCardSpriteById(card->getId()), cardTileInfo_->GetCardNameText(*card), animated);
  } else {
    ChangeItem(cardTileInfo_->GetCardSpriteById(idOfNone), titleOfNone, animated);
  }
}

void UIHomeSelectedItemTile::ChangeItem(engine::Picture* sprite, const std::string& title, bool animated) {
  change_.kill();
  const auto show = [this, sprite, title] {
    if (titleText_) titleText_->setText(title);
    itemImage_->setPicture(sprite);
    itemImage_->setNativeSize();
  };
  if (!animated) {
    if (titleText_) titleText_->setAlpha(1);
    itemImage_->setAlpha(1);
    return show();
  }
  engine::Sequence change = engine::sequence();
  if (titleText_) change.insert(0, engine::tweenAlpha(*titleText_, 0, FADE_DURATION));
  change.insert(0, engine::tweenAlpha(*itemImage_, 0, FADE_DURATION)).callAt(FADE_DURATION, show);
  if (titleText_) change.insert(FADE_DURATION, engine::tweenAlpha(*titleText_, 1, FADE_DURATION));
  change.insert(FADE_DURATION, engine::tweenAlpha(*itemImage_, 1, FADE_DURATION));
  change_ = change.delay(FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
}

}  // namespace KTV
