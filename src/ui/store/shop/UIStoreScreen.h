/*
 * Declares the screen of shelves. Its private steps take product data from a request with a count
 * of tries, through ShowProducts, to Build, which can hand each product to Add together with a
 * template panel and a shelf. The members keep what such a pass needs: the templates, the shelves,
 * the spawned panels, a loading flag and the handle of the news routine. Panel pointers begin as
 * null.
 */
#pragma once

#include "GCore/economy/MetaProduct.h"
#include "base/OrderedMap.h"
#include "engine/core/Only.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class StoreVisualData;
class ScrollView;
class UIScrollViewTabsPanel;
class UIStoreCardPanel;
class UIStoreFreePanel;
class UIStoreItemPanel;

// The stall: shelves that scroll to the side, with today's cards, crystals, gold, tokens and chests. Opened with a
// UIStoreScreenData, or nothing.
class UIStoreScreen : public UIBaseMainScreen {
 public:
  // Static, so it is one value for the whole program and outlives any one screen; whoever sets it
  // must also clear it.
  static inline bool IsForAd = false;  // an advert is about to be shown: the store only covers itself

  void OnReloadButtonPressed();
  void ReloadData() { OnReloadButtonPressed(); }
  void DisableButtonInput();
  void EnableButtonInput();
  // Null until a free panel has been stored, so callers check the result before use; the same
  // holds for the gold one.
  UIStoreFreePanel* StoreFreeCrystalsPanel() const { return freeCrystals_; }
  UIStoreFreePanel* StoreFreeGoldPanel() const { return freeGold_; }

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIStoreScreen>& type);
  using Products = base::OrderedMap<std::shared_ptr<kvlib::MetaProduct>>;
  void InitStoreData();
  void AskForProducts(int tries);
  void ShowProducts(const Products& products, const std::string& error);
  void Build(const Products& products);
  // The panel type is taken from the template passed in, so one body serves both item and free
  // panels.
  template <class Panel>
  Panel* Add(Panel& original, const std::shared_ptr<kvlib::MetaProduct>& product, engine::UiRect& shelf);
  void ReloadTabs();
  void ScrollToObjectAtIndex(int section);
  void ClearAll();
  engine::Routine ShowNews();

  engine::Only<SceneTransitionController> sceneTransitionController_;
  UIStoreItemPanel *goodsItem_ = nullptr, *chestItem_ = nullptr;  // the templates
  UIStoreFreePanel* freeItem_ = nullptr;
  engine::UiRect *crystalItemsContaienr_ = nullptr, *goldItemsContaienr_ = nullptr, *tokenItemsContaienr_ = nullptr,
                 *chestItemsContainer_ = nullptr;
  std::vector<UIStoreCardPanel*> cardPanels_;     // four
  std::vector<engine::UiRect*> deepLinkObjects_;  // by section
  UIScrollViewTabsPanel* tabs_ = nullptr;
  ScrollView* linkedScrollView_ = nullptr;
  engine::CanvasGroup* contentCanvasGroup_ = nullptr;
  LoadingPanel* preloader_ = nullptr;
  engine::Object* inputLocker_ = nullptr;
  engine::Object* errorPanel_ = nullptr;
  engine::Label* errorText_ = nullptr;

  std::vector<UIStoreItemPanel*> spawnedItems_;
  UIStoreFreePanel *freeCrystals_ = nullptr, *freeGold_ = nullptr;
  bool loadingProducts_ = false;
  engine::RoutineHandle news_;
  int section_ = 0;
};

}  // namespace KTV
