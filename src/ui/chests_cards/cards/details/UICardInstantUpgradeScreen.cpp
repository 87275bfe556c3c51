#include "ui/chests_cards/cards/details/UICardInstantUpgradeScreen.h"

#include <utility>

#include "GCore/core/ICard.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/chests_cards/cards/details/InstantCardUpgradeStorage.h"
#include "ui/chests_cards/cards/details/UICardDetailStatsRow.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/LoadingPanel.h"

namespace KTV {

using ValueType = CardUpgradePropertyValueType;

void describe(engine::Type<UICardInstantUpgradeScreen>& type) {
  using T = UICardInstantUpgradeScreen;
  type.base<UIBaseMainScreen>();
  type.field("typeToVisualList", &T::typeToVisualList_).required();
  type.field("purchaseButton", &T::purchaseButton_);
  type.field("firstRow", &T::firstRow_).required();
  type.field("secondRow", &T::secondRow_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.field("cardSpawnPoint", &T::cardSpawnPoint_).required();
}
static engine::Registered<UICardInstantUpgradeScreen> registered;

void UICardInstantUpgradeScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  kvlib::ICard& card = cardUpgradeStorage_->GetCurrentDisplayOffer().card();
  if (card.getObjectType() != kvlib::ObjectType::Weapon) return CloseScreenWithOfferReset();
  SpawnCard(card);
  loadingPanel_->StopLoading();
}

void UICardInstantUpgradeScreen::CloseScreenWithOfferReset() {
  cardUpgradeStorage_->SetCurrentOfferShown();
  CloseSelf();
}

void UICardInstantUpgradeScreen::SpawnCard(kvlib::ICard& card) {
  uiCardSpawner_->DespawnCard(spawnedTile_);
  spawnedTile_ = &uiCardSpawner_->SpawnCard(card.getRarity(), cardSpawnPoint_->object(), false);
  spawnedTile_->Initialize(card, false, 0);
  spawnedTile_->InitalizeForDailyGift(card);
  spawnedTile_->TweenButton()->setEnabled(false);  // only to look at
}

void UICardInstantUpgradeScreen::UpdateStats(kvlib::ICard& card, int newLevel) {
  WeaponBase& weapon = *PlayerStats::Instance()->Inventory()->WeaponsByIds().at(card.getId());
  const CardUpgradePropertyBase& clip = weapon.CardUpgradeInfo()->GetProperty(CardPropertyType::ClipSize);
  Show(*firstRow_, card, CardPropertyType::Damage, weapon.GetDamagePerSecondInt(ValueType::CurrentLevel),
       weapon.GetDamagePerSecondInt(ValueType::SpecificLevel, newLevel), 0);
  Show(*secondRow_, card, CardPropertyType::ClipSize, clip.GetValueInt(ValueType::CurrentLevel),
       clip.GetValueInt(ValueType::SpecificLevel, newLevel), 1);
}

void UICardInstantUpgradeScreen::Show(UICardDetailStatsRow& row, kvlib::ICard& card, CardPropertyType type, int value,
                                      int next, int pos) {
  CardStat stat{.value = value, .upgradeValue = next - value, .pos = pos};
  for (const CardPropertyVisual& visual : typeToVisualList_) {
    if (visual.type != type) continue;
    stat.icon = visual.sprite;
    stat.desc = visual.desc.get();
  }
  row.ForceInitalize(card, stat);
}

void UICardInstantUpgradeScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  uiCardSpawner_->DespawnCard(std::exchange(spawnedTile_, nullptr));
}

}  // namespace KTV
