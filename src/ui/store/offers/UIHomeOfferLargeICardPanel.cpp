#include "ui/store/offers/UIHomeOfferLargeICardPanel.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/store/UIXpCacheData.h"
#include "ui/store/offers/OfferToDataHelper.h"

namespace KTV {

void describe(engine::Type<UIHomeOfferLargeICardPanel>& type) {
  using T = UIHomeOfferLargeICardPanel;
  type.base<UIHomeOfferLargePanel>();
  type.field("cardContainer", &T::cardContainer_).required();
  type.field("cardLevelText", &T::cardLevelText_).required();
  type.field("levelUpgradeStr", &T::levelUpgradeStr_);
  type.field("weaponUpOfferTitle", &T::weaponUpOfferTitle_);
  type.field("levelUpOfferTitle", &T::levelUpOfferTitle_);
}
static engine::Registered<UIHomeOfferLargeICardPanel> registered;

void UIHomeOfferLargeICardPanel::Initalize(UIOfferType offerType, std::shared_ptr<kvlib::BaseOffer> baseOffer) {
  UIHomeOfferLargePanel::Initalize(offerType, baseOffer);
  if (!baseOffer) return;
  const OfferToDataHelper::Upgrade upgrade = OfferToDataHelper::GetUpgradeOffer(*baseOffer);
  kvlib::ICard& card = *upgrade.card;
  xpCacheData_->OnPrePurchaseOffer(upgrade.xp);
  titleText_->setText(baseOffer->getOfferType() == kvlib::OfferType::LevelUp ? levelUpOfferTitle_
                                                                             : weaponUpOfferTitle_);
  descText_->setText(cardTileInfo_->GetCardNameText(card));
  cardLevelText_->setText(levelUpgradeStr_.format(card.getLevel(), upgrade.toLevel));
  uiCardSpawner_->DespawnCard(uiCard_);
  uiCard_ = &uiCardSpawner_->SpawnCard(card.getRarity(), cardContainer_->object(), false);
  uiCard_->InitalizeForOffer(card, 0, false);
}

void UIHomeOfferLargeICardPanel::OnScreenExit() {
  UIHomeOfferLargePanel::OnScreenExit();
  uiCardSpawner_->DespawnCard(std::exchange(uiCard_, nullptr));
}

}  // namespace KTV
