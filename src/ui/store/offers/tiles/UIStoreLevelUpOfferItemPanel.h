/*
 * Declares the bundle tile that borrows card tiles from a spawner and gives others a read-only
 * view of them.
 */
#pragma once

#include <vector>

#include "engine/core/Only.h"
#include "ui/store/offers/tiles/UIStoreOfferItemPanel.h"

namespace KTV {

class UICardSpawner;

// Gold and the cards for the next upgrades.
class UIStoreLevelUpOfferItemPanel : public UIStoreOfferItemPanel, public ISpawnable {
 public:
  void Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) override;
  void OnSpawn() override {}
  void OnDespawn() override;
  const std::vector<CardAccessTile*>& SpawnedCards() const { return spawnedCards_; }  // the gold first

 private:
  friend void describe(engine::Type<UIStoreLevelUpOfferItemPanel>& type);
  engine::Only<OpenCardScreenBroker> broker_;
  engine::Only<UICardSpawner> cardSpawner_;
  engine::UiRect* cardsContainer_ = nullptr;
  // On loan from cardSpawner_, not owned. The pointers hold until OnDespawn, which Initalize calls
  // too.
  std::vector<CardAccessTile*> spawnedCards_;
};

}  // namespace KTV
