#pragma once

#include "engine/core/Only.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/store/offers/UIStoreSpecialRewardContainer.h"

namespace KTV {

class UICardSpawner;

// A card in a bundle, with its name.
class UIStoreSpecialRewardICard : public UIStoreSpecialRewardContainer, public ISpawnable {
 public:
  void Initalize(const kvlib::ICardMeta& cardMeta, engine::Color textColor);
  void DespawnCardIfNeeded();
  void OnSpawn() override {}
  void OnDespawn() override { DespawnCardIfNeeded(); }

  // The card up close, unless it is a booster or a vehicle or a reward is waited for.
  static void OpenDetails(UIInstanceMain& instance, OpenCardScreenBroker& broker, CardAccessTile& tile);

 private:
  friend void describe(engine::Type<UIStoreSpecialRewardICard>& type);
  void InitalizeCard(const kvlib::ICardMeta& cardMeta);
  void OnCardClick();
  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Only<OpenCardScreenBroker> broker_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::UiRect* cardContainer_ = nullptr;
  engine::CanvasGroup* cardGroup_ = nullptr;  // keeps the looks of what can't be pressed
  CardAccessTile* spawnedTile_ = nullptr;
};

}  // namespace KTV
