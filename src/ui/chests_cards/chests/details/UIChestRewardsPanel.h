/*
 * Declares the panels for the money and the cards a chest may hold, with the small structs that
 * feed them.
 */
#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

struct ChestRewardRange {
  int min = 0, max = 0;
  // Both ends must be above zero: a range of 0 to 5 counts as no reward, and its panel is hidden.
  bool HasReward() const { return min > 0 && max > 0; }
  // Equal ends are not merged, so 5 and 5 give "5 - 5".
  std::string ToText() const { return std::to_string(min) + " - " + std::to_string(max); }
};

// How much money a chest may hold.
class UIChestRewardsPanel : public engine::Component {
 public:
  void Initalize(ChestRewardRange crystalsRange, ChestRewardRange goldRange, ChestRewardRange tokensRange);

 private:
  friend void describe(engine::Type<UIChestRewardsPanel>& type);
  engine::Object *crystalsPanel_ = nullptr, *goldPanel_ = nullptr, *tokensPanel_ = nullptr;
  engine::Label *crystalsText_ = nullptr, *goldText_ = nullptr, *tokensText_ = nullptr;
};

struct CardToObject {
  kvlib::Rarity rarity{};
  engine::Object* rarityObj = nullptr;
  engine::Label* rarityText = nullptr;
};
void describe(engine::Type<CardToObject>& type);

// How many cards it holds, and how many of the rarer ones at least.
class UIChestCardRewardsPanel : public engine::Component {
 public:
  void Initalize(kvlib::Chest& chestData);

 private:
  friend void describe(engine::Type<UIChestCardRewardsPanel>& type);
  std::vector<CardToObject> cardToObjects_;
  engine::Label* cardsCountText_ = nullptr;
  engine::Object* atLeastObject_ = nullptr;
};

}  // namespace KTV
