/*
 * Fills the two reward panels of the chest details. One shows a range for each of three currencies
 * and hides those that give nothing. The other adds up the guaranteed cards and lists the counts
 * of rarities above the common one. Both can be filled again for another chest, since each call
 * sets anew what is shown and hidden.
 */
#include "ui/chests_cards/chests/details/UIChestRewardsPanel.h"

#include "GCore/economy/Chest.h"
#include "GCore/economy/Cifri.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "game/levels/CoreEnums.h"

namespace KTV {

void describe(engine::Type<UIChestRewardsPanel>& type) {
  using T = UIChestRewardsPanel;
  type.field("crystalsPanel", &T::crystalsPanel_).required();
  type.field("crystalsText", &T::crystalsText_).required();
  type.field("goldPanel", &T::goldPanel_).required();
  type.field("goldText", &T::goldText_).required();
  type.field("tokensPanel", &T::tokensPanel_).required();
  type.field("tokensText", &T::tokensText_).required();
}
static engine::Registered<UIChestRewardsPanel> registered;

void UIChestRewardsPanel::Initalize(ChestRewardRange crystalsRange, ChestRewardRange goldRange,
                                    ChestRewardRange tokensRange) {
  const auto show = [](engine::Object& panel, engine::Label& text, const ChestRewardRange& range) {
    panel.setActive(range.HasReward());
    text.setText(range.ToText());
  };
  show(*crystalsPanel_, *crystalsText_, crystalsRange);
  show(*goldPanel_, *goldText_, goldRange);
  show(*tokensPanel_, *tokensText_, tokensRange);
}

void describe(engine::Type<CardToObject>& type) {
  type.field("rarity", &CardToObject::rarity).required();
  type.field("rarityObj", &CardToObject::rarityObj).required();
  type.field("rarityText", &CardToObject::rarityText).required();
}

void describe(engine::Type<UIChestCardRewardsPanel>& type) {
  using T = UIChestCardRewardsPanel;
  type.field("cardToObjects", &T::cardToObjects_).required();
  type.field("cardsCountText", &T::cardsCountText_).required();
  type.field("atLeastObject", &T::atLeastObject_).required();
}
static engine::Registered<UIChestCardRewardsPanel> cardsRegistered;

void UIChestCardRewardsPanel::Initalize(kvlib::Chest& chestData) {
  // The loop below only turns rarities on, so those of a former chest must be turned off here.
  for (const CardToObject& each : cardToObjects_) each.rarityObj->setActive(false);
  int total = 0;
  bool hasRare = false;
  for (const kvlib::ChestDistribution& distribution : chestData.getDistributions()) {
    // Commons count towards the total but get no line of their own. With 10 commons and two other
    // rarities of 2 and 1, the total reads 13 and two lines show 2 and 1.
    total += distribution.getAtLeastCount();
    if (distribution.rarity == kvlib::Rarity::Common) continue;
    hasRare = true;
    for (const CardToObject& each : cardToObjects_) {
      if (each.rarity != distribution.rarity) continue;
      each.rarityObj->setActive(true);
      each.rarityText->setText(std::to_string(distribution.getAtLeastCount()));
    }
  }
  // With nothing but commons there is no rarity line for the "at least" to refer to, so it is
  // hidden.
  atLeastObject_->setActive(hasRare);
  cardsCountText_->setText(std::to_string(total));
}

}  // namespace KTV
