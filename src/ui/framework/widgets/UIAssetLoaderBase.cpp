/*
 * Requests large pieces of the interface and places copies of them in their containers, provided
 * the screen still wants them when they arrive. A load can't be called back, so a counter stands
 * in for cancelling: each request remembers its number, and a new request or an exit raises the
 * counter and makes older answers void. The modes' loader does the same per visit, but waits for
 * three pieces and their pictures before it shows its content.
 */
#include "ui/framework/widgets/UIAssetLoaderBase.h"

#include "engine/core/Type.h"
#include "engine/render/PictureLoader.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/framework/ScreenBase.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/framework/widgets/UIAsset.h"

namespace KTV {

void describe(engine::Type<UIAssetLoaderBase>& type) {
  using T = UIAssetLoaderBase;
  type.field("loadingPanel", &T::loadingPanel_).fromChildren();
  type.field("spawnPlaceholder", &T::spawnPlaceholder_).fromOwnObject();
}
static engine::Registered<UIAssetLoaderBase> registered;

void UIAssetLoaderBase::OnScreenEnter(UIInstanceBase* uiInstance, ScreenBase* screen, UIAssetType assetType,
                                      Placed onCompleteCB) {
  StartLoading();
  // An instance without a manager can't be asked about open screens, so its piece counts as
  // wanted.
  const auto isWanted = [uiInstance, screen] {
    return !uiInstance->Manager() || uiInstance->Manager()->IsScreenOpen(screen);
  };
  Request(assetType, isWanted, std::move(onCompleteCB));
}

void UIAssetLoaderBase::OnMessageEnter(UIAssetType assetType, Placed onCompleteCB) {
  Request(assetType, {}, std::move(onCompleteCB));
}

// Places it unless another request or the exit came between.
void UIAssetLoaderBase::Request(UIAssetType assetType, std::function<bool()> isWanted, Placed onCompleteCB) {
  // The number is raised before the load begins, because the loader may answer within the call and
  // must find its own number current.
  const auto arrived = [self = base::Ref(this), request = ++request_, isWanted = std::move(isWanted),
                        onCompleteCB = std::move(onCompleteCB)](UIAsset* original) {
    // If request 2 follows while 1 is loading, the answer to 1 ends here. It leaves the loading
    // panel alone, as request 2 is still waiting behind it.
    if (!self || request != self->request_) return;
    self->StopLoading();
    // In these cases the callback isn't called, and a piece placed earlier stays where it is.
    if (!original || (isWanted && !isWanted())) return;
    Remove(self->spawnedAsset_);
    self->spawnedAsset_ = &Place(*original, *self->spawnPlaceholder_);
    if (onCompleteCB) onCompleteCB(self->spawnedAsset_.get());
  };
  uiAssetLoader_->LoadUIAssetAsync(assetType, arrived);
}

void UIAssetLoaderBase::OnMapScreenEnter(const ScreenBase& screen, UIAssetType assetType, Placed cb) {
  StartLoading();
  uiAssetLoader_->LoadUIAssetAsync(
      assetType, [self = base::Ref(this), request = ++request_, &screen, cb = std::move(cb)](UIAsset* original) {
        if (!self || request != self->request_) return;
        self->StopLoading();
        // Nothing is placed here, so there is nothing to remove on exit. The callback is called
        // untested and must be set; it gets null after a failed load.
        if (screen.IsOpen()) cb(original);
      });
}

void UIAssetLoaderBase::OnScreenExit() {
  // Makes an answer that is still on its way void, so nothing is placed after the exit.
  ++request_;
  StopLoading();
  Remove(spawnedAsset_);
}

void UIAssetLoaderBase::StartLoading() const {
  if (loadingPanel_) loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
}

void UIAssetLoaderBase::StopLoading() const {
  if (loadingPanel_) loadingPanel_->StopLoading();
}

UIAsset& UIAssetLoaderBase::Place(UIAsset& original, engine::UiRect& container) {
  UIAsset& placed = PoolManager::Spawn(original, &container.object());
  placed.object().setScale(1);
  return placed;
}

void UIAssetLoaderBase::Remove(base::Ref<UIAsset>& placed) {
  if (placed) placed->object().destroy();
  // Emptying the reference makes a second removal do nothing.
  placed = nullptr;
}

void describe(engine::Type<UITrooperAssetLoader>& type) { type.base<UIAssetLoaderBase>(); }
static engine::Registered<UITrooperAssetLoader> trooperRegistered;

// --- the modes ---

void describe(engine::Type<UIModesAssetLoader>& type) {
  using T = UIModesAssetLoader;
  type.base<UIAssetLoaderBase>();
  type.field("contentCanvasGroup", &T::contentCanvasGroup_).required();
  type.field("campaignImageContainer", &T::campaignImageContainer_).required();
  type.field("endlessImageContainer", &T::endlessImageContainer_).required();
  type.field("defenceImageContainer", &T::defenceImageContainer_).required();
}
static engine::Registered<UIModesAssetLoader> modesRegistered;

void UIModesAssetLoader::OnScreenEnter(ScreenBase* screen) {
  contentCanvasGroup_->setAlpha(0);
  contentCanvasGroup_->setInteractable(false);
  StartLoading();
  struct Part {
    UIAssetType type;
    engine::UiRect* container;
    base::Ref<UIAsset>* placed;
  };
  const Part parts[] = {{UIAssetType::MODE_CAMPAIGN_BGR, campaignImageContainer_, &campaignAsset_},
                        {UIAssetType::MODE_ENDLESS_BGR, endlessImageContainer_, &endlessAsset_},
                        {UIAssetType::MODE_DEFENCE_BGR, defenceImageContainer_, &defenceAsset_}};
  // The full count is set before the first request, since a template may be handed over at once.
  // Counting up inside the loop would let the first such arrival reach zero and show the modes
  // with two pieces missing.
  missing_ = static_cast<int>(std::size(parts));
  for (const Part& part : parts) {
    uiAssetLoader_->LoadUIAssetAsync(
        part.type, [self = base::Ref(this), visit = visit_, part, screen = base::Ref(screen)](UIAsset* original) {
          // part.placed points into this component, so self has to be tested before it is used.
          if (!self || visit != self->visit_ || !screen || !screen->IsOpen()) return;
          if (original) *part.placed = &Place(*original, *part.container);
          self->OnArrived();
        });
  }
}

// A picture that can't be loaded must not keep the modes from the player.
void UIModesAssetLoader::OnArrived() {
  if (--missing_ > 0) return;
  // The images are gathered after the last arrival, so those inside the newly placed pieces are
  // among them.
  for (const engine::Image* each : contentCanvasGroup_->object().allInChildren<engine::Image>()) {
    if (each->picture()) engine::PictureLoader::get().expect(*each->picture());
  }
  start(Show());
}

// Not before their pictures are there, which come one a frame: all at once would hold the screen up.
engine::Routine UIModesAssetLoader::Show() {
  // Kept to compare after the wait. If the player leaves and comes back, visit 0 has become 1, and
  // the old routine must not reveal content that the new visit is still loading.
  const int visit = visit_;
  co_await engine::waitWhile([] { return engine::PictureLoader::get().isReadingAhead(); });
  if (visit != visit_) co_return;  // he has left meanwhile
  StopLoading();
  engine::tweenAlpha(*contentCanvasGroup_, 1, 0.3f).unscaled(TimeController::DevIgnoreUITimeScale);
  contentCanvasGroup_->setInteractable(true);
}

void UIModesAssetLoader::OnScreenExit() {
  // Voids the loads still under way as well as a Show that is waiting for pictures.
  ++visit_;
  for (base::Ref<UIAsset>* placed : {&campaignAsset_, &endlessAsset_, &defenceAsset_}) Remove(*placed);
}

}  // namespace KTV
