/*
 * Declares a store slot that shows one of three states and keeps itself up to date with a routine.
 * The owner calls Initalize with a product and OnExitStore on leaving, and between them the
 * routine does the rest.
 */
#pragma once

#include "GCore/economy/MetaProduct.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

class UICardSpawner;
class UserInfo;

// One of today's cards, for gold: for sale, sold until the next, still locked, or none left to sell.
class UIStoreCardPanel : public engine::Component {
 public:
  void Initalize(std::shared_ptr<kvlib::MetaProduct> cardProduct);
  bool IsComplete() const;  // nothing is left to sell here
  void OnExitStore();
  void OnPurchaseItem();

 private:
  friend void describe(engine::Type<UIStoreCardPanel>& type);
  engine::Routine Refresh();
  void ShowLocked();
  void ShowActive();
  void ShowInactive();
  void ShowCard(kvlib::ICard& card);
  std::string TimeLeft() const;
  void OpenDetails();

  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<OpenCardScreenBroker> broker_;
  engine::Only<UserInfo> userInfo_;
  engine::Object *activeState_ = nullptr, *inactiveState_ = nullptr, *lockedState_ = nullptr, *lockSign_ = nullptr,
                 *completeSign_ = nullptr;
  engine::UiRect* cardSpawnPoint_ = nullptr;
  engine::Label *cardCountText_ = nullptr, *cardNameText_ = nullptr, *cardRarityText_ = nullptr,
                *activeCountDownLabel_ = nullptr, *inactiveCountDownLabel_ = nullptr, *goldText_ = nullptr,
                *lockedStateText_ = nullptr;
  engine::LocalText lockedStateStrXp_, lockedStateStrMedals_, noCardForUnlockString_, completeString_;

  // Shared with the game's core, and null until Initalize. Its product and cardMeta decide which
  // state is shown.
  std::shared_ptr<kvlib::MetaProduct> cardProduct_;
  // Runs only for a product with a card; stopped by Initalize and OnExitStore.
  engine::RoutineHandle refresh_;
  // The card that spawnedTile_ was last built for, which spares a rebuild at each tick.
  std::string lastDisplayedCardID_;
  // On loan from uiCardSpawner_. It stays on after OnExitStore, until ShowCard swaps it for the
  // next one.
  CardAccessTile* spawnedTile_ = nullptr;
};

}  // namespace KTV
