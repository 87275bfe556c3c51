#include "ui/store/shop/UIStoreScreen.h"

#include <algorithm>
#include <functional>
#include <span>

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/StoreManager.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/DragCorrector.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/framework/widgets/ScrollView.h"
#include "ui/framework/widgets/UIScrollViewTabsPanel.h"
#include "ui/store/shop/StoreVisualData.h"
#include "ui/store/shop/UIStoreCardPanel.h"
#include "ui/store/shop/UIStoreItemPanel.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f, NEWS_INTERVAL = 0.3f, LAYOUT_DELAY = 0.1f;
constexpr int TRIES = 3;
enum Tab : size_t { CARDS_TAB, CRYSTALS_TAB, GOLD_TAB, TOKENS_TAB, CHESTS_TAB };
constexpr const char *CARDS[] = {"ca_1", "ca_2", "ca_3", "ca_4"},
                     *CRYSTALS[] = {"com.kestrova.mirewake.d_set",       "com.kestrova.mirewake.d_double_set",
                                    "com.kestrova.mirewake.d_pack",      "com.kestrova.mirewake.d_big_pack",
                                    "com.kestrova.mirewake.d_huge_pack", "com.kestrova.mirewake.d_vault"},
                     *GOLD[] = {"g_fistful", "g_stack", "g_pile", "g_mountain"},
                     *TOKENS[] = {"t_box", "t_big_box", "t_mega_box"},
                     *CHESTS[] = {"c_comm", "c_rar", "c_epic", "c_leg"};

void describe(engine::Type<UIStoreScreen>& type) {
  using T = UIStoreScreen;
  type.base<UIBaseMainScreen>();
  type.field("goodsItem", &T::goodsItem_).required();
  type.field("chestItem", &T::chestItem_).required();
  type.field("freeItem", &T::freeItem_).required();
  type.field("crystalItemsContaienr", &T::crystalItemsContaienr_).required();
  type.field("goldItemsContaienr", &T::goldItemsContaienr_).required();
  type.field("tokenItemsContaienr", &T::tokenItemsContaienr_).required();
  type.field("chestItemsContainer", &T::chestItemsContainer_).required();
  type.field("cardPanels", &T::cardPanels_).required();
  type.field("deepLinkObjects", &T::deepLinkObjects_).required();
  type.field("tabs", &T::tabs_).fromChildren().required();
  type.field("linkedScrollView", &T::linkedScrollView_).fromChildren().required();
  type.field("contentCanvasGroup", &T::contentCanvasGroup_).required();
  type.field("preloader", &T::preloader_).required();
  type.field("inputLocker", &T::inputLocker_).required();
  type.field("errorPanel", &T::errorPanel_).required();
  type.field("errorText", &T::errorText_).required();
  type.method("OnReloadButtonPressed", &T::OnReloadButtonPressed);
}
static engine::Registered<UIStoreScreen> registered;

// --- coming and going ---

void UIStoreScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  if (DragCorrector* drags = DragCorrector::Instance()) drags->setEnabled(true);
  inputLocker_->setActive(false);
  const UIStoreScreenData* wanted = DataAs<UIStoreScreenData>(data);
  section_ = wanted ? wanted->ScrollToSection : UIStoreScreenData::SECTION_SPECIAL;
  contentCanvasGroup_->setAlpha(0);
  contentCanvasGroup_->setInteractable(false);
  InitStoreData();
  news_ = start(ShowNews());
}

void UIStoreScreen::OnExit() {
  if (DragCorrector* drags = DragCorrector::Instance()) drags->setEnabled(false);
  stop(news_);
  for (UIStoreCardPanel* panel : cardPanels_) panel->OnExitStore();
  for (UIStoreItemPanel* item : spawnedItems_) {
    item->UpdateChestAlphaWithDuration(0, ScreenTweenAnimationInfo()->HideDurationPerItem());
  }
  kvlib::GCore::get().cancelRewardLoad();
  UIBaseMainScreen::OnExit();
}

void UIStoreScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  ClearAll();
}

void UIStoreScreen::PerformBack() {
  if (IsInteractable()) sceneTransitionController_->OnToggleHomeScreen(*this);
}

// --- the shelves ---

void UIStoreScreen::InitStoreData() {
  if (loadingProducts_) return;
  loadingProducts_ = true;
  ClearAll();
  preloader_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  AskForProducts(TRIES);
}

// A store that stumbles is asked again before the player hears of it.
void UIStoreScreen::AskForProducts(int tries) {
  const auto answer = [self = base::Ref(this), tries](auto& products, const auto& error) {
    if (!self) return;
    const std::string message = error ? *error : "";
    if (!message.empty() && tries > 1 && self->IsOpen()) return self->AskForProducts(tries - 1);
    self->loadingProducts_ = false;
    if (self->IsOpen()) self->ShowProducts(products, message);
  };
  kvlib::StoreManager& store = kvlib::GCore::get().getStoreManager();
  if (!store.getKnownProducts(answer)) store.getProducts(answer);
}

void UIStoreScreen::ShowProducts(const Products& products, const std::string& error) {
  errorPanel_->setActive(!error.empty());
  errorText_->setText(error);
  Build(products);
  // The shelves first grow as long as their wares need.
  engine::callAfter(LAYOUT_DELAY,
                    [this] {
                      if (IsOpen()) ReloadTabs();
                    })
      .owner(*this)
      .unscaled();
}

template <class Panel>
Panel* UIStoreScreen::Add(Panel& original, const std::shared_ptr<kvlib::MetaProduct>& product, engine::UiRect& shelf) {
  Panel& panel = PoolManager::Spawn(original, &shelf.object());
  panel.object().setScale(1);
  panel.Initalize(
      product, [this] { DisableButtonInput(); }, [this] { EnableButtonInput(); });
  spawnedItems_.push_back(&panel);
  return &panel;
}

