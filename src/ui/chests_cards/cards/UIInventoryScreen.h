/*
 * Declares the screen that keeps weapon and gear tiles in two grids and shows one grid at a time.
 * The tiles are made once and stay in assetTiles_, while two flags keep the making and the
 * attaching of tap handlers from being repeated. The tab on show is held in screenData_, which is
 * set by the opener's data and by ShowWeapons and ShowGear.
 */
#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class CardAccessTile;
class ScrollView;
class UIScrollViewTabButton;
class UITutorialPressButtonObjective;

// The armoury: the weapons, or the gear, that the player has and could have. A tapped card grows into its details.
// Opened with a UIInventoryScreenData.
class UIInventoryScreen : public UIBaseMainScreen {
 public:
  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void OnFocusGained() override;
  void PerformBack() override;
  void OnTabSelected(int tabIx) override;

  void OnAccessTilePressed(CardAccessTile& tile);
  CardAccessTile* GetCardAccessTile(const std::string& cardID) const;  // may be none
  // True also makes every tile opaque again.
  void ReloadData(bool isInital);
  void ReloadSingleCardView(const kvlib::ICard& card);
  const std::vector<CardAccessTile*>& AssetTiles() const { return assetTiles_; }

 private:
  friend void describe(engine::Type<UIInventoryScreen>& type);
  void InitializeTabsContent();
  void PopulateGrid(engine::UiRect& parent, const std::vector<kvlib::ICard*>& cards);
  const CardAccessTile& TileTemplate(kvlib::Rarity rarity) const;
  void ReloadTabNotifications();
  void PointAtRifle();
  void ShowTab();
  // These two are registered by name in describe, so a new name here has to be matched there.
  void ShowWeapons() { SwitchTo(UIInventoryScreenTab::Weapons); }
  void ShowGear() { SwitchTo(UIInventoryScreenTab::Gear); }
  void SwitchTo(UIInventoryScreenTab tab);
  void Arrive();

  engine::Only<SceneTransitionController> sceneTransitionController_;
  ScrollView* linkedScrollView_ = nullptr;
  engine::UiRect *gridWeaponsContainer_ = nullptr, *gridWeapons_ = nullptr, *gridGearContainer_ = nullptr,
                 *gridGear_ = nullptr;
  // One template for each rarity that TileTemplate accepts.
  CardAccessTile *pfbTileCommon_ = nullptr, *pfbTileRare_ = nullptr, *pfbTileEpic_ = nullptr,
                 *pfbTileLegendary_ = nullptr;
  // Shared by all tiles: a tap opens it and leaving the screen releases it.
  engine::Only<OpenCardScreenBroker> broker_;
  std::vector<UIScrollViewTabButton*> tabButtons_;
  engine::Label* titleText_ = nullptr;
  engine::LocalText weaponsTitle_, gearTitle_;
  UITutorialPressButtonObjective* openCardDetailsTutorialObjective_ = nullptr;  // may be none

  std::vector<CardAccessTile*> assetTiles_;
  // Starts with weapons because Initialize already shows a tab before any data has come.
  UIInventoryScreenData screenData_{UIInventoryScreenTab::Weapons};
  // Never reset, so the tiles last over all visits.
  bool isInited_ = false;
  bool isListening_ = false;  // to its tiles
};

}  // namespace KTV
