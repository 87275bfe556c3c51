/*
 * Declares a bundle tile with two card slots and a chest slot, and the table of themes it chooses
 * from by rarity.
 */
#pragma once

#include <vector>

#include "GCore/core/Types.h"
#include "engine/core/Math.h"
#include "ui/store/offers/tiles/UIStoreOfferItemPanel.h"

namespace engine {
class Picture;
}

namespace KTV {

class UIStoreSpecialRewardChests;
class UIStoreSpecialRewardICard;

// How a bundle of one rarity looks.
struct RarityToThemeSettings {
  kvlib::Rarity rarity = kvlib::Rarity::Common;
  engine::Picture* background = nullptr;
  // Tints the background of the close button, not the offer's picture.
  engine::Color backgroundFillColor{1, 1, 1, 1};
  engine::LocalText offerTitle, offerDescription;
  // The first colours the description and the text of descPanel_, the second the captions of cards
  // and chests.
  engine::Color descTextColor{1, 1, 1, 1}, itemsTextColor{1, 1, 1, 1};
};

// Boosters and chests, in the colours of their rarity.
class UIStoreRarityOfferItemPanel : public UIStoreOfferItemPanel {
 public:
  void Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) override;

 private:
  friend void describe(engine::Type<UIStoreRarityOfferItemPanel>& type);
  const RarityToThemeSettings* Theme() const;  // none: the template's own looks
  void ShowCards(engine::Color color);
  void ShowTheme(const RarityToThemeSettings& theme);

  UIStoreSpecialRewardICard *card1Item_ = nullptr, *card2Item_ = nullptr;
  UIStoreSpecialRewardChests* chestsItem_ = nullptr;
  // Searched from the front, so of two entries with the same rarity the later one is never used.
  std::vector<RarityToThemeSettings> themeSettings_;
  engine::Image *offerBackgroundImage_ = nullptr, *closeButtonBgrImage_ = nullptr;
  engine::Label *titleLabel_ = nullptr, *descLabel_ = nullptr;
};

}  // namespace KTV
