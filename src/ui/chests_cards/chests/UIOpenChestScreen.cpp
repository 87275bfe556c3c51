#include "ui/chests_cards/chests/UIOpenChestScreen.h"

#include <stdexcept>
#include <utility>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/QuickPurchase.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/CoreEnums.h"
#include "ui/chests_cards/cards/details/InstantCardUpgradeStorage.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/reveal/UIOpenChestAssetDataTile.h"
#include "ui/chests_cards/chests/reveal/UIOpenChestSummaryPanel.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/framework/widgets/UIMapRewardQueue.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/offers/UIConvertScreen.h"

namespace KTV {

constexpr float HURRY = 5, MOVE = 0.2f, OFFER_FADE = 0.3f, DOUBLED_FADE = 0.4f, AD_DELAY = 1;
constexpr float SHINE = 0.3f, SINK = 27, SINK_DURATION = 0.06f;
constexpr size_t CROWDED = 9;  // things in the summary, from which on the chest makes room

void describe(engine::Type<CardRarityToTile>& type) {
  type.field("rarity", &CardRarityToTile::rarity).required();
  type.field("tileObj", &CardRarityToTile::tileObj).required();
}

void describe(engine::Type<UIOpenChestScreen>& type) {
  using T = UIOpenChestScreen;
  type.base<UIBaseMainScreen>();
  type.field("chestIdleAnimationName", &T::chestIdleAnimationName_);
  type.field("openCardAnimationName", &T::openCardAnimationName_);
  type.field("openNewCardAnimationName", &T::openNewCardAnimationName_);
  type.field("openCardStartEvent", &T::openCardStartEvent_);
  type.field("cardPSStartEvent", &T::cardPSStartEvent_);
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("assetTileLargePlaceholder", &T::assetTileLargePlaceholder_).required();
  type.field("openCardChestPos", &T::openCardChestPos_).required();
  type.field("summaryCardChestPos", &T::summaryCardChestPos_).required();
  type.field("chestEndPosRT", &T::chestEndPosRT_).required();
  type.field("cardRarityToTilesList", &T::cardRarityToTilesList_).required();
  type.field("chestSummaryPanel", &T::chestSummaryPanel_).fromChildren().required();
  type.field("goldDataTile", &T::goldDataTile_).required();
  type.field("crystalsDataTile", &T::crystalsDataTile_).required();
  type.field("tokenDataTile", &T::tokenDataTile_).required();
  type.field("medalsDataTile", &T::medalsDataTile_).required();
  type.field("openChestParticleSystem", &T::openChestParticleSystem_).required();
  type.field("cardCirclesParticleSystem", &T::cardCirclesParticleSystem_).required();
  type.field("cardCirclesParticleSystem2", &T::cardCirclesParticleSystem2_).required();
  type.field("chestTitleText", &T::chestTitleText_).required();
  type.field("openCardSound", &T::openCardSound_);
  type.field("openNewCardSound", &T::openNewCardSound_);
  type.field("openLegendaryCardSound", &T::openLegendaryCardSound_);
  type.field("backSound", &T::backSound_);
  type.field("landSound", &T::landSound_);
  type.field("light", &T::light_);
  type.field("doubleAdsCanvasGroup", &T::doubleAdsCanvasGroup_).required();
  type.field("adButton", &T::adButton_).required();
  type.field("crystalsButton", &T::crystalsButton_).required();
  type.field("crystalsButtonTitle", &T::crystalsButtonTitle_).required();
  type.field("cancelButtonCanvasGroup", &T::cancelButtonCanvasGroup_).required();
  type.field("rewardCanvasGroup", &T::rewardCanvasGroup_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.method("OnTap", &T::OnTap);
  type.method("OnTrippleClick", &T::OnTrippleClick);
  type.method("DoubleRewards", &T::DoubleRewards);
  type.method("CancelRewardAd", &T::CancelRewardAd);
}
static engine::Registered<UIOpenChestScreen> registered;

static void hide(engine::Component& part) { part.object().setActive(false); }
static void show(engine::Component& part) { part.object().setActive(true); }

kvlib::ChestOpenResult* UIOpenChestScreen::Result() const { return broker_ ? broker_->ChestOpenResult.get() : nullptr; }
UIChestObject* UIOpenChestScreen::Chest() const { return broker_ ? broker_->Obj() : nullptr; }
void UIOpenChestScreen::PlaySound(const std::string& sound) const {
  if (audioController_) audioController_->PlayUISound(sound);
}

// --- the way in ---

void UIOpenChestScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  chestPlaceholder_->setAnchoredPosition(openCardChestPos_->anchoredPosition());
  for (auto* each : {openChestParticleSystem_, cardCirclesParticleSystem_, cardCirclesParticleSystem2_}) hide(*each);
  SetDoubleAdsEnabled(false, false, 0);
}

void UIOpenChestScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  ++visit_;
  cardMetaIndex_ = 0;
  loadingAd_ = false;
  doubleAdTween_.kill();
  SetDoubleAdsEnabled(false, false, 0);
  rewardCanvasGroup_->setAlpha(0);
  hide(*rewardCanvasGroup_);
  for (auto* each : {openChestParticleSystem_, cardCirclesParticleSystem_, cardCirclesParticleSystem2_}) show(*each);
  cardCirclesParticleSystem2_->stop();
  const auto* broker = DataAs<OpenChestScreenBroker*>(data);
  broker_ = broker ? *broker : nullptr;
  if (Chest()) Chest()->ClickArea()->setActive(false);  // a tap on it is one on the screen
  Listen(true);
  const kvlib::ChestOpenResult* result = Result();
  goldShown_ = !result || result->gold == 0;
  crystalsShown_ = !result || result->crystals == 0;
  tokensShown_ = !result || result->tokens == 0;
  medalsShown_ = !result || result->medals == 0;
  offerShown_ = !result || !result->canDoubleCards();
  if (result) {
    cardUpgradeStorage_->StoreBrokerData(result->cardsMeta);
    chestTitleText_->setText(engine::Texts::get(TitleTerm()));
    Shine(result->chestRarity);
  }
  show(*adButton_);
  show(*crystalsButton_);
  hide(*cancelButtonCanvasGroup_);
  loadingPanel_->StopLoading();
}