void UIStoreScreen::Build(const Products& products) {
  const auto find = [&](const char* id) {
    const auto* found = products.find(id);
    return found ? *found : nullptr;
  };
  for (size_t i = 0; i < cardPanels_.size(); ++i) {
    cardPanels_[i]->object().setActive(true);
    if (const auto card = find(CARDS[i])) cardPanels_[i]->Initalize(card);
  }
  // Only what may come to be sold takes room; when there is nothing left, one place says so.
  const bool sellsCards =
      !std::all_of(cardPanels_.begin(), cardPanels_.end(), std::mem_fn(&UIStoreCardPanel::IsComplete));
  for (UIStoreCardPanel* panel : cardPanels_) {
    panel->object().setActive(sellsCards ? !panel->IsComplete() : panel == cardPanels_.front());
  }
  const auto fill = [&](std::span<const char* const> ids, engine::UiRect& shelf) {
    for (const char* id : ids) {
      if (const auto product = find(id)) Add(*goodsItem_, product, shelf);
    }
  };
  if (const auto product = find("d_free")) freeCrystals_ = Add(*freeItem_, product, *crystalItemsContaienr_);
  fill(CRYSTALS, *crystalItemsContaienr_);
  errorPanel_->setIndex(crystalItemsContaienr_->object().children().size() - 1);
  if (const auto product = find("g_free")) freeGold_ = Add(*freeItem_, product, *goldItemsContaienr_);
  fill(GOLD, *goldItemsContaienr_);
  fill(TOKENS, *tokenItemsContaienr_);
  bool hasChests = false;
  for (const char* id : CHESTS) {
    const auto product = find(id);
    if (!product || !product->chest() || !product->chest()->isChestRarityAvailable()) continue;
    Add(*chestItem_, product, *chestItemsContainer_);
    hasChests = true;
  }
  tabs_->Tabs().at(CHESTS_TAB).btnTab->object().setActive(hasChests);
  deepLinkObjects_.back()->object().setActive(hasChests);
}

void UIStoreScreen::ReloadTabs() {
  tabs_->Refresh();
  tabs_->Initialize(CARDS_TAB);
  ScrollToObjectAtIndex(std::exchange(section_, UIStoreScreenData::SECTION_SPECIAL));
  for (UIStoreItemPanel* item : spawnedItems_) {
    item->UpdateChestAlphaWithDuration(0, 0);
    item->UpdateChestAlphaWithDuration(1, FADE_DURATION);
  }
  preloader_->StopLoading();
  engine::tweenAlpha(*contentCanvasGroup_, 1, FADE_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this] { contentCanvasGroup_->setInteractable(true); });
}

void UIStoreScreen::ScrollToObjectAtIndex(int section) {
  engine::UiRect& content = *linkedScrollView_->content();
  const engine::UiRect& target = *deepLinkObjects_.at(section);
  const float room = content.get<engine::LineLayout>()->spacing() + content.covered().low.x;  // clear of a notch
  const float left = content.toLocal(target.worldCentre()).x - target.width() / 2 - room;
  const float least = std::min(linkedScrollView_->viewport().width() - content.width(), 0.0f);
  content.setAnchoredX(std::clamp(-left, least, 0.0f));
}

void UIStoreScreen::ClearAll() {
  for (UIStoreItemPanel* item : std::exchange(spawnedItems_, {})) PoolManager::Despawn(item->object());
  freeCrystals_ = freeGold_ = nullptr;
  errorPanel_->setActive(false);
}

void UIStoreScreen::OnReloadButtonPressed() {
  contentCanvasGroup_->setInteractable(false);  // today's cards stay where they are, unseen
  engine::tweenAlpha(*contentCanvasGroup_, 0, FADE_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this] {
        if (IsOpen()) InitStoreData();
      });
}

// A dot on the tab of whatever can be had for nothing.
engine::Routine UIStoreScreen::ShowNews() {
  const auto isReady = [](const UIStoreItemPanel* panel) { return panel && panel->MetaProduct()->getTimeLeft() <= 0; };
  for (;;) {
    co_await engine::realSeconds(NEWS_INTERVAL);
    const bool hasChest = std::any_of(spawnedItems_.begin(), spawnedItems_.end(), [](const UIStoreItemPanel* item) {
      return StoreVisualData::IsChestProduct(item->MetaProduct()->id) && item->MetaProduct()->isChestReadyForOpen();
    });
    const auto tell = [this](Tab tab, bool hasNews) {
      tabs_->Tabs().at(tab).btnTab->SetNotificationIndicatorActive(hasNews);
    };
    tell(CRYSTALS_TAB, isReady(freeCrystals_));
    tell(GOLD_TAB, isReady(freeGold_));
    tell(CHESTS_TAB, hasChest);
    tabs_->Refresh();  // the shelves have another length when the screen is turned
  }
}

// --- while something is bought ---

void UIStoreScreen::DisableButtonInput() {
  if (!IsOpen()) return;
  if (IsForAd) {
    inputLocker_->setActive(true);
  } else {
    UpdateInteractableState(false, false);
  }
  for (UIStoreItemPanel* item : spawnedItems_) item->SetInputEnabled(false);
}

void UIStoreScreen::EnableButtonInput() {
  UpdateInteractableState(true, false);
  inputLocker_->setActive(false);
  for (UIStoreItemPanel* item : spawnedItems_) {
    item->SetInputEnabled(true);
    item->StopPreloader();
  }
}

}  // namespace KTV
