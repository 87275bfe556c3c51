#pragma once

#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class CardAdGroupTestHelper;
class UICardDetailActionsPanel;
class UICardDetailAdUpgradeBtnPanel;
class UICardDetailStatsPanel;
class UICardDetailUpgradeAnimator;
class UICardSpawner;

// A card up close: what it does, and what can be done with it. Opened with a UICardDetailsScreenData.
class UICardDetailsPopupScreen : public UIBaseMainScreen {
 public:
  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;
  void ReloadData();
  engine::UiRect* TilePlaceholder() const { return tilePlaceholder_; }  // where the card lands

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UICardDetailsPopupScreen>& type);
  void UpgradeCardCB(bool success, bool fromAd);
  void EquipCardCB(kvlib::ICard& card);
  void OnPurchaseCB(bool success);
  void ReloadButtons();

  engine::Only<CardAdGroupTestHelper> adGroupTestHelper_;
  engine::Only<UICardSpawner> cardSpawner_;
  UICardDetailUpgradeAnimator* upgradeAnimator_ = nullptr;
  engine::UiRect *tilePlaceholder_ = nullptr, *manualTilePlaceholder_ = nullptr;
  engine::Label* titleText_ = nullptr;  // what kind of card it is
  UICardDetailStatsPanel* statsPanel_ = nullptr;
  UICardDetailActionsPanel* actionsPanel_ = nullptr;
  engine::CanvasGroup* actionsPanelCanvasGroup_ = nullptr;
  UICardDetailAdUpgradeBtnPanel* adUpgradeBtnPanel_ = nullptr;

  OpenCardScreenBroker* cardBroker_ = nullptr;  // none when the card just stands there
  kvlib::ICard* card_ = nullptr;
  CardDataTile* dataTile_ = nullptr;
  CardDataTile* ownTile_ = nullptr;  // that no broker brought
};

}  // namespace KTV