const char* UIOpenChestScreen::TitleTerm() const {
  const kvlib::ChestOpenResult& result = *Result();
  if (result.isEventChest) return "chest/events_chest";
  if (result.isStarChest) return "label/start_chest";
  if (result.isRankUpChest) return "chest/rank_up_chest";
  if (result.isXPChest) return "chest/xp_chest";
  if (result.isMedalsChest) return "chest/medals_chest";
  return UIChestObject::RarityToString(result.chestRarity);
}

void UIOpenChestScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  const kvlib::ChestOpenResult* result = Result();
  if (!result) return;
  UIPlayerStatusScreen& bar = *playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  if (result->gold > 0) bar.UpdateGoldAmount(-1);
  if (result->crystals > 0) bar.UpdateCrystalsAmount(-1);
  if (result->tokens > 0) bar.UpdateTokensAmount(-1);
  if (result->medals > 0) bar.ReloadBars();
}

void UIOpenChestScreen::OnCustomBrokerAnimationComplete() {
  UIBaseMainScreen::OnCustomBrokerAnimationComplete();
  Burst(*openChestParticleSystem_);
  OnTap();  // the first thing comes by itself
}

void UIOpenChestScreen::Burst(engine::ParticleSystem& particles) {
  if (summaryShown_ || particles.isPlaying()) return;
  particles.clear();
  particles.play();
}

// --- one thing a tap ---

void UIOpenChestScreen::OnTap() {
  if (loadingAd_ || !IsInteractable() || !broker_) return;
  if (!Result()) throw std::logic_error("Chest Open Result Not Passed To Broker");
  engine::Tracks* tracks = Chest() ? &Chest()->SkeletonGraphic().tracks() : nullptr;
  if (chestDrivenAnimation_) {
    if (tileInMotion_) tileInMotion_->SpeedUpTranslate();
    if (tracks) tracks->setTimeScale(HURRY);
    return;
  }
  if (tileInMotion_) tileInMotion_->CanvasGroup().setAlpha(0);
  if (tracks) tracks->setTimeScale(1);
  if (summaryShown_) return ShowAdOfferOrCloseIfNeeded();
  cardCirclesParticleSystem_->clear();
  if (HasMore()) {
    PlayCardAnimation();
  } else {
    ShowSummary();
  }
}

bool UIOpenChestScreen::HasMore() const {
  return cardMetaIndex_ < Result()->cardsMeta.size() || !goldShown_ || !crystalsShown_ || !tokensShown_ ||
         !medalsShown_;
}

