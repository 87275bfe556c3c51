/*
 * Declares the part of the details popup that shows a chest and the buttons for its state. The
 * panel owns the course of things, from Initalize through entering and leaving, while a
 * UIChestDetailsState only swaps its own buttons for a spinner and back. ChestStateToObjects links
 * the two, by telling which button groups belong to which state.
 */
#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"

namespace KTV {

class UIChestRunningPanel;

// The buttons of one state, with a spinner for when they are at work.
class UIChestDetailsState : public engine::Component {
 public:
  void StartLoadingWithColor(LoadingPanel::LoadingColor color);
  void StopLoading(bool showCanvasGroup);
  void OnScreenEnter();

 private:
  friend void describe(engine::Type<UIChestDetailsState>& type);
  engine::CanvasGroup* canvasGroup_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
};

// A list by its type, yet the panel uses it only when it holds exactly one group.
struct ChestStateToObjects {
  ChestDetailsState state{};
  std::vector<UIChestDetailsState*> objects;
};
void describe(engine::Type<ChestStateToObjects>& type);

// Shows the chest itself, its name, and the buttons of its state.
class UIChestDetailsStatePanel : public engine::Component {
 public:
  using Chest = std::shared_ptr<kvlib::Chest>;
  void Initalize(ChestDetailsState state, std::shared_ptr<kvlib::MetaProduct> metaProduct, Chest chest,
                 kvlib::ChestSlot slot, Action reloadCB);
  void OnScreenEnter(float duration);
  void OnScreenExit(float duration);
  void OnScreenExitComplete();
  // Ends the refreshing of the running panel, the shaking and both timers, but leaves the chest
  // where it is.
  void StopAllRoutines();
  void StartLoadingWithColor(LoadingPanel::LoadingColor color);
  void StopLoading(bool showCanvas);
  UIChestObject* TakeChest(kvlib::Chest& chest);  // for the reveal: the panel forgets it

  // Null before the first Initalize, and again after TakeChest or OnScreenExitComplete.
  KTV::UIChestObject* UIChest() const { return uiChest_.get(); }
  UIChestAssignTimer* ChestTimer() const { return chestTimer_; }
  engine::Object* StartButtonPanel() const { return startButtonPanel_; }
  UIChestRunningPanel* ChestRunningPanel() const { return runningPanel_; }
  ChestDetailsState State() const { return state_; }

 private:
  friend void describe(engine::Type<UIChestDetailsStatePanel>& type);
  void SpawnChest(kvlib::Chest& chest);
  void ShowTitle(kvlib::Chest& chest);
  engine::Routine ShakeNowAndThen();

  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::UiRect* chestPlaceholder_ = nullptr;
  engine::Image* light_ = nullptr;  // in which it stands
  engine::Label *titleText_ = nullptr, *tierText_ = nullptr;
  engine::LocalText tierStr_;
  std::vector<UIChestDetailsState*> allStatesObjects_;
  std::vector<ChestStateToObjects> stateToObjects_;
  UIChestAssignTimer *chestTimer_ = nullptr, *eventChestTimer_ = nullptr;
  UIChestRunningPanel* runningPanel_ = nullptr;
  engine::Label *priceText_ = nullptr, *storePriceText_ = nullptr;
  engine::Object* startButtonPanel_ = nullptr;

  // Empty means that no chest stands here; the methods test this to decide whether to spawn, fade
  // or despawn.
  engine::LifeRef<KTV::UIChestObject> uiChest_;
  ChestDetailsState state_ = ChestDetailsState::STATE_INFO;
  // The button group of state_, or null when that state has no single group.
  UIChestDetailsState* detailsState_ = nullptr;
  engine::RoutineHandle shake_;
};

}  // namespace KTV
