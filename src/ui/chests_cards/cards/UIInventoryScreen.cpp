/*
 * Fills a weapons grid and a gear grid with a tile for each card in the build, shows one of the
 * two, and opens the details of a tapped tile. The tiles are spawned on the first
 * InitializeTabsContent and afterwards only refreshed, so reloads, lookups and tap handlers all
 * walk the same assetTiles_. Entering has two stages: OnEnter stores the data and defers Arrive,
 * which refreshes the content and attaches the handlers. OnExit removes them again.
 */
#include "ui/chests_cards/cards/UIInventoryScreen.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/DragCorrector.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UINotificationManager.h"
#include "ui/framework/OpenCardScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/ScrollView.h"
#include "ui/framework/widgets/UIScrollViewTabsPanel.h"
#include "ui/level/tutorial/UITutorialPressButtonObjective.h"

namespace KTV {

using kvlib::GCore;
using kvlib::ObjectType;

constexpr int NOTIFIED_TABS = 4;

void describe(engine::Type<UIInventoryScreen>& type) {
  using T = UIInventoryScreen;
  type.base<UIBaseMainScreen>();
  type.field("linkedScrollView", &T::linkedScrollView_).fromChildren().required();
  type.field("gridWeaponsContainer", &T::gridWeaponsContainer_).required();
  type.field("gridWeapons", &T::gridWeapons_).required();
  type.field("gridGearContainer", &T::gridGearContainer_).required();
  type.field("gridGear", &T::gridGear_).required();
  type.field("pfbTileCommon", &T::pfbTileCommon_).required();
  type.field("pfbTileRare", &T::pfbTileRare_).required();
  type.field("pfbTileEpic", &T::pfbTileEpic_).required();
  type.field("pfbTileLegendary", &T::pfbTileLegendary_).required();
  type.field("tabButtons", &T::tabButtons_).fromChildren();
  type.field("titleText", &T::titleText_).required();
  type.field("weaponsTitle", &T::weaponsTitle_);
  type.field("gearTitle", &T::gearTitle_);
  type.field("openCardDetailsTutorialObjective", &T::openCardDetailsTutorialObjective_);
  type.method("ShowWeapons", &T::ShowWeapons);
  type.method("ShowGear", &T::ShowGear);
}
static engine::Registered<UIInventoryScreen> registered;

void UIInventoryScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  // Spawns the tiles ahead of the first visit, so Arrive finds them made and only refreshes them.
  // The inventory must be available by now.
  InitializeTabsContent();
}

void UIInventoryScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  screenData_ = NeededData<UIInventoryScreenData>(data);
  TimeController::ExecuteDelayedAction(this, base::method<&UIInventoryScreen::Arrive>(this));
}

void UIInventoryScreen::Arrive() {
  if (!IsOpen()) return;  // left again before it began
  if (DragCorrector* drags = DragCorrector::Instance()) drags->setEnabled(true);
  InitializeTabsContent();
  // Guards against a second Arrive without an OnExit between: each tile would get a second handler
  // and one tap would open its card twice.
  if (!isListening_) {
    isListening_ = true;
    for (CardAccessTile* tile : assetTiles_) {
      tile->TweenButton()->clicked().add([this, tile] { OnAccessTilePressed(*tile); });
    }
  }
  // A card named by the opener is shown straight away through the manager, without the broker that
  // a tap uses. This comes last, when the inventory behind it is ready.
  if (screenData_.CardDetailsToOpen) {
    Manager()->OpenScreen(uiInstance_->Screens().Get<UICardDetailsPopupScreen>(),
                          UICardDetailsScreenData(screenData_.CardDetailsToOpen), true);
  }
}

void UIInventoryScreen::OnExit() {
  broker_->Release();
  if (DragCorrector* drags = DragCorrector::Instance()) drags->setEnabled(false);
  // This drops every click handler on the buttons, not just those added in Arrive, and the flag
  // must be reset with it or the next visit would leave the tiles deaf.
  for (CardAccessTile* tile : assetTiles_) tile->TweenButton()->clicked().clear();
  isListening_ = false;
  UIBaseMainScreen::OnExit();
}

void UIInventoryScreen::OnFocusGained() {
  UIBaseMainScreen::OnFocusGained();
  ReloadTabNotifications();
}

void UIInventoryScreen::OnTabSelected(int tabIx) {
  UIBaseMainScreen::OnTabSelected(tabIx);
  // An index outside the tab row refreshes nothing here.
  if (tabIx >= 0 && tabIx < static_cast<int>(tabButtons_.size())) ReloadTabNotifications();
}

void UIInventoryScreen::PerformBack() { sceneTransitionController_->OnToggleHomeScreen(*this); }

void UIInventoryScreen::ReloadTabNotifications() {
  const int count = std::min(NOTIFIED_TABS, static_cast<int>(tabButtons_.size()));
  for (int i = 0; i < count; ++i) {
    // The tab's index is cast straight to an ObjectType, so the order of the buttons must follow
    // that enum. With two buttons only the values 0 and 1 are asked about.
    const bool hasNews = uiInstance_->UINotificationManager()->ICardHasNotification(static_cast<ObjectType>(i));
    tabButtons_[static_cast<size_t>(i)]->SetNotificationIndicatorActive(hasNews);
  }
}

