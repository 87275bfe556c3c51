/*
 * Runs one slot of daily cards in the store, from its countdown to the purchase for gold.
 * Initalize stores the product and either shows the locked state once or starts Refresh, which
 * picks the active or inactive state anew each second. That loop reads cardProduct_ directly, so
 * the product must stay set while it runs. OnPurchaseItem passes the order to the store manager,
 * and the loop then shows whatever has changed in the product. OnExitStore has to be called to end
 * the loop.
 */
#include "ui/store/shop/UIStoreCardPanel.h"

#include <charconv>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/economy/MetaProductCard.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Timeline.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/framework/OpenCardScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UserInfo.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

void describe(engine::Type<UIStoreCardPanel>& type) {
  using T = UIStoreCardPanel;
  type.field("activeState", &T::activeState_).required();
  type.field("inactiveState", &T::inactiveState_).required();
  type.field("lockedState", &T::lockedState_).required();
  type.field("cardSpawnPoint", &T::cardSpawnPoint_).required();
  type.field("cardCountText", &T::cardCountText_).required();
  type.field("cardNameText", &T::cardNameText_).required();
  type.field("cardRarityText", &T::cardRarityText_).required();
  type.field("activeCountDownLabel", &T::activeCountDownLabel_).required();
  type.field("inactiveCountDownLabel", &T::inactiveCountDownLabel_).required();
  type.field("goldText", &T::goldText_).required();
  type.field("lockedStateText", &T::lockedStateText_).required();
  type.field("lockSign", &T::lockSign_).required();
  type.field("completeSign", &T::completeSign_).required();
  type.field("lockedStateStrXp", &T::lockedStateStrXp_);
  type.field("lockedStateStrMedals", &T::lockedStateStrMedals_);
  type.field("noCardForUnlockString", &T::noCardForUnlockString_);
  type.field("completeString", &T::completeString_);
  type.method("OnPurchaseItem", &T::OnPurchaseItem);
}
static engine::Registered<UIStoreCardPanel> registered;

void UIStoreCardPanel::Initalize(std::shared_ptr<kvlib::MetaProduct> cardProduct) {
  cardProduct_ = std::move(cardProduct);
  // The old loop ends before the new product is shown; otherwise a locked slot would be switched
  // back to active or inactive at the next tick.
  stop(refresh_);
  // All three go off, since ShowLocked turns on only its own state and the other two never turn
  // the locked one off.
  for (engine::Object* state : {activeState_, inactiveState_, lockedState_}) state->setActive(false);
  // Without a card there is nothing to count down, so no loop is started. ShowActive relies on
  // this, as it uses cardMeta unchecked.
  if (!cardProduct_->cardMeta) return ShowLocked();
  refresh_ = start(Refresh());
}

engine::Routine UIStoreCardPanel::Refresh() {
  for (;;) {
    // Checked again at each tick, because the product can be sold or come back while the store is
    // open.
    if (cardProduct_->product) {
      ShowActive();
    } else {
      ShowInactive();
    }
    co_await engine::realSeconds(1);
  }
}

bool UIStoreCardPanel::IsComplete() const {
  // The cast gives null for another kind of product and also before Initalize has set one; both
  // count as not complete.
  auto* product = dynamic_cast<kvlib::MetaProductCard*>(cardProduct_.get());
  return product && product->isComplete();
}

void UIStoreCardPanel::ShowLocked() {
  lockedState_->setActive(true);
  lockSign_->setActive(!IsComplete());
  completeSign_->setActive(IsComplete());
  if (IsComplete()) return lockedStateText_->setText(completeString_);
  kvlib::TimelineGoodie* goodie = cardProduct_->getAvailabilityGoodie();
  // No goodie, or a goal already reached, means that progress can't be named as the condition.
  // With a goal of 500, progress of 300 goes on to the text with 500 in it, while 500 or more
  // stops here.
  if (!goodie || goodie->getTimeline().getProgress() >= goodie->getTimelineProgress()) {
    return lockedStateText_->setText(noCardForUnlockString_);
  }
  // Any timeline other than medals gets the text for XP.
  const bool isOfMedals = goodie->getTimeline().getTimelineType() == kvlib::TimelineType::Medals;
  lockedStateText_->setText(
      (isOfMedals ? lockedStateStrMedals_ : lockedStateStrXp_).format(goodie->getTimelineProgress()));
}

