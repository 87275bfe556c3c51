/*
 * Declares the screen that reveals the contents of an opened chest, together with the pair that
 * ties a card rarity to its tile. The first block of members is the set-up: injected services,
 * animation and event names, pointers to screen parts, and sounds. From the broker pointer on
 * comes the state of the chest being revealed. The engine and the base screen drive it through the
 * overrides, taps and buttons come in through the public methods, and the chest's animation
 * reports through the private handlers that take a TrackEntry. One instance can serve several
 * chests, so that state must not leak from one visit into the next.
 */
#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/chests_cards/chests/reveal/UIOpenChestAssetDataTile.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace engine {
class TrackEntry;
}

namespace KTV {

class InstantCardUpgradeStorage;
class UIOpenChestSummaryPanel;
class UserInfo;

// One entry of the lookup from rarity to tile. The tile is pointed to, not owned, and is null
// until it is set.
struct CardRarityToTile {
  kvlib::Rarity rarity{};
  UIOpenChestAssetDataTile* tileObj = nullptr;
};
void describe(engine::Type<CardRarityToTile>& type);

// An opened chest gives up what it holds, one thing a tap; then all of it stands side by side, and may be doubled. Only
// the chest broker opens it, with itself as the data.
class UIOpenChestScreen : public UIBaseMainScreen {
 public:
  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override {}  // what was opened is shown to its end
  void OnCustomBrokerAnimationComplete() override;
  void onLateFrame() override;

  void OnTap();
  void OnTrippleClick();
  void DoubleRewards();
  void CancelRewardAd();
  engine::UiRect* ChestPlaceholder() const { return chestPlaceholder_; }
  bool IsSummaryShown() const { return summaryShown_; }

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIOpenChestScreen>& type);
  kvlib::ChestOpenResult* Result() const;
  UIChestObject* Chest() const;
  const char* TitleTerm() const;
  bool HasMore() const;
  void PlayCardAnimation();
  void SpawnCard(bool isNew);
  // The sound comes back through a reference to a pointer, so the method chooses which string the
  // caller will play without copying it. The string must therefore outlive the call, as a member
  // does and a local would not.
  UIOpenChestAssetDataTile* SpawnCurrency(const std::string*& sound);
  void ShowSummary();
  void ShowAdOfferOrCloseIfNeeded();
  void SetDoubleAdsEnabled(bool isEnabled, bool animated, float duration);
  void DoubleAdsConfirmed(bool confirmed);
  void DoubleAdsEndState(bool success);
  void ShowDoubled();
  void DoPerformBack();
  void Listen(bool listens);
  void OnAnimationStarted(engine::TrackEntry& entry);
  void OnAnimationEvent(engine::TrackEntry& entry, const std::string& event);
  void OnAnimationComplete(engine::TrackEntry& entry);
  bool IsCardAnimation(const engine::TrackEntry& entry) const;
  void Burst(engine::ParticleSystem& particles);
  // Hands out a reference and so has no way to say that there is none: a rarity that is asked for
  // needs its entry in cardRarityToTilesList_.
  UIOpenChestAssetDataTile& TileOf(kvlib::Rarity rarity) const;
  void Shine(kvlib::Rarity rarity);
  void Land();
  static void SlideTo(engine::UiRect& part, float x);
  void PlaySound(const std::string& sound) const;

  engine::Only<UserInfo> userInfo_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<InstantCardUpgradeStorage> cardUpgradeStorage_;
  std::string chestIdleAnimationName_ = "idle", openCardAnimationName_ = "open_card",
              openNewCardAnimationName_ = "open_new_card";
  std::string openCardStartEvent_ = "start", cardPSStartEvent_ = "particles";
  engine::UiRect *chestPlaceholder_ = nullptr, *assetTileLargePlaceholder_ = nullptr, *openCardChestPos_ = nullptr,
                 *summaryCardChestPos_ = nullptr, *chestEndPosRT_ = nullptr;
  std::vector<CardRarityToTile> cardRarityToTilesList_;
  UIOpenChestSummaryPanel* chestSummaryPanel_ = nullptr;
  UIOpenChestAssetDataTile *goldDataTile_ = nullptr, *crystalsDataTile_ = nullptr, *tokenDataTile_ = nullptr,
                           *medalsDataTile_ = nullptr;
  engine::ParticleSystem *openChestParticleSystem_ = nullptr, *cardCirclesParticleSystem_ = nullptr,
                         *cardCirclesParticleSystem2_ = nullptr;
  engine::Label* chestTitleText_ = nullptr;
  engine::Image* light_ = nullptr;  // may be none
  std::string openCardSound_, openNewCardSound_, openLegendaryCardSound_, backSound_, landSound_;
  engine::CanvasGroup* doubleAdsCanvasGroup_ = nullptr;
  TweenButton *adButton_ = nullptr, *crystalsButton_ = nullptr;
  engine::Label* crystalsButtonTitle_ = nullptr;
  engine::CanvasGroup *cancelButtonCanvasGroup_ = nullptr, *rewardCanvasGroup_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;

  OpenChestScreenBroker* broker_ = nullptr;
  // A LifeRef and not a plain pointer, unlike the fixed tiles above, since the tile in motion
  // changes during the reveal.
  engine::LifeRef<UIOpenChestAssetDataTile> tileInMotion_;
  bool chestDrivenAnimation_ = false;  // the tile follows the chest's card
  int chestDrivenCounter_ = 0;
  size_t cardMetaIndex_ = 0;
  // One flag for each currency, so that a tap can tell what has already had its turn. They belong
  // to one chest and have to start false for the next.
  bool goldShown_ = false, crystalsShown_ = false, tokensShown_ = false, medalsShown_ = false;
  bool summaryShown_ = false, offerShown_ = false, loadingAd_ = false;
  bool isChestTakenBack_ = false;  // by the broker, which closes this screen
  int visit_ = 0;                  // late answers of an earlier chest count no more
  engine::Tween doubleAdTween_;
};

}  // namespace KTV