void UIInventoryScreen::OnAccessTilePressed(CardAccessTile& tile) {
  UICardDetailsPopupScreen& details = *uiInstance_->Screens().Get<UICardDetailsPopupScreen>();
  // The broker gets both the tapped tile and the placeholder it is to land on. The null is passed
  // in the place before the placeholder.
  broker_->Open(uiInstance_->Manager(), this, &details, nullptr, details.TilePlaceholder(), &tile);
}

// Gives the first tile whose card has this id, or null, as for a card that PopulateGrid skipped.
CardAccessTile* UIInventoryScreen::GetCardAccessTile(const std::string& cardID) const {
  for (CardAccessTile* tile : assetTiles_) {
    if (tile->CardInfo->getId() == cardID) return tile;
  }
  return nullptr;
}

void UIInventoryScreen::ReloadData(bool isInital) {
  for (CardAccessTile* tile : assetTiles_) {
    tile->Initialize(*tile->CardInfo, false, 0);
    // Reloads asked for by the details screen pass false and so leave a tile's alpha as it stands.
    if (isInital) tile->CanvasGroup().setAlpha(1);
  }
}

// A card without a tile here is simply passed over.
void UIInventoryScreen::ReloadSingleCardView(const kvlib::ICard& card) {
  for (CardAccessTile* tile : assetTiles_) {
    if (tile->CardInfo->getId() == card.getId()) tile->Initialize(*tile->CardInfo, false, 0);
  }
}

// Appends to assetTiles_ and never empties it, so it must run once for each grid; isInited_ sees
// to that.
void UIInventoryScreen::PopulateGrid(engine::UiRect& parent, const std::vector<kvlib::ICard*>& cards) {
  for (kvlib::ICard* card : cards) {
    if (!card->isIncludedInBuild()) continue;
    CardAccessTile& tile = PoolManager::Spawn(TileTemplate(card->getRarity()), &parent.object());
    tile.Initialize(*card, false, 0);
    // A tile from the pool may come back faded, so it is made opaque.
    tile.CanvasGroup().setAlpha(1);
    assetTiles_.push_back(&tile);
  }
}

const CardAccessTile& UIInventoryScreen::TileTemplate(kvlib::Rarity rarity) const {
  switch (rarity) {
    case kvlib::Rarity::Common:
      return *pfbTileCommon_;
    case kvlib::Rarity::Rare:
      return *pfbTileRare_;
    case kvlib::Rarity::Epic:
      return *pfbTileEpic_;
    case kvlib::Rarity::Legendary:
      return *pfbTileLegendary_;
    default:
      // The message carries the number of the rarity: a value of 9 gives "Unknown Rarity: 9
      // (rarity)".
      throw std::invalid_argument("Unknown Rarity: " + std::to_string(static_cast<int>(rarity)) + " (rarity)");
  }
}

void UIInventoryScreen::InitializeTabsContent() {
  ReloadTabNotifications();
  if (!isInited_) {
    kvlib::Inventory& inventory = GCore::get().getInventory();
    PopulateGrid(*gridWeapons_, inventory.getCardsByType(ObjectType::Weapon, false));
    PopulateGrid(*gridGear_, inventory.getCardsByType(ObjectType::Gear, false));
    // Has to follow both grids, since it looks for its tile among those just made.
    PointAtRifle();
    isInited_ = true;
  } else {
    ReloadData(true);
  }
  ShowTab();
}

// A new player may be led to his first rifle.
void UIInventoryScreen::PointAtRifle() {
  // Gives up quietly when there is no objective, when the step is already done or when the rifle
  // has no tile.
  if (!openCardDetailsTutorialObjective_ || IsDone(TutorialPart::EquipM16)) return;
  CardAccessTile* tile = GetCardAccessTile(kvlib::Inventory::WEAPON_M16);
  if (!tile) return;
  TutorialHighlight highlight;
  highlight.tapArrowParentTransform = &tile->object();
  highlight.tapArrowTargetUiRect = &engine::UiRect::of(tile->CardBackgrounImage()->object());
  highlight.highlightObjects = {&tile->object()};
  highlight.highlightButtons = {tile->TweenButton()};
  // The scroll view is listed for disabling because scrolling would carry the tile away from the
  // arrow.
  highlight.disabledComponents = {linkedScrollView_};
  openCardDetailsTutorialObjective_->InitializeHighlight(highlight);
}

void UIInventoryScreen::ShowTab() {
  // Any tab other than Gear is shown as weapons.
  const bool isGear = screenData_.UIInventoryScreenTab == UIInventoryScreenTab::Gear;
  linkedScrollView_->ScrollToNormalizedPosition(0, 0, engine::Ease::Linear, {});
  titleText_->setText(isGear ? gearTitle_ : weaponsTitle_);
  gridGearContainer_->object().setActive(isGear);
  gridWeaponsContainer_->object().setActive(!isGear);
  // Button 1 is the gear tab. With two buttons and weapons on show, i = 0 gives false == false and
  // is selected, while i = 1 gives true == false and is not.
  for (size_t i = 0; i < tabButtons_.size(); ++i) tabButtons_[i]->SetSelected((i == 1) == isGear);
}

void UIInventoryScreen::SwitchTo(UIInventoryScreenTab tab) {
  if (!IsInteractable()) return;
  // ShowTab reads the tab from screenData_, so it must be stored first.
  screenData_.UIInventoryScreenTab = tab;
  ShowTab();
  OnTabSelected(static_cast<int>(tab));
}

}  // namespace KTV
