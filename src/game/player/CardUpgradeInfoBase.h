#pragma once

#include <map>

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "engine/core/Content.h"
#include "game/framework/Types.h"

namespace KTV {

// What cards improve when they are upgraded. The numbers are stored.
enum class CardPropertyType {
  Damage = 0,
  ClipSize = 100,
  Duration = 300,
  Cooldown = 400,
  MovementSpeedMultiplier = 500,
  HealthPoints = 666,
  VestPoints = 700,
  ArmorPoints = 800,
};
void describe(engine::Enum<CardPropertyType>& names);
// At which level a value is asked for.
enum class CardUpgradePropertyValueType { CurrentLevel = 0, MinLevel, MaxLevel, NextLevel, SpecificLevel };

// One property of a card: its value lies on the line between those of the first and the last level.
class CardUpgradePropertyBase {
 public:
  virtual ~CardUpgradePropertyBase() = default;
  virtual float Value() const;  // at the card's level, with what effects in the level make of it
  virtual int IntValue() const;
  virtual float UpgradeStep() const;
  virtual void Initialize(CardUpgradeInfoBase& owner);
  virtual float GetValue(CardUpgradePropertyValueType valueType, int specificLevel = -1) const;
  virtual int GetValueInt(CardUpgradePropertyValueType valueType, int specificLevel = -1) const;
  virtual void ValidateLevel();
  virtual void ApplyUpgrade();
  virtual float GetValueForLevel(int level) const;
  KTV::CardPropertyType CardPropertyType() const { return cardPropertyType_; }
  float GlobalMultiplier() const;

 protected:
  friend void describe(engine::Type<CardUpgradePropertyBase>& type);
  KTV::CardPropertyType cardPropertyType_ = KTV::CardPropertyType::Damage;
  float minLevelValue_ = 0, maxLevelValue_ = 0;
  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  int currentLevel_ = 0;
  float value_ = 0;

 private:
  float valueAt(int level) const;
};
void describe(engine::Type<CardUpgradePropertyBase>& type);

// The same value at every level.
class CardUpgradePropertyConstant : public CardUpgradePropertyBase {
 public:
  float Value() const override { return minLevelValue_ * GlobalMultiplier(); }
  float UpgradeStep() const override { return 0; }
  void Initialize(CardUpgradeInfoBase& owner) override {}
  float GetValue(CardUpgradePropertyValueType valueType, int specificLevel = -1) const override { return Value(); }
  void ValidateLevel() override {}
  void ApplyUpgrade() override {}
  float GetValueForLevel(int level) const override { return Value(); }

 private:
  friend void describe(engine::Type<CardUpgradePropertyConstant>& type);
};
void describe(engine::Type<CardUpgradePropertyConstant>& type);

// A card's name in the game core's catalogue and its properties. Level and rarity are the core's, asked afresh each
// time.
class CardUpgradeInfoBase : public engine::Asset {
 public:
  const std::string& CardUpgradeId() const { return cardUpgradeId_; }
  virtual bool IsUnlocked() const;
  virtual bool IsEquipped() const;
  virtual kvlib::Rarity Rarity() const;
  virtual int UpgradesCount() const;
  virtual kvlib::ICard* CardInfo() const;  // none when the catalogue lacks it
  kvlib::ICard& card() const;              // fails then
  virtual void Initialize();
  void onCreate() override;
  virtual CardUpgradePropertyBase& GetProperty(CardPropertyType type);  // fails when the card has none of that type
  virtual bool HasProperty(CardPropertyType type);

 protected:
  friend void describe(engine::Type<CardUpgradeInfoBase>& type);
  void add(CardUpgradePropertyBase& property);
  std::string cardUpgradeId_;  // the asset's own name unless given
  std::vector<CardUpgradePropertyBase> cardUpgradeProperties_;
  std::map<CardPropertyType, CardUpgradePropertyBase*> propertiesByTypes_;
  bool isInitialized_ = false;
};

// Something that is no card and has no levels.
class CardUpgradeInfoConstant : public CardUpgradeInfoBase {
 public:
  bool IsUnlocked() const override { return true; }
  bool IsEquipped() const override { return false; }
  kvlib::Rarity Rarity() const override { return kvlib::Rarity::Common; }
  int UpgradesCount() const override { return 0; }
  kvlib::ICard* CardInfo() const override { return nullptr; }
  void onCreate() override {}  // needs no id
  void Initialize() override;

 private:
  friend void describe(engine::Type<CardUpgradeInfoConstant>& type);
  std::vector<CardUpgradePropertyConstant> constantCardUpgradeProperties_;
};

}  // namespace KTV
