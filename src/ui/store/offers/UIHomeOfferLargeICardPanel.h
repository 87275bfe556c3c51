#pragma once

#include "engine/core/Only.h"
#include "ui/store/offers/UIHomeOfferLargePanel.h"

namespace KTV {

class UICardSpawner;

// An offer that raises a card, with that card.
class UIHomeOfferLargeICardPanel : public UIHomeOfferLargePanel {
 public:
  void Initalize(UIOfferType offerType, std::shared_ptr<kvlib::BaseOffer> baseOffer) override;
  void OnScreenExit() override;

 private:
  friend void describe(engine::Type<UIHomeOfferLargeICardPanel>& type);
  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::UiRect* cardContainer_ = nullptr;
  engine::Label* cardLevelText_ = nullptr;
  engine::LocalText levelUpgradeStr_;  // takes the present level and the new one
  engine::LocalText weaponUpOfferTitle_, levelUpOfferTitle_;
  CardAccessTile* uiCard_ = nullptr;
};

}  // namespace KTV