void UIOpenChestScreen::OnTrippleClick() {
  if (summaryShown_ || !Result() || !IsInteractable()) return;
  cardMetaIndex_ = Result()->cardsMeta.size();
  goldShown_ = crystalsShown_ = tokensShown_ = medalsShown_ = true;
  chestDrivenAnimation_ = false;
  OnTap();
}

void UIOpenChestScreen::PlayCardAnimation() {
  if (tileInMotion_) tileInMotion_->CanvasGroup().setAlpha(0);
  if (!Chest()) return SpawnCard(false);
  broker_->IsRankUpChest ? Chest()->PlayOpenNewCardAnimation() : Chest()->PlayOpenCardAnimation();
}

bool UIOpenChestScreen::IsCardAnimation(const engine::TrackEntry& entry) const {
  return entry.name() == openCardAnimationName_ || entry.name() == openNewCardAnimationName_;
}

void UIOpenChestScreen::OnAnimationStarted(engine::TrackEntry& entry) {
  if (IsCardAnimation(entry)) SpawnCard(entry.name() == openNewCardAnimationName_);
  if (entry.name() == chestIdleAnimationName_) chestDrivenAnimation_ = false;
}

void UIOpenChestScreen::SpawnCard(bool isNew) {
  if (!HasMore()) return;
  if (tileInMotion_) tileInMotion_->Hide();
  const std::string* sound = &openCardSound_;
  UIOpenChestAssetDataTile* tile = SpawnCurrency(sound);
  if (!tile) {
    const kvlib::ICardMeta& meta = Result()->cardsMeta[cardMetaIndex_++];
    const kvlib::Rarity rarity = meta.card().getRarity();
    Shine(rarity);
    tile = &PoolManager::Spawn(TileOf(rarity), &assetTileLargePlaceholder_->object());
    tile->Initialize(meta.card(), true, false);
    tile->UpdateCardsCount(meta.getCount());
    if (rarity == kvlib::Rarity::Legendary) {
      sound = &openLegendaryCardSound_;
    } else if (isNew) {
      sound = &openNewCardSound_;
    }
  }
  PlaySound(*sound);
  tileInMotion_ = tile;
  tile->CanvasGroup().setAlpha(0);
  if (Chest()) tile->object().setWorldPosition(Chest()->CardPosition());
  tile->object().setScale(1);
  isNew ? tile->ShowOverlay() : tile->HideOverlay();
  chestDrivenAnimation_ = Chest() != nullptr;
  chestDrivenCounter_ = 0;
  if (!chestDrivenAnimation_) tile->CanvasGroup().setAlpha(1);
}

UIOpenChestAssetDataTile& UIOpenChestScreen::TileOf(kvlib::Rarity rarity) const {
  for (auto it = cardRarityToTilesList_.rbegin(); it != cardRarityToTilesList_.rend(); ++it) {
    if (it->rarity == rarity) return *it->tileObj;
  }
  throw std::logic_error("no reveal tile for this rarity is described");
}

// The light flares up, then takes the colour.
void UIOpenChestScreen::Shine(kvlib::Rarity rarity) {
  if (!light_) return;
  light_->setColor(engine::Color());
  engine::tweenColor(*light_, uiChestSpawner_->LightOf(rarity), SHINE).unscaled(TimeController::DevIgnoreUITimeScale);
}

UIOpenChestAssetDataTile* UIOpenChestScreen::SpawnCurrency(const std::string*& sound) {
  const kvlib::ChestOpenResult& result = *Result();
  const struct {
    bool& shown;
    UIOpenChestAssetDataTile* original;
    int amount;
  } currencies[] = {{goldShown_, goldDataTile_, result.gold},
                    {crystalsShown_, crystalsDataTile_, result.crystals},
                    {tokensShown_, tokenDataTile_, result.tokens},
                    {medalsShown_, medalsDataTile_, result.medals}};
  for (const auto& each : currencies) {
    if (std::exchange(each.shown, true)) continue;
    UIOpenChestAssetDataTile& tile = PoolManager::Spawn(*each.original, &assetTileLargePlaceholder_->object());
    tile.InitializeWithGold(each.amount);
    sound = &openCardSound_;
    return &tile;
  }
  return nullptr;
}

