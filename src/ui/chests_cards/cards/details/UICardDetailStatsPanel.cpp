/*
 * Turns a card into up to four rows of figures, each with its present value and the gain of a
 * later level. Both Initalize functions go through Populate, which clears the rows, picks a filler
 * by the card's type and ends with the description. The fillers compute values and hand them to
 * Show, which adds picture and text, starts the row and counts it. That count gives gear rows
 * their place in the animation and decides the spacing. Card, animation flag and count are
 * members, so they are set before a filler runs.
 */
#include "ui/chests_cards/cards/details/UICardDetailStatsPanel.h"

#include <cmath>
#include <cstdlib>

#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "game/framework/BoosterController.h"
#include "game/player/BoosterBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"
#include "game/player/companions/AutoAimCompanion.h"
#include "game/player/companions/Drone.h"
#include "game/player/companions/TurretCompanion.h"
#include "game/player/gear/GearBase.h"
#include "game/player/hits/MeleeHitDetector.h"
#include "game/player/weapons/RangedWithMeleeDetectorWeapon.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/details/UICardDetailStatsRow.h"

namespace KTV {

using ValueType = CardUpgradePropertyValueType;
constexpr size_t ROWS_WITH_ROOM = 3;

void describe(engine::Type<CardPropertyVisual>& type) {
  type.field("type", &CardPropertyVisual::type).required();
  type.field("sprite", &CardPropertyVisual::sprite).required();
  type.field("desc", &CardPropertyVisual::desc);
}

void describe(engine::Type<UICardDetailStatsPanel>& type) {
  using T = UICardDetailStatsPanel;
  type.field("typeToVisualList", &T::typeToVisualList_).required();
  type.field("firstRow", &T::firstRow_).required();
  type.field("secondRow", &T::secondRow_).required();
  type.field("thirdRow", &T::thirdRow_).required();
  type.field("fourthRow", &T::fourthRow_).required();
  type.field("itemGroup", &T::itemGroup_).fromChildren();
  // Optional: without it the spacing is left alone. With it itemGroup must be there too, since
  // Initalize uses that without a check.
  type.field("spaceElement", &T::spaceElement_);
  type.field("normalVerticalSpacing", &T::normalVerticalSpacing_);
  type.field("smallVerticalSpacing", &T::smallVerticalSpacing_);
  type.field("descText", &T::descText_);
  type.field("throwDamageString", &T::throwDamageString_);
  type.field("sawGunRangedString", &T::sawGunRangedString_);
  type.field("sawGunRangedSprite", &T::sawGunRangedSprite_);
}
static engine::Registered<UICardDetailStatsPanel> registered;

namespace {

// In the default rounding mode halves go to the even neighbour: 2.5 gives 2, and 3.5 gives 4.
int rounded(float value) { return static_cast<int>(std::nearbyint(value)); }
// A level of -1 stands for the next one; any other number is taken as the level itself.
ValueType nextType(int nextLevel) { return nextLevel == -1 ? ValueType::NextLevel : ValueType::SpecificLevel; }

template <class Card>  // a weapon or gear of the loadout
int damagePerSecond(Card* card, ValueType valueType, int level) {
  // A missing weapon or gear counts as 0, so callers can add both without checks. Each part is
  // rounded before it is added: 10.4 and 5.4 give 10 + 5 = 15, not 16.
  return card ? rounded(card->GetDamagePerSecond(valueType, level) * card->UIDamageMultiplier()) : 0;
}

// The gain is a difference, not the later value: 30 now and 34 at the next level give a value of
// 30 and a gain of 4.
CardStat stat(const CardUpgradePropertyBase& property, int nextLevel, int pos) {
  const int value = property.GetValueInt(ValueType::CurrentLevel);
  return {.value = value, .upgradeValue = property.GetValueInt(nextType(nextLevel), nextLevel) - value, .pos = pos};
}

}  // namespace

void UICardDetailStatsPanel::Initalize(kvlib::ICard& card, bool animated) {
  Populate(card, animated, -1);
  if (!spaceElement_) return;
  // Weapons and gear fill three rows at most and keep the space element with the normal spacing.
  // Vehicles set the count to 4, which hides it and draws the rows closer together.
  const bool isFull = rowCounter_ > static_cast<int>(ROWS_WITH_ROOM);
  spaceElement_->setActive(!isFull);
  itemGroup_->setSpacing(isFull ? smallVerticalSpacing_ : normalVerticalSpacing_);
}

// The type of the second argument picks the overload: true animates, while 1 compares with level
// 1. This one leaves the spacing as it is.
void UICardDetailStatsPanel::Initalize(kvlib::ICard& card, int nextLevel) { Populate(card, false, nextLevel); }

void UICardDetailStatsPanel::Populate(kvlib::ICard& card, bool animated, int nextLevel) {
  card_ = &card;
  animated_ = animated;
  rowCounter_ = 0;
  // All rows are stopped and hidden first, as the card before may have used more of them or may
  // still be counting up.
  for (UICardDetailStatsRow* row : {firstRow_, secondRow_, thirdRow_, fourthRow_}) {
    row->Reset();
    row->object().setActive(false);
  }
  switch (card.getObjectType()) {
    case kvlib::ObjectType::Weapon:
      PopulateWeaponRow(nextLevel);
      break;
    case kvlib::ObjectType::Gear:
      PopulateGearRow(nextLevel);
      break;
    case kvlib::ObjectType::Booster:
      PopulateBoosterRow();
      break;
    case kvlib::ObjectType::Vehicle:
      PopulateVehiclesRow();
      break;
  }
  ShowDescription();
}

int UICardDetailStatsPanel::GetCalculatedDPS(WeaponBase* weapon, GearBase* gear) const {
  return damagePerSecond(weapon, ValueType::CurrentLevel, -1) + damagePerSecond(gear, ValueType::CurrentLevel, -1);
}

// Gives the whole damage at that level, not the gain; callers subtract the present figure.
int UICardDetailStatsPanel::GetNextCalculatedDPS(WeaponBase* weapon, GearBase* gear, int nextLevel) const {
  return damagePerSecond(weapon, nextType(nextLevel), nextLevel) +
         damagePerSecond(gear, nextType(nextLevel), nextLevel);
}

void UICardDetailStatsPanel::PopulateWeaponRow(int nextLevel) {
  WeaponBase& weapon = *PlayerStats::Instance()->Inventory()->WeaponsByIds().at(card_->getId());
  const int damage = GetCalculatedDPS(&weapon, nullptr);
  Show(firstRow_, {.value = damage, .upgradeValue = GetNextCalculatedDPS(&weapon, nullptr, nextLevel) - damage},
       CardPropertyType::Damage);
  const auto* sawGun = dynamic_cast<RangedWithMeleeDetectorWeapon*>(&weapon);
  if (sawGun && card_->getId() == kvlib::Inventory::WEAPON_SAWGUN) {
    // The second figure comes from the damage property of the melee hit detector, but takes the
    // weapon's multiplier so that it is on the same scale as the first.
    const CardUpgradePropertyBase& blade =
        sawGun->MeleeHitDetectorPrefab()->CardUpgradeInfo()->GetProperty(CardPropertyType::Damage);
    const auto at = [&](ValueType type) { return rounded(blade.GetValue(type) * weapon.UIDamageMultiplier()); };
    const int value = at(ValueType::CurrentLevel);
    // No property type is passed, so Show keeps the picture and text given here.
    Show(secondRow_, {.icon = sawGunRangedSprite_,
                      .desc = sawGunRangedString_.get(),
                      .value = value,
                      .upgradeValue = at(ValueType::NextLevel) - value});
  }
  // Keeps the rows free of gaps: after the damage alone the count is 1 and the clip goes to the
  // second row. The saw gun has filled that one, the count is 2, and the clip goes to the third.
  Show(rowCounter_ == 1 ? secondRow_ : thirdRow_,
       stat(weapon.CardUpgradeInfo()->GetProperty(CardPropertyType::ClipSize), nextLevel, 1),
       CardPropertyType::ClipSize);
}

void UICardDetailStatsPanel::PopulateGearRow(int nextLevel) {
  GearBase& gear = *PlayerStats::Instance()->Inventory()->GearByIds().at(card_->getId());
  CardUpgradeInfoBase& info = *gear.CardUpgradeInfo();
  if (info.HasProperty(CardPropertyType::Damage)) {
    // It is used now and then: by the second it would look like nothing beside a weapon.
    const auto ofThrow = [&](ValueType type, int level) {
      return rounded(gear.GetDamagePerUse(type, level) * gear.UIDamageMultiplier());
    };
    const int damage = ofThrow(ValueType::CurrentLevel, -1);
    Show(firstRow_,
         {.desc = throwDamageString_.get(),
          .value = damage,
          .upgradeValue = ofThrow(nextType(nextLevel), nextLevel) - damage,
          .pos = rowCounter_},
         CardPropertyType::Damage);
  }
  // Only the sight of the row goes. If it was filled above it stays counted, so the duration still
  // gets pos 1 and starts one step late.
  if (card_->getId() == kvlib::Inventory::GEAR_DUMMY) firstRow_->object().setActive(false);
  if (info.HasProperty(CardPropertyType::Duration)) {
    Show(secondRow_, stat(info.GetProperty(CardPropertyType::Duration), nextLevel, rowCounter_),
         CardPropertyType::Duration);
  }
  // The row is fixed but the pos follows the count: gear with nothing but a cooldown shows it in
  // the third row with pos 0, without a delay.
  AddCooldown(gear, nextLevel, thirdRow_, rowCounter_);
}

void UICardDetailStatsPanel::AddCooldown(const GearBase& gear, int nextLevel, UICardDetailStatsRow* row, int pos) {
  // An override replaces the gear's own info entirely. If it has no cooldown, no row is shown,
  // even if the gear's own info has one.
  CardUpgradeInfoBase* info =
      gear.CooldownOverrideCardUpgradeInfo() ? gear.CooldownOverrideCardUpgradeInfo() : gear.CardUpgradeInfo();
  if (!info->HasProperty(CardPropertyType::Cooldown)) return;
  const CardUpgradePropertyBase& cooldown = info->GetProperty(CardPropertyType::Cooldown);
  const float value = cooldown.GetValue(ValueType::CurrentLevel);
  const float next = cooldown.GetValue(nextType(nextLevel), nextLevel);
  // A better cooldown is a shorter one, so the difference is negative, and a row shows no gain of
  // 0 or less. The absolute value and the minus prefix solve that. The casts drop fractions: 12
  // now and 10.5 next give 12 with a gain of 1, shown as "- 1".
  Show(row,
       {.value = static_cast<int>(value),
        .upgradeValue = static_cast<int>(std::abs(next - value)),
        .upgradeValuePrefix = "-",
        .pos = pos},
       CardPropertyType::Cooldown);
}

void UICardDetailStatsPanel::PopulateBoosterRow() {
  const std::string& id = card_->getId();
  const Inventory& loadout = *PlayerStats::Instance()->Inventory();
  // An id that matches none of these leaves the rows hidden, and only the description can show.
  if (id == BoosterController::DRONE) {
    AddCompanion(loadout.DronePrefab(), boosterController_->DroneBooster());
  } else if (id == BoosterController::TURRET) {
    AddCompanion(loadout.TurretPrefab(), boosterController_->TurretBooster());
  } else if (id == BoosterController::SPEED) {
    const CardUpgradePropertyBase& speed =
        boosterController_->SpeedBooster()->CardUpgradeInfo()->GetProperty(CardPropertyType::MovementSpeedMultiplier);
    // The property is a factor, and only the part above 1 is told: 1.25 becomes 25. With 1.5 at
    // the next level the gain is 50 - 25 = 25.
    const auto percent = [&](ValueType type) { return rounded((speed.GetValue(type) - 1) * 100); };
    const int value = percent(ValueType::CurrentLevel);
    Show(firstRow_,
         {.value = value == 0 ? 100 : value,
          .upgradeValue = percent(ValueType::NextLevel) - value,
          .valuePrefix = "+",
          .valuePostfix = "%"},
         CardPropertyType::MovementSpeedMultiplier);
  } else if (id == BoosterController::VEST) {
    const CardUpgradePropertyBase& vest =
        boosterController_->VestBooster()->CardUpgradeInfo()->GetProperty(CardPropertyType::VestPoints);
    // The present value comes from the controller, the next from the property. With 50 and 60 the
    // row reads "+50" and a gain of 10.
    const int value = rounded(boosterController_->VestBoosterValue());
    Show(firstRow_,
         {.value = value, .upgradeValue = vest.GetValueInt(ValueType::NextLevel) - value, .valuePrefix = "+"},
         CardPropertyType::VestPoints);
  }
}

// The damage is the companion's, but the multiplier is the booster's. Both levels are rounded
// before they are subtracted, so the gain always fits the figures shown.
void UICardDetailStatsPanel::AddCompanion(const AutoAimCompanion* companion, const BoosterBase* booster) {
  const auto damage = [&](ValueType type) {
    return rounded(companion->GetDamagePerSecond(type) * booster->UIDamageMultiplier());
  };
  const int value = damage(ValueType::CurrentLevel);
  Show(firstRow_, {.value = value, .upgradeValue = damage(ValueType::NextLevel) - value}, CardPropertyType::Damage);
}

void UICardDetailStatsPanel::PopulateVehiclesRow() {
  const bool isMech = card_->getId() == BoosterController::MECH;
  // Any vehicle other than the mech gets the arms of the tank.
  const VehicleArms& arms =
      PlayerStats::Instance()->Inventory()->ArmsOf(isMech ? PlayerSkinType::Mech : PlayerSkinType::Tank);
  // Both must exist: the damage sum would accept a null, but the clip and cooldown rows use them
  // without a check.
  WeaponBase* weapon = arms.weapon;
  GearBase* gear = arms.gear;
  const int damage = GetCalculatedDPS(weapon, gear);
  Show(firstRow_, {.value = damage, .upgradeValue = std::abs(GetNextCalculatedDPS(weapon, gear, -1) - damage)},
       CardPropertyType::Damage);
  Show(secondRow_, {.pos = 1}, CardPropertyType::ArmorPoints);
  Show(thirdRow_, stat(weapon->CardUpgradeInfo()->GetProperty(CardPropertyType::ClipSize), -1, 2),
       CardPropertyType::ClipSize);
  AddCooldown(*gear, -1, fourthRow_, 3);
  rowCounter_ = 4;  // it has no room to spare, whatever the gear tells
}

void UICardDetailStatsPanel::Show(UICardDetailStatsRow* row, CardStat stat, std::optional<CardPropertyType> type) {
  if (type) {
    // A text given by the caller wins over the one in the list, but the picture is replaced. If a
    // type is listed twice, the last picture and the first text that is not empty are used. A type
    // not listed leaves the stat as it came.
    for (const CardPropertyVisual& visual : typeToVisualList_) {
      if (visual.type != *type) continue;
      stat.icon = visual.sprite;
      if (stat.desc.empty()) stat.desc = visual.desc.get();
    }
  }
  row->object().setActive(true);
  row->Initalize(*card_, stat, animated_);
  ++rowCounter_;
}

void UICardDetailStatsPanel::ShowDescription() {
  if (!descText_) return;
  const std::string text = cardTileInfo_->GetCardDescText(*card_);
  // A text of nothing but blanks or line breaks counts as none, so no empty label takes up room.
  const bool hasText = text.find_first_not_of(" \t\r\n") != std::string::npos;
  descText_->object().setActive(hasText);
  if (hasText) descText_->setText(text);
}

}  // namespace KTV
