/*
 * Declares the actions panel of a card's details, the states it can be in and the component that
 * turns a state into visible objects. The panel works out the state and hands it over; the
 * component knows which objects belong to it, and nothing of adverts or purchases.
 */
#pragma once

#include <map>

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;

class CardAdGroupTestHelper;
class UICardDetailAdUpgradeBtnPanel;
class UICardDetailEquipPanel;
class UICardDetailUpgradeBtnPanel;

// What can be done with a card now.
enum class ActionsPanelState {
  ITEM_LOCKED = 0,
  ITEM_MAXED = 1,
  // By purchase alone: an advert isn't possible, or was refused.
  ITEM_CAN_UPGRADE = 2,
  ITEM_CAN_UPGRADE_WITH_AD = 3,
  ITEM_CANT_UPGRADE = 4,
  ITEM_PURCHASE = 5,  // for cards that are sold; none is for now
  // An advert is possible but not confirmed yet; the panel is hidden meanwhile.
  ITEM_CAN_UPGRADE_WITH_AD_LOADING = 6,
};
void describe(engine::Enum<ActionsPanelState>& names);

struct ActionsLayoutType {
  ActionsPanelState state = ActionsPanelState::ITEM_LOCKED;
  std::vector<engine::Object*> objects;  // seen in that state
};
void describe(engine::Type<ActionsLayoutType>& type);

// Which parts of the actions panel are seen in which state.
class UICardDetailActionsPositions : public engine::Component {
 public:
  void InitalizeWithState(ActionsPanelState state, kvlib::ICard& card);
  void onCreate() override;

 private:
  friend void describe(engine::Type<UICardDetailActionsPositions>& type);
  void PlayXpParticles();
  // The first entry for a state counts, and a state without one throws.
  std::vector<ActionsLayoutType> layoutTypes_;
  // Switched off before each layout is applied. An object that is in a layout but not here would
  // stay on after its state has passed.
  std::vector<engine::Object*> allObjects_;
  std::vector<engine::Object*> equipRelated_;  // only for weapons and gear
  // May be null; then no particles are played.
  engine::ParticleSystem* xpParticleSystem_ = nullptr;
};

// The buttons of a card's details: take it along, upgrade it for gold or an advert; or why that can't be.
class UICardDetailActionsPanel : public engine::Component {
 public:
  using Upgraded = std::function<void(bool success, bool fromAd)>;
  using Equipped = std::function<void(kvlib::ICard& card)>;
  using Purchased = std::function<void(bool success)>;

  void Initalize(kvlib::ICard& card, Upgraded onUpgradeCardCB, Equipped onEquipCardCB, Purchased onPurchaseCardCB);
  // Needs Initalize first, as it reads the card. It can run again at any time after that, and does
  // when the advert's answer comes.
  void ReloadData();
  void ReloadUpgradeButtonPanel(kvlib::ICard& card);
  void OnUpgradeCardClick();
  void OnEquipCardClick();
  void OnConfirmGoToStoreScreen(bool confirmed);
  void PlayXPSound();
  void OnScreenExit();

  KTV::TweenButton* UpgradeButton() const { return upgradeButton_; }
  KTV::TweenButton* AdButton() const { return adButton_; }
  engine::Object* AdContainer() const { return adContaiener_; }

 private:
  friend void describe(engine::Type<UICardDetailActionsPanel>& type);
  ActionsPanelState GetCurrentState() const;
  void OnUpgradeCompleteCB(bool status);
  // Passes failures on as well, unlike OnUpgradeCompleteCB, which reports only success.
  void OnAdWatched(bool status) { onUpgradeCardCB_(status, true); }
  void OnAdStateKnown();
  bool IsUpgradeTutorialRunning() const;
  std::string LockedText() const;
  void Allow(bool isAllowed);

  engine::Only<CardAdGroupTestHelper> adGroupTestHelper_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::Only<AudioControllerBase> audioController_;
  UICardDetailActionsPositions* actionPanelPos_ = nullptr;
  UICardDetailUpgradeBtnPanel* upgradeBtnPanel_ = nullptr;
  UICardDetailAdUpgradeBtnPanel* adUpgradeBtnPanel_ = nullptr;
  engine::Label* lockedText_ = nullptr;
  engine::LocalText lockedTextXPStr_, lockedTextMedalsStr_, xpLocString_;
  engine::Label* xpRewardText_ = nullptr;
  UICardDetailEquipPanel* equipPanel_ = nullptr;
  KTV::TweenButton *upgradeButton_ = nullptr, *adButton_ = nullptr;
  engine::Object* adContaiener_ = nullptr;
  std::string equipWeaponSound_, equipGearSound_, upgradeSuccessSound_, xpGainSound_;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  LoadingPanel* purchaseLoadingPanel_ = nullptr;
  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;

  // Not owned. Initalize sets it and the methods use it without a check, so the card must outlive
  // its time on this panel.
  kvlib::ICard* card_ = nullptr;
  // Called without a check for being empty, so Initalize has to be given a real function here and
  // for the equip callback.
  Upgraded onUpgradeCardCB_;
  Equipped onEquipCardCB_;
  Purchased onPurchaseCardCB_;
};

}  // namespace KTV