void UIOpenChestScreen::onLateFrame() {
  if (!chestDrivenAnimation_) return;
  if (chestDrivenCounter_++ == 0 || !tileInMotion_ || !Chest()) return;
  const engine::Bone card = Chest()->CardBone();
  tileInMotion_->UpdateProperiesFromChest(engine::Vec3(card.worldPosition()), card.scale(), card.worldAngle(),
                                          Chest()->CardAlpha());
}

void UIOpenChestScreen::OnAnimationEvent(engine::TrackEntry& entry, const std::string& event) {
  UIChestObject* chest = Chest();
  if (!chest) return;
  const bool isCard = IsCardAnimation(entry), isNew = entry.name() == openNewCardAnimationName_;
  if (isCard && event == openCardStartEvent_) {
    const UIChestObject::EventTimes& times =
        isNew ? chest->OpenNewCardAnimationEventTimes() : chest->OpenCardAnimationEventTimes();
    if (!tileInMotion_) return;
    tileInMotion_->CanvasGroup().setAlpha(0);
    tileInMotion_->TranslateToAnchorPos({0, 0},
                                        (times.end - times.start) / chest->SkeletonGraphic().tracks().timeScale());
  } else if (isCard && event == cardPSStartEvent_ && tileInMotion_) {
    Burst(*cardCirclesParticleSystem_);
    if (isNew) Burst(*cardCirclesParticleSystem2_);
  } else if (event == "AttachImage" && tileInMotion_) {
    tileInMotion_->HideOverlay();
  }
  if (!isCard && event == cardPSStartEvent_) Land();
}