// True only if the whole text is one number that fits an int: 250 passes, while 250g, an empty
// text and a number too large fail. A caller should use the number only after true.
static bool ParseNumber(const std::string& text, int& number) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

std::string UIStoreCardPanel::TimeLeft() const {
  const int left = static_cast<int>(cardProduct_->getTimeLeft());
  // Fractions of a second are cut off. 3725 seconds become 3725 / 3600 = 1 hour, 62 % 60 = 2
  // minutes and 5 seconds, so 01:02:05. Hours aren't wrapped at 24.
  return engine::format("{0:00}:{1:00}:{2:00}", left / 3600, left / 60 % 60, left % 60);
}

void UIStoreCardPanel::ShowActive() {
  activeState_->setActive(true);
  inactiveState_->setActive(false);
  kvlib::ICard& card = cardProduct_->cardMeta->card();
  // This runs each second, so the tile is rebuilt only for a different card; without the check it
  // would be despawned and spawned again at each tick.
  if (card.getId() != lastDisplayedCardID_) ShowCard(card);
  int price = 0;
  const std::string& text = cardProduct_->product->price;
  // A price that isn't a plain number is shown as it is, though OnPurchaseItem will refuse it.
  goldText_->setText("<sprite=5> " + (ParseNumber(text, price) ? engine::format("{0:N0}", price) : text));
  activeCountDownLabel_->setText(TimeLeft());
  cardCountText_->setText("x" + std::to_string(cardProduct_->getCountLeft()));
}

void UIStoreCardPanel::ShowInactive() {
  activeState_->setActive(false);
  inactiveState_->setActive(true);
  // OnPurchaseItem can get here without a product, and TimeLeft needs one.
  if (cardProduct_) inactiveCountDownLabel_->setText(TimeLeft());
}

void UIStoreCardPanel::ShowCard(kvlib::ICard& card) {
  // Recorded at once, so the next tick takes the card as shown.
  lastDisplayedCardID_ = card.getId();
  cardNameText_->setText(cardTileInfo_->GetCardNameText(card));
  cardRarityText_->setText(CardTileInfo::GetRarityText(card));
  // The old tile goes back before its pointer is overwritten, as nothing else here remembers it.
  uiCardSpawner_->DespawnCard(spawnedTile_);
  spawnedTile_ = &uiCardSpawner_->SpawnCard(card.getRarity(), cardSpawnPoint_->object(), false);
  spawnedTile_->InitalizeForDailyGift(card);
  // Leaves OpenDetails as the only handler, whatever the tile carried before.
  spawnedTile_->TweenButton()->clicked().clear();
  spawnedTile_->TweenButton()->clicked().add(base::method<&UIStoreCardPanel::OpenDetails>(this));
}

void UIStoreCardPanel::OpenDetails() {
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  UICardDetailsPopupScreen* details = screens.Get<UICardDetailsPopupScreen>();
  // Clicks are dropped while the store screen doesn't accept input.
  if (!screens.Get<UIStoreScreen>()->IsInteractable()) return;
  broker_->Open(uiInstanceMain_->Manager(), screens.Get<UIStoreScreen>(), details, nullptr, details->TilePlaceholder(),
                spawnedTile_);
}

void UIStoreCardPanel::OnPurchaseItem() {
  // The product can have gone since the last tick, with the buy button still on view. The slot
  // then switches to inactive without waiting for the loop.
  if (!cardProduct_ || !cardProduct_->product) return ShowInactive();
  int price = 0;
  // The price must be known before it is compared, so an unreadable one ends here with a log entry
  // and no message to the player.
  if (!ParseNumber(cardProduct_->product->price, price)) return base::Log::error("Can't Parse Price IN Gold");
  // Exactly enough gold is enough: a price of 100 passes with 100 and stops with 99.
  if (userInfo_->Gold() < price) {
    const std::string message = engine::Texts::get("errors/not_enough_gold");
    return UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(message, true);
  }
  // No callback is given; a change in cardProduct_ shows at the next tick of Refresh.
  kvlib::GCore::get().getStoreManager().purchase(cardProduct_, uiInstanceMain_->GetPurchaseLocation());
}

void UIStoreCardPanel::OnExitStore() {
  // Forgetting the id makes the next ShowActive build the tile anew, even for the same card.
  lastDisplayedCardID_.clear();
  stop(refresh_);
}

}  // namespace KTV
