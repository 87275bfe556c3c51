/*
 * Dresses a skeleton as the equipped hero each time its canvas goes from hidden to shown. onFrame
 * watches for that change and calls Dress, which finds the weapon, sets skin and aim, and then the
 * clothes.
 */
#include "ui/framework/widgets/ChosenHero.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiRect.h"
#include "game/player/Inventory.h"
#include "game/player/TrooperClothes.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void describe(engine::Type<ChosenHero>& type) {
  type.field("skeleton", &ChosenHero::skeleton_).fromOwnObject().required();
  type.field("rect", &ChosenHero::rect_).fromOwnObject().required();
  type.field("animation", &ChosenHero::animation_);
  type.field("takesAim", &ChosenHero::takesAim_);
}
static engine::Registered<ChosenHero> registered;

void ChosenHero::onStart() {
  // Track 0 carries the body's animation; Dress puts the aim on track 1 above it.
  if (!animation_.empty()) skeleton_->tracks().set(0, animation_);
}

void ChosenHero::onFrame() {
  const engine::Canvas* canvas = rect_->canvas();
  const bool isShown = canvas && canvas->isShown();
  // Only the first shown frame dresses him. Since onEnable resets wasShown_, enabling the figure
  // again dresses him anew.
  if (isShown && !wasShown_) Dress();
  wasShown_ = isShown;
}

void ChosenHero::Dress() {
  const kvlib::ICard* card = kvlib::GCore::get().getInventory().getEquippedWeapon();
  const std::vector<WeaponBase*>& weapons = loadout_->AllWeapons();
  const auto carried = std::find_if(weapons.begin(), weapons.end(),
                                    [&](WeaponBase* each) { return card && each->getId() == card->getId(); });
  // With no equipped card, or one that matches no weapon, he carries the first weapon, so the
  // loadout must not be empty.
  const WeaponBase& weapon = carried == weapons.end() ? *weapons.front() : **carried;
  // The same skin is not set again, so the aim animation does not restart either.
  if (skeleton_->skins().empty() || skeleton_->skins().back() != weapon.Skin()) {
    skeleton_->setSkin(weapon.Skin());
    if (takesAim_) skeleton_->tracks().set(1, weapon.AimAnimationKey());
  }
  WearTrooperClothes(*skeleton_);
}

}  // namespace KTV