// It is heavy: dust flies up, and the stone gives way a little.
void UIOpenChestScreen::Land() {
  Chest()->PlaySmokeParticleSystem();
  PlaySound(landSound_);
  const engine::Vec2 place = openCardChestPos_->anchoredPosition();
  const auto move = [this](engine::Vec2 to, float duration) {
    return engine::tween(*chestPlaceholder_, &engine::UiRect::anchoredPosition, &engine::UiRect::setAnchoredPosition,
                         to, duration);
  };
  engine::sequence()
      .append(move(place - engine::Vec2{0, SINK}, SINK_DURATION))
      .append(move(place, 2 * SINK_DURATION).ease(engine::Ease::OutQuad))
      .owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIOpenChestScreen::OnAnimationComplete(engine::TrackEntry& entry) {
  if (!IsCardAnimation(entry)) return;
  if (Chest()) Chest()->SkeletonGraphic().tracks().setTimeScale(1);
  chestDrivenAnimation_ = false;
  if (tileInMotion_ && !summaryShown_) tileInMotion_->CanvasGroup().setAlpha(1);
}

void UIOpenChestScreen::Listen(bool listens) {
  if (!Chest()) return;
  engine::Tracks& tracks = Chest()->SkeletonGraphic().tracks();
  tracks.start.remove(base::method<&UIOpenChestScreen::OnAnimationStarted>(this));
  tracks.event.remove(base::method<&UIOpenChestScreen::OnAnimationEvent>(this));
  tracks.complete.remove(base::method<&UIOpenChestScreen::OnAnimationComplete>(this));
  if (!listens) return;
  tracks.start.add(base::method<&UIOpenChestScreen::OnAnimationStarted>(this));
  tracks.event.add(base::method<&UIOpenChestScreen::OnAnimationEvent>(this));
  tracks.complete.add(base::method<&UIOpenChestScreen::OnAnimationComplete>(this));
}

// --- all of it, and twice as much ---

void UIOpenChestScreen::ShowSummary() {
  const kvlib::ChestOpenResult& result = *Result();
  cardMetaIndex_ = 0;
  summaryShown_ = true;
  if (tileInMotion_) tileInMotion_->Hide();
  tileInMotion_ = {};
  UpdateInteractableState(false, false);
  const size_t things = result.cardsMeta.size() + (result.gold > 0) + (result.crystals > 0) + (result.tokens > 0);
  chestPlaceholder_->object().setActive(things < CROWDED);
  if (things < CROWDED) {
    SlideTo(*chestPlaceholder_, summaryCardChestPos_->anchoredPosition().x);
    if (light_) SlideTo(light_->rect(), summaryCardChestPos_->anchoredPosition().x);
  }
  chestSummaryPanel_->ShowWithChestOpenResult(result, [this, visit = visit_] {
    if (visit == visit_ && IsOpen()) UpdateInteractableState(true, false);
  });
}

void UIOpenChestScreen::SlideTo(engine::UiRect& part, float x) {
  engine::tween<float>(
      part, [&part] { return part.anchoredPosition().x; }, [&part](float now) { part.setAnchoredX(now); }, x, MOVE)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIOpenChestScreen::ShowAdOfferOrCloseIfNeeded() {
  if (offerShown_) return DoPerformBack();
  offerShown_ = true;
  engine::tweenWorldPosition(chestPlaceholder_->object(), chestEndPosRT_->object().worldPosition(), MOVE)
      .unscaled(TimeController::DevIgnoreUITimeScale);
  SetDoubleAdsEnabled(true, true, OFFER_FADE);
}

void UIOpenChestScreen::SetDoubleAdsEnabled(bool isEnabled, bool animated, float duration) {
  doubleAdsCanvasGroup_->setInteractable(isEnabled);
  doubleAdsCanvasGroup_->setBlocksTouches(isEnabled);
  if (const kvlib::ChestOpenResult* result = Result()) {
    const int price = result->getDoubleCardsPriceInCrystals();
    crystalsButton_->object().setActive(price > 0);
    adButton_->object().setActive(price <= 0);
    if (price > 0) crystalsButtonTitle_->format("<sprite=3> {0:N0}", price);
  }
  if (animated) {
    engine::tweenAlpha(*doubleAdsCanvasGroup_, isEnabled ? 1 : 0, duration)
        .unscaled(TimeController::DevIgnoreUITimeScale);
  } else {
    doubleAdsCanvasGroup_->setAlpha(isEnabled ? 1 : 0);
  }
}

void UIOpenChestScreen::DoubleRewards() {
  if (loadingAd_ || !Result()) return;
  const int price = Result()->getDoubleCardsPriceInCrystals();
  if (price == 0 || userInfo_->Crystals() < price) return DoubleAdsConfirmed(true);
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIConfirmScreen>(),
                        UIConfirmScreenData(
                            ConfirmType::CT_CRYSTALS, [this](bool yes) { DoubleAdsConfirmed(yes); }, false, price,
                            engine::Texts::get("chest/doubled_cards")),
                        true);
}

void UIOpenChestScreen::DoubleAdsConfirmed(bool confirmed) {
  if (!confirmed || loadingAd_ || !Result()) return;
  hide(*adButton_);
  if (Result()->getDoubleCardsPriceInCrystals() == 0) {
    show(*cancelButtonCanvasGroup_);
    cancelButtonCanvasGroup_->setAlpha(0);
    cancelButtonCanvasGroup_->setInteractable(true);
    engine::tweenAlpha(*cancelButtonCanvasGroup_, 1, OFFER_FADE).unscaled(TimeController::DevIgnoreUITimeScale);
    loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
  }
  loadingAd_ = true;
  const std::shared_ptr<kvlib::QuickPurchase> purchase = Result()->doubleCards(kvlib::GCore::get());
  const auto end = [this, visit = visit_](bool success) {
    if (visit == visit_ && broker_) DoubleAdsEndState(success);
  };
  if (purchase->hasSuccess()) return end(true);
  if (purchase->purchaseWillPlayAd()) {
    doubleAdTween_ = engine::callAfter(AD_DELAY,
                                       [this, purchase, end] {
                                         doubleAdTween_ = {};
                                         purchase->purchaseQuickProduct(uiInstance_->GetPurchaseLocation(), end);
                                       })
                         .owner(*this)
                         .unscaled();
    return;
  }
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIConvertScreen>(), UIConvertScreenData(purchase, false, end, {}),
                        true);
}

void UIOpenChestScreen::DoubleAdsEndState(bool success) {
  loadingAd_ = false;
  hide(*cancelButtonCanvasGroup_);
  doubleAdsCanvasGroup_->setAlpha(0);
  doubleAdsCanvasGroup_->setBlocksTouches(false);
  loadingPanel_->StopLoading();
  hide(*adButton_);
  hide(*crystalsButton_);
  if (!success) return DoPerformBack();
  UIPlayerStatusScreen& bar = *playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  bar.UpdateCrystalsAmount(-1);
  bar.UpdateGoldAmount(-1);
  bar.UpdateTokensAmount(-1);
  UpdateInteractableState(false, false);
  openChestParticleSystem_->stop();
  if (Chest()) Chest()->PlayStaticAnimation();
  TimeController::ExecuteDelayedAction(this, base::method<&UIOpenChestScreen::ShowDoubled>(this));
}

