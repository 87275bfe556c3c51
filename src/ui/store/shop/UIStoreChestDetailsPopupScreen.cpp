/*
 * Shows what a store chest holds, sells it for crystals and opens it. OnEnter takes product and
 * chest from the screen's data, and ReloadDetailsScreen draws everything from them, both on entry
 * and after a purchase. A purchase goes from the button through the confirm screen to the store
 * manager and back to OnPurchased, while opening ends in OnOpened, which hands the chest's visual
 * to another screen. currentChest_ is the state they share: it is set only together with product_,
 * and null means there is nothing left to do here.
 */
#include "ui/store/shop/UIStoreChestDetailsPopupScreen.h"

#include <charconv>

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/StoreManager.h"
#include "base/Log.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UserInfo.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

void describe(engine::Type<UIStoreChestDetailsPopupScreen>& type) {
  using T = UIStoreChestDetailsPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("light", &T::light_).required();
  type.field("goldRewardText", &T::goldRewardText_).required();
  type.field("cardsRewardText", &T::cardsRewardText_).required();
  type.field("chestTitleText", &T::chestTitleText_).required();
  type.field("chestTierText", &T::chestTierText_).required();
  type.field("priceText", &T::priceText_).required();
  type.field("cardCircleWidth", &T::cardCircleWidth_);
  type.field("circlesLayoutElement", &T::circlesLayoutElement_).required();
  type.field("cardToObjects", &T::cardToObjects_).required();
  type.field("openContainer", &T::openContainer_).required();
  type.field("purchaseContainer", &T::purchaseContainer_).required();
  type.field("openChestButton", &T::openChestButton_).required();
  type.field("closeScreenButton", &T::closeScreenButton_).required();
  type.field("tierLocString", &T::tierLocString_);
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.method("OnOpenChestButtonPress", &T::OnOpenChestButtonPress);
  type.method("OnPurchaseButtonPressed", &T::OnPurchaseButtonPressed);
}
static engine::Registered<UIStoreChestDetailsPopupScreen> registered;

void UIStoreChestDetailsPopupScreen::onCreate() {
  UIBaseMainScreen::onCreate();
  // The map points into cardToObjects_, so that list must not change afterwards. Of two entries
  // with the same rarity the later one stays.
  for (const CardToObject& each : cardToObjects_) rarityToObj_[each.rarity] = &each;
}

void UIStoreChestDetailsPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // Data of another type leaves product and chest null, and ReloadDetailsScreen then closes the
  // screen.
  const ChestDetailsData* record = DataAs<ChestDetailsData>(data);
  product_ = record ? record->metaProduct : nullptr;
  currentChest_ = product_ ? product_->chest() : nullptr;
  // A chest still here from a fade that hasn't finished is used again, so that there is never a
  // second one in the placeholder.
  if (!chest_) chest_ = uiChestSpawner_->Spawn(*chestPlaceholder_, UIChestSpawner::SCALE_LARGE);
  engine::tweenAlpha(chest_->SkeletonGraphic(), 1, ScreenTweenAnimationInfo()->ShowDurationPerItem())
      .from(0.0f)
      .unscaled(TimeController::DevIgnoreUITimeScale);
  ReloadDetailsScreen();
}

