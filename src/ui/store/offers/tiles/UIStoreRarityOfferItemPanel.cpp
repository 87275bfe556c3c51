/*
 * Dresses a bundle of one or two cards plus chests in a theme picked by the product's rarity.
 * Initalize hands the product to the base class first, because Theme and ShowCards read it back
 * through MetaProduct. The theme supplies one colour for the captions of cards and chests, and
 * ShowTheme applies the rest. A product without chests, or with a number of cards that doesn't
 * fit, ends in an exception.
 */
#include "ui/store/offers/tiles/UIStoreRarityOfferItemPanel.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/levels/CoreEnums.h"
#include "ui/store/offers/UIStoreSpecialRewardDescPanel.h"
#include "ui/store/offers/tiles/UIStoreSpecialRewardICard.h"

namespace KTV {

void describe(engine::Type<RarityToThemeSettings>& type) {
  using T = RarityToThemeSettings;
  // Only the rarity is marked as required: Theme finds an entry by it, while the other fields have
  // defaults in the struct.
  type.field("rarity", &T::rarity).required();
  type.field("background", &T::background);
  type.field("backgroundFillColor", &T::backgroundFillColor);
  type.field("offerTitle", &T::offerTitle);
  type.field("offerDescription", &T::offerDescription);
  type.field("descTextColor", &T::descTextColor);
  type.field("itemsTextColor", &T::itemsTextColor);
}
void describe(engine::Type<UIStoreRarityOfferItemPanel>& type) {
  using T = UIStoreRarityOfferItemPanel;
  type.base<UIStoreOfferItemPanel>();
  type.field("card1Item", &T::card1Item_).required();
  type.field("card2Item", &T::card2Item_).required();
  type.field("chestsItem", &T::chestsItem_).required();
  type.field("themeSettings", &T::themeSettings_);
  type.field("offerBackgroundImage", &T::offerBackgroundImage_).required();
  type.field("closeButtonBgrImage", &T::closeButtonBgrImage_).required();
  type.field("titleLabel", &T::titleLabel_).required();
  type.field("descLabel", &T::descLabel_).required();
}
static engine::Registered<UIStoreRarityOfferItemPanel> registered;

// The first entry with the product's rarity wins. The result points into themeSettings_, so it
// holds only as long as that list isn't changed.
const RarityToThemeSettings* UIStoreRarityOfferItemPanel::Theme() const {
  const auto found =
      std::find_if(themeSettings_.begin(), themeSettings_.end(),
                   [this](const RarityToThemeSettings& each) { return each.rarity == MetaProduct()->offerRarity; });
  return found == themeSettings_.end() ? nullptr : &*found;
}

void UIStoreRarityOfferItemPanel::Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) {
  UIStoreOfferItemPanel::Initalize(std::move(metaProduct), std::move(onBuyClickCB), std::move(onCancelBuyCB));
  const Product& product = MetaProduct();
  const RarityToThemeSettings* theme = Theme();
  // Without a theme the captions are white, the same colour a theme has by default.
  const engine::Color color = theme ? theme->itemsTextColor : engine::Color{1, 1, 1, 1};
  descPanel_->Initalize(product);
  ShowCards(color);
  if (product->chestCount <= 0) throw std::logic_error("Presenting Rariry Offer Without Chests!");
  chestsItem_->InitalizeWithMetaProduct(product, product->chestCount, color);
  if (theme) ShowTheme(*theme);
  ShowDiscount(product->offerDiscount);
  ShowPrice(product->offerPriceInCrystals);
}

// Takes one or two cards; none, or three and more, throw before either slot is touched.
void UIStoreRarityOfferItemPanel::ShowCards(engine::Color color) {
  const std::vector<kvlib::ICardMeta>& cards = MetaProduct()->cardsMeta;
  if (cards.empty()) throw std::logic_error("Meta Product Is NULL IN Rarity Offer");
  if (cards.size() > 2) {
    throw std::logic_error("No Cards IN Rarity Offer OR cardsMeta Lenght < 2 -- " + std::to_string(cards.size()));
  }
  card1Item_->Initalize(cards[0], color);
  // A bundle of one card hides the second slot and leaves its contents alone, since cards[1]
  // doesn't exist then.
  card2Item_->object().setActive(cards.size() == 2);
  if (cards.size() == 2) card2Item_->Initalize(cards[1], color);
}

void UIStoreRarityOfferItemPanel::ShowTheme(const RarityToThemeSettings& theme) {
  offerBackgroundImage_->setPicture(theme.background);
  offerBackgroundImage_->setNativeSize();
  closeButtonBgrImage_->setColor(theme.backgroundFillColor);
  titleLabel_->setText(theme.offerTitle);
  descLabel_->setText(theme.offerDescription);
  descLabel_->setColor(theme.descTextColor);
  // The panel's own text follows the description's colour, so both change together with the theme.
  descPanel_->DescText().setColor(theme.descTextColor);
}

}  // namespace KTV