void UIOpenChestScreen::ShowDoubled() {
  if (!Result()) return;
  const engine::Sequence sequence = engine::sequence();
  if (Chest()) sequence.append(engine::tweenAlpha(Chest()->SkeletonGraphic(), 0, DOUBLED_FADE));
  sequence.call([this] { show(*rewardCanvasGroup_); });
  sequence.append(engine::tweenAlpha(*rewardCanvasGroup_, 1, DOUBLED_FADE));
  sequence.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale).onComplete([this, visit = visit_] {
    if (visit != visit_ || !Result()) return;
    chestSummaryPanel_->UpdateWithChestOpenResult(*Result(), [this, visit] {
      if (visit == visit_ && IsOpen()) UpdateInteractableState(true, false);
    });
  });
}

void UIOpenChestScreen::CancelRewardAd() {
  doubleAdTween_.kill();
  doubleAdTween_ = {};
  loadingAd_ = false;
  loadingPanel_->StopLoading();
  hide(*cancelButtonCanvasGroup_);
  PerformBack();
}

// --- the way out ---

void UIOpenChestScreen::DoPerformBack() {
  if (Result()) cardUpgradeStorage_->StoreBrokerData(Result()->cardsMeta);
  if (Chest()) Chest()->ResetToIdleAnimation();
  OpenChestScreenBroker* broker = broker_;
  isChestTakenBack_ = true;
  if (!broker->Close()) isChestTakenBack_ = false;
}

void UIOpenChestScreen::OnExit() {
  doubleAdTween_.kill();
  loadingAd_ = false;
  if (UIChestObject* chest = Chest()) {
    chest->PlayIdleAnimaiton();
    chest->SkeletonGraphic().tracks().setTimeScale(1);
    Listen(false);
    broker_->IsRankUpChest = false;
  }
  if (!std::exchange(isChestTakenBack_, false) && broker_) {  // a deep link, say, has closed all screens
    if (Result()) cardUpgradeStorage_->StoreBrokerData(Result()->cardsMeta);
    if (Chest()) Chest()->ResetToIdleAnimation();
    broker_->ReleaseWithoutClose();
    UIDailyScreen::IsFromChestScreen = false;  // whoever comes there next doesn't come from here
  }
  broker_ = nullptr;
  PlaySound(backSound_);
  kvlib::GCore::get().cancelRewardLoad();
  UINewInAppPurchaseSuccessScreen* success = uiInstance_->Screens().Get<UINewInAppPurchaseSuccessScreen>();
  if (Manager()->IsScreenOpen(success)) success->OnChestAnimationComplete();
  UIBaseMainScreen::OnExit();
}

void UIOpenChestScreen::OnExitAnimationCompleted() {
  SetDoubleAdsEnabled(false, false, 0);
  for (auto* each : {openChestParticleSystem_, cardCirclesParticleSystem_, cardCirclesParticleSystem2_}) hide(*each);
  chestPlaceholder_->setAnchoredPosition(openCardChestPos_->anchoredPosition());
  chestPlaceholder_->object().setActive(true);
  if (light_) light_->rect().setAnchoredX(0);
  if (tileInMotion_) tileInMotion_->DisposeImmediately();
  tileInMotion_ = {};
  summaryShown_ = offerShown_ = chestDrivenAnimation_ = false;
  chestSummaryPanel_->OnCloseScreen();
  UIBaseMainScreen::OnExitAnimationCompleted();
  sceneTransitionController_->OnOpenChestScreenClosed();
  ScreenRegistry& screens = uiInstance_->Screens();
  if (Manager()->IsScreenOpen(screens.Get<UIDailyScreen>())) screens.Get<UIDailyScreen>()->ReloadTotal();
  if (Manager()->IsScreenOnTop(screens.Get<UIHomeScreen>()))
    screens.Get<UIHomeScreen>()->OnCustomBrokerAnimationComplete();
  if (Manager()->IsScreenOpen(screens.Get<UIHomeScreen>())) screens.Get<UIHomeScreen>()->ReloadOfferSlotsData();
  UIMapRewardQueue::OnCloseChestsScreen();
}

}  // namespace KTV