void UIStoreChestDetailsPopupScreen::ReloadDetailsScreen() {
  // Price and ShowCards rely on this check, as they use product_ and currentChest_ without one of
  // their own.
  if (!chest_ || !currentChest_) return Manager()->CloseScreen(this, false);
  chest_->Initalize(currentChest_.get());
  chest_->PlayIdleAnimaiton();
  light_->setColor(uiChestSpawner_->LightOf(currentChest_->getRarity()));
  int min = 0, max = 0;
  // The range of tokens is only logged. The call for gold below overwrites both numbers before the
  // label is written.
  currentChest_->getTokensRange(min, max);
  base::Log::info("MIN Tokens : " + std::to_string(min) + " MAX Tokens: " + std::to_string(max));
  currentChest_->getGoldRange(min, max);
  goldRewardText_->setText(std::to_string(min) + " - " + std::to_string(max));
  ShowCards();
  // The label called title carries the tier, and the one called tier carries the rarity.
  chestTitleText_->setText(tierLocString_.format(currentChest_->getTier()));
  chestTierText_->setText(engine::Texts::get(UIChestObject::RarityToString(currentChest_->getRarity())));
  priceText_->setText(engine::format("<sprite=3> {0:N0}", Price()));
  // Exactly one of the two containers is on: a chest that is ready offers opening, any other
  // offers buying.
  const bool isReady = currentChest_->isStoreChestReadyForOpen();
  openContainer_->setActive(isReady);
  purchaseContainer_->setActive(!isReady);
}

void UIStoreChestDetailsPopupScreen::ShowCards() {
  // Rows are shared between chests, so the ones the last chest used are hidden first.
  for (const CardToObject& each : cardToObjects_) each.rarityObj->setActive(false);
  const std::vector<kvlib::ChestDistribution> distributions = currentChest_->getDistributions();
  int total = 0;
  for (const kvlib::ChestDistribution& each : distributions) {
    // A rarity without a row in cardToObjects_ makes at() throw, so each rarity a chest can hold
    // needs an entry.
    const CardToObject& row = *rarityToObj_.at(each.rarity);
    // The total adds up the guaranteed counts: rows of 10, 3 and 1 give 14.
    total += each.getAtLeastCount();
    row.rarityObj->setActive(true);
    row.rarityText->setText("x" + std::to_string(each.getAtLeastCount()));
  }
  cardsRewardText_->setText(std::to_string(total));
  float width = cardCircleWidth_ * static_cast<float>(distributions.size());
  // One circle gets the room of two. With a width of 100, one row gives 100 and is doubled to 200,
  // two give 200 and three 300.
  if (width < 2 * cardCircleWidth_) width *= 2;
  circlesLayoutElement_->setMinWidth(width);
  circlesLayoutElement_->setPreferredWidth(width);
}

// Covers opening and closing only; the purchase button is kept from a second press by hiding its
// container.
void UIStoreChestDetailsPopupScreen::SetInputEnabled(bool inputEnabled) {
  openChestButton_->setInteractable(inputEnabled);
  closeScreenButton_->setInteractable(inputEnabled);
}

// --- opening it ---

void UIStoreChestDetailsPopupScreen::OnOpenChestButtonPress() {
  if (!currentChest_) return PerformBack();
  // Input stays off until OnOpened, so the chest can't be opened twice and the screen can't be
  // closed with the button in the meantime.
  SetInputEnabled(false);
  currentChest_->openChest(
      [self = base::Ref(this)](bool success, const std::shared_ptr<kvlib::ChestOpenResult>& result) {
        // The screen can be gone when the result arrives, so it is held by a reference that is
        // checked.
        if (self) self->OnOpened(success, result);
      });
}

void UIStoreChestDetailsPopupScreen::OnOpened(bool success, const std::shared_ptr<kvlib::ChestOpenResult>& result) {
  // Comes before the checks, so that the buttons work again however the attempt ended.
  SetInputEnabled(true);
  // On failure the chest is kept, so the player can press again after the message.
  if (!success) {
    return UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(engine::Texts::get("errors/no_internet"), true);
  }
  if (!result) return PerformBack();
  // From here on the chest counts as used: a further press only goes back, and a late answer to
  // the purchase question is ignored.
  currentChest_ = nullptr;
  ScreenRegistry& screens = uiInstance_->Screens();
  openChestScreenBroker_->OpenScreenWithOpenedChest(Manager(), this, screens.Get<UIOpenChestScreen>(), nullptr,
                                                    screens.Get<UIOpenChestScreen>()->ChestPlaceholder(), chest_.get(),
                                                    result);
  // The broker has been given the visual, so this screen lets go of it. Otherwise OnExit would
  // fade it and OnExitAnimationCompleted would despawn it while the other screen shows it.
  chest_ = {};
  // The store still lists the chest as it was before opening, so it is reloaded if it is open.
  if (screens.Get<UIStoreScreen>()->IsOpen()) screens.Get<UIStoreScreen>()->OnReloadButtonPressed();
  CloseSelf();
}

