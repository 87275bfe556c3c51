#pragma once

#include <map>
#include <optional>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "ui/framework/Types.h"

namespace engine {
class LineLayout;
class Picture;
}  // namespace engine

namespace KTV {

struct CardStat;
class AutoAimCompanion;
class BoosterBase;
class UICardDetailStatsRow;

// How a property of cards is shown.
struct CardPropertyVisual {
  CardPropertyType type = CardPropertyType::Damage;
  engine::Picture* sprite = nullptr;
  engine::LocalText desc;
};
void describe(engine::Type<CardPropertyVisual>& type);

// What a card does, in figures: what it does now, and what the next level adds.
class UICardDetailStatsPanel : public engine::Component {
 public:
  void Initalize(kvlib::ICard& card, bool animated);
  void Initalize(kvlib::ICard& card, int nextLevel);  // compared with that level instead of the next
  // What both do in a second; either may be none. `nextLevel` -1: the next one.
  int GetCalculatedDPS(WeaponBase* weapon, GearBase* gear) const;
  int GetNextCalculatedDPS(WeaponBase* weapon, GearBase* gear, int nextLevel) const;

 private:
  friend void describe(engine::Type<UICardDetailStatsPanel>& type);
  void Populate(kvlib::ICard& card, bool animated, int nextLevel);
  void PopulateWeaponRow(int nextLevel);
  void PopulateGearRow(int nextLevel);
  void PopulateBoosterRow();
  void PopulateVehiclesRow();
  void AddCompanion(const AutoAimCompanion* companion, const BoosterBase* booster);
  void AddCooldown(const GearBase& gear, int nextLevel, UICardDetailStatsRow* row, int pos);
  void Show(UICardDetailStatsRow* row, CardStat stat, std::optional<CardPropertyType> type = {});
  void ShowDescription();

  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Only<BoosterController> boosterController_;
  std::vector<CardPropertyVisual> typeToVisualList_;
  UICardDetailStatsRow *firstRow_ = nullptr, *secondRow_ = nullptr, *thirdRow_ = nullptr, *fourthRow_ = nullptr;
  engine::LineLayout* itemGroup_ = nullptr;
  engine::Object* spaceElement_ = nullptr;
  float normalVerticalSpacing_ = 0, smallVerticalSpacing_ = 0;
  engine::Label* descText_ = nullptr;
  engine::LocalText throwDamageString_, sawGunRangedString_;
  engine::Picture* sawGunRangedSprite_ = nullptr;

  kvlib::ICard* card_ = nullptr;
  bool animated_ = false;
  int rowCounter_ = 0;
};

}  // namespace KTV
