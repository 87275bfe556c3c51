#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class BoosterAccessTile;
class UICardSpawner;
class UICollections;

// A card that was won: it drops in and, with the next tap, flies to the others of its kind.
class UINewPurchaseCardSuccessContainer : public engine::Component {
 public:
  void InitalizeWithICard(kvlib::ICard& card, Action shownCardCB);
  void InitalizeWithCard(const kvlib::ICardMeta& cardMeta, Action shownCardCB);
  void Animate(Action completeCB);
  void onCreate() override;

 private:
  friend void describe(engine::Type<UINewPurchaseCardSuccessContainer>& type);
  void Drop(CardAccessTile& tile, Action shownCardCB);
  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::UiRect* cardPlaceholder_ = nullptr;
  engine::CanvasGroup* cardCanvasGroup_ = nullptr;
  engine::ParticleSystem* cardDropPS_ = nullptr;
  UICollections* collections_ = nullptr;
  CardAccessTile* spawnedCard_ = nullptr;
};

}  // namespace KTV