// --- buying it ---

int UIStoreChestDetailsPopupScreen::Price() const {
  // Needs product_, so callers check currentChest_ first. The price is text in the product and is
  // read anew on each call.
  const std::string& text = product_->product->price;
  int price = 0;
  std::from_chars(text.data(), text.data() + text.size(), price);
  return price;
}

void UIStoreChestDetailsPopupScreen::OnPurchaseButtonPressed() {
  if (!currentChest_) return PerformBack();
  // Exactly enough crystals will do: a price of 500 passes with 500, while 499 brings the message
  // and no question.
  if (userInfo_->Crystals() < Price()) {
    const std::string text = engine::Texts::get("errors/not_enugh_crystals");
    return UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(text, true);
  }
  const auto answer = [self = base::Ref(this)](bool confirmed) {
    if (self) self->OnPurchaseConfirmedClick(confirmed);
  };
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIConfirmScreen>(),
                        UIConfirmScreenData(ConfirmType::CT_CRYSTALS, answer, false, Price()), true);
}

void UIStoreChestDetailsPopupScreen::OnPurchaseConfirmedClick(bool confirmed) {
  // The chest is checked again, because it can have been opened or replaced while the question was
  // on screen.
  if (!confirmed || !currentChest_) return;
  SetInputEnabled(false);
  // Both containers go, not just the one in use, to leave room for the loading panel.
  // ReloadDetailsScreen brings the right one back.
  openContainer_->setActive(false);
  purchaseContainer_->setActive(false);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_PURPLE);
  const auto onPaid = [self = base::Ref(this)](const std::shared_ptr<kvlib::ProductPurchaseResult>& result) {
    // Only the status is passed on; what the chest has become is read from currentChest_ in the
    // reload.
    if (self) self->OnPurchased(result->status);
  };
  kvlib::GCore::get().getStoreManager().purchase(product_, uiInstance_->GetPurchaseLocation(), onPaid);
}

void UIStoreChestDetailsPopupScreen::OnPurchased(bool success) {
  loadingPanel_->StopLoading();
  SetInputEnabled(true);
  // Needed after failure too, since both containers are still hidden. After success the chest can
  // report that it is ready, and the button to open it replaces the price.
  ReloadDetailsScreen();
  if (success) return;
  UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(engine::Texts::get("errors/error_purchase"), true);
}

// --- leaving ---

void UIStoreChestDetailsPopupScreen::OnExit() {
  // The screen can be left while a request has input switched off, and OnEnter doesn't switch the
  // button back on.
  closeScreenButton_->setInteractable(true);
  // Null after the chest was handed to the opening screen. Here it only fades; it is still needed
  // until the animation ends.
  if (chest_) {
    engine::tweenAlpha(chest_->SkeletonGraphic(), 0, ScreenTweenAnimationInfo()->HideDurationPerItem())
        .unscaled(TimeController::DevIgnoreUITimeScale);
  }
  UIBaseMainScreen::OnExit();
}

void UIStoreChestDetailsPopupScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  // The fade left the chest at alpha 0. It is made opaque before it goes back, so that whoever
  // gets it next doesn't receive an invisible one.
  if (chest_) chest_->SkeletonGraphic().setColor(chest_->SkeletonGraphic().color().withAlpha(1));
  uiChestSpawner_->Despawn(chest_.get());
  // Lets the next OnEnter see that it has to spawn a chest.
  chest_ = {};
}

}  // namespace KTV
