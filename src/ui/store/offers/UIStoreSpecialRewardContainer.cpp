/*
 * Writes the parts of a bundle: plain amounts in the base class, chests in the subclass. Both end
 * in Write, which sets colour and text of the one label. The chest part also spawns a chest
 * object, plays its idle animation and listens for taps, keeping the product so that a later tap
 * can open its details.
 */
#include "ui/store/offers/UIStoreSpecialRewardContainer.h"

#include "GCore/economy/Chest.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

void describe(engine::Type<UIStoreSpecialRewardContainer>& type) {
  type.field("rewardValueText", &UIStoreSpecialRewardContainer::rewardValueText_).required();
}
static engine::Registered<UIStoreSpecialRewardContainer> registered;

void UIStoreSpecialRewardContainer::Write(const std::string& text, engine::Color color) {
  rewardValueText_->setColor(color);
  rewardValueText_->setText(text);
}

void UIStoreSpecialRewardContainer::InitalizeWithCurrency(int currency, engine::Color textColor,
                                                          const std::string& postfix) {
  // The space belongs to the postfix: 500 with "gold" gives "500 gold", and with an empty postfix
  // just "500".
  Write(engine::format("{0:N0}", currency) + (postfix.empty() ? "" : " " + postfix), textColor);
}

void UIStoreSpecialRewardContainer::InitalizeWithMetaProduct(std::shared_ptr<kvlib::MetaProduct>, int count,
                                                             engine::Color textColor) {
  // Only the "x" is set at size 58; the count after it keeps the label's own size.
  Write(engine::format("<size=58>x </size> {0:N0}", count), textColor);
}

// --- chests ---

void describe(engine::Type<UIStoreSpecialRewardChests>& type) {
  using T = UIStoreSpecialRewardChests;
  type.base<UIStoreSpecialRewardContainer>();
  type.field("chestContainer", &T::chestContainer_).required();
  type.field("chestsCount", &T::chestsCount_);
}
static engine::Registered<UIStoreSpecialRewardChests> registeredChests;

void UIStoreSpecialRewardChests::InitalizeWithMetaProduct(std::shared_ptr<kvlib::MetaProduct> metaProduct, int count,
                                                          engine::Color textColor) {
  metaProduct_ = std::move(metaProduct);
  // The chest object is spawned once and used again on later fills; a new one is made only when
  // the reference is empty.
  if (!chestObject_) chestObject_ = uiChestSpawner_->Spawn(*chestContainer_, UIChestSpawner::SCALE_NORMAL);
  const std::shared_ptr<kvlib::Chest> chest = metaProduct_->chest();
  chestObject_->Initalize(chest.get());
  chestObject_->PlayIdleAnimaiton();
  // The panel can be filled many times over the same chest object. Without clearing first, each
  // fill would add another handler and one tap would open the details several times.
  chestObject_->TweenButton()->clicked().clear();
  chestObject_->TweenButton()->clicked().add(base::method<&UIStoreSpecialRewardChests::OnOpenChestDetails>(this));
  // Unlike the base class, the main label names the rarity here. The number goes to chestsCount_,
  // which a layout may leave out.
  Write(engine::Texts::get(UIChestObject::RarityToString(chest->getRarity())), textColor);
  if (chestsCount_) chestsCount_->setText(std::to_string(count));
}

void UIStoreSpecialRewardChests::OnOpenChestDetails() {
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  screens.Get<UIChestDetailsPopupScreen>()->OpenAbove(*screens.Get<UIStoreScreen>(), ChestDetailsData(metaProduct_));
}

void UIStoreSpecialRewardChests::onDisable() {
  // Drops the handler that points to this component; the next InitalizeWithMetaProduct adds it
  // again.
  if (chestObject_) chestObject_->TweenButton()->clicked().clear();
}

}  // namespace KTV
