#include "game/player/CardUpgradeInfoBase.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "base/Rounding.h"
#include "engine/core/Format.h"
#include "engine/core/Math.h"
#include "engine/core/Type.h"
#include "game/player/CardPropertyGlobalMultipliersInfo.h"

namespace KTV {

void describe(engine::Enum<CardPropertyType>& names) {
  using T = CardPropertyType;
  names.value("Damage", T::Damage).value("ClipSize", T::ClipSize).value("Duration", T::Duration);
  names.value("Cooldown", T::Cooldown).value("MovementSpeedMultiplier", T::MovementSpeedMultiplier);
  names.value("HealthPoints", T::HealthPoints).value("VestPoints", T::VestPoints).value("ArmorPoints", T::ArmorPoints);
}

void describe(engine::Type<CardUpgradePropertyBase>& type) {
  type.field("type", &CardUpgradePropertyBase::cardPropertyType_).required();
  type.field("minLevelValue", &CardUpgradePropertyBase::minLevelValue_).required();
  type.field("maxLevelValue", &CardUpgradePropertyBase::maxLevelValue_).required();
}
void describe(engine::Type<CardUpgradePropertyConstant>& type) {
  type.field("type", &CardUpgradePropertyConstant::cardPropertyType_).required();
  type.field("value", &CardUpgradePropertyConstant::minLevelValue_).required();
}
void describe(engine::Type<CardUpgradeInfoBase>& type) {
  type.field("cardUpgradeId", &CardUpgradeInfoBase::cardUpgradeId_);
  type.field("cardUpgradeProperties", &CardUpgradeInfoBase::cardUpgradeProperties_);
}
void describe(engine::Type<CardUpgradeInfoConstant>& type) {
  type.field("cardUpgradeId", &CardUpgradeInfoConstant::cardUpgradeId_);
  type.field("constantCardUpgradeProperties", &CardUpgradeInfoConstant::constantCardUpgradeProperties_).required();
}
static engine::Registered<CardUpgradeInfoBase> registered;
static engine::Registered<CardUpgradeInfoConstant> registeredConstant;

// --- a property ---

float CardUpgradePropertyBase::GlobalMultiplier() const {
  const CardPropertyGlobalMultipliersInfo* multipliers = CardPropertyGlobalMultipliersInfo::Instance();
  return multipliers ? multipliers->GetGlobalMultiplier(cardPropertyType_) : 1;
}

float CardUpgradePropertyBase::Value() const { return value_ * GlobalMultiplier(); }
int CardUpgradePropertyBase::IntValue() const { return base::roundEven(Value()); }

float CardUpgradePropertyBase::UpgradeStep() const {
  return (maxLevelValue_ - minLevelValue_) / static_cast<float>(cardUpgradeInfo_->UpgradesCount());
}

void CardUpgradePropertyBase::Initialize(CardUpgradeInfoBase& owner) {
  cardUpgradeInfo_ = &owner;
  ApplyUpgrade();
}

float CardUpgradePropertyBase::valueAt(int level) const {
  const int upgrades = cardUpgradeInfo_->UpgradesCount();
  if (upgrades <= 0) return minLevelValue_;
  const float part = static_cast<float>(level - 1) / static_cast<float>(upgrades);
  return minLevelValue_ + (maxLevelValue_ - minLevelValue_) * engine::clamp01(part);
}

float CardUpgradePropertyBase::GetValueForLevel(int level) const { return valueAt(level) * GlobalMultiplier(); }

float CardUpgradePropertyBase::GetValue(CardUpgradePropertyValueType valueType, int specificLevel) const {
  switch (valueType) {
    case CardUpgradePropertyValueType::CurrentLevel:
      return Value();
    case CardUpgradePropertyValueType::MinLevel:
      return minLevelValue_ * GlobalMultiplier();
    case CardUpgradePropertyValueType::MaxLevel:
      return maxLevelValue_ * GlobalMultiplier();
    case CardUpgradePropertyValueType::NextLevel:
      return cardUpgradeInfo_->card().isMaxLevel() ? Value() : GetValueForLevel(currentLevel_ + 1);
    case CardUpgradePropertyValueType::SpecificLevel:
      return GetValueForLevel(std::clamp(specificLevel, 0, cardUpgradeInfo_->card().getMaxLevel()));
  }
  throw std::invalid_argument(
      engine::format("Unknown {0}: {1}", "CardUpgradePropertyValueType", static_cast<int>(valueType)));
}

int CardUpgradePropertyBase::GetValueInt(CardUpgradePropertyValueType valueType, int specificLevel) const {
  return base::roundEven(GetValue(valueType, specificLevel));
}

void CardUpgradePropertyBase::ValidateLevel() {
  if (currentLevel_ != cardUpgradeInfo_->card().getLevel()) ApplyUpgrade();
}

void CardUpgradePropertyBase::ApplyUpgrade() {
  currentLevel_ = cardUpgradeInfo_->card().getLevel();
  value_ = valueAt(currentLevel_);
}

// --- a card ---

void CardUpgradeInfoBase::onCreate() {
  if (cardUpgradeId_.empty()) cardUpgradeId_ = name().substr(name().rfind('/') + 1);
}

kvlib::ICard* CardUpgradeInfoBase::CardInfo() const {
  return kvlib::GCore::get().getInventory().getCardById(cardUpgradeId_);
}
kvlib::ICard& CardUpgradeInfoBase::card() const {
  if (kvlib::ICard* card = CardInfo()) return *card;
  throw std::runtime_error(name() + ": there is no card '" + cardUpgradeId_ + "'");
}
bool CardUpgradeInfoBase::IsUnlocked() const { return card().isAvailable(); }
bool CardUpgradeInfoBase::IsEquipped() const { return card().isEquipped(); }
kvlib::Rarity CardUpgradeInfoBase::Rarity() const { return card().getRarity(); }
int CardUpgradeInfoBase::UpgradesCount() const { return card().getMaxLevel() - 1; }

void CardUpgradeInfoBase::add(CardUpgradePropertyBase& property) {
  if (!propertiesByTypes_.emplace(property.CardPropertyType(), &property).second) {
    throw std::runtime_error(name() + " has " + engine::Enum<CardPropertyType>::nameOf(property.CardPropertyType()) +
                             " twice");
  }
  property.Initialize(*this);
}

void CardUpgradeInfoBase::Initialize() {
  for (CardUpgradePropertyBase& property : cardUpgradeProperties_) add(property);
}

void CardUpgradeInfoConstant::Initialize() {
  for (CardUpgradePropertyConstant& property : constantCardUpgradeProperties_) add(property);
}

bool CardUpgradeInfoBase::HasProperty(CardPropertyType type) {
  if (!std::exchange(isInitialized_, true)) Initialize();
  return propertiesByTypes_.count(type) > 0;
}

CardUpgradePropertyBase& CardUpgradeInfoBase::GetProperty(CardPropertyType type) {
  if (!HasProperty(type)) {
    throw std::runtime_error(name() + " has no " + engine::Enum<CardPropertyType>::nameOf(type));
  }
  CardUpgradePropertyBase& property = *propertiesByTypes_.at(type);
  property.ValidateLevel();
  return property;
}

}  // namespace KTV
