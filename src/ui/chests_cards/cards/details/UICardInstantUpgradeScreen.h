#pragma once

#include <vector>

#include "engine/core/Only.h"
#include "ui/chests_cards/cards/details/UICardDetailStatsPanel.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class InstantCardUpgradeStorage;
class UICardSpawner;

// Offers to upgrade a weapon right after its cards came out of a chest. Opened with nothing: it shows what
// InstantCardUpgradeStorage holds.
class UICardInstantUpgradeScreen : public UIBaseMainScreen {
 public:
  void UpdateStats(kvlib::ICard& card, int newLevel);
  void CloseScreenWithOfferReset();

  void OnEnter(const std::any& data) override;
  void PerformBack() override { CloseSelf(); }

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UICardInstantUpgradeScreen>& type);
  void SpawnCard(kvlib::ICard& card);
  void Show(UICardDetailStatsRow& row, kvlib::ICard& card, CardPropertyType type, int value, int next, int pos);

  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::Only<InstantCardUpgradeStorage> cardUpgradeStorage_;
  std::vector<CardPropertyVisual> typeToVisualList_;
  TweenButton* purchaseButton_ = nullptr;
  UICardDetailStatsRow *firstRow_ = nullptr, *secondRow_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  engine::UiRect* cardSpawnPoint_ = nullptr;

  CardAccessTile* spawnedTile_ = nullptr;
};

}  // namespace KTV
