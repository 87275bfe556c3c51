#pragma once

#include <deque>
#include <string>
#include <variant>
#include <vector>

#include "GCore/core/ICardMeta.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioController;
class UICardSpawner;
class UIPurchaseSuccessContainer;
class UIStoreTrooperItem;

// Presents what a purchase gave, one thing at a time: crystals, gold, cards, heroes, then chests. Its owner gives it
// the things and then calls at each tap, with further taps locked: AnimateNextStage while ShouldStartAnimation says
// that something is on show, else PresetNextStage.
class SpecialOfferResultHelper : public engine::Component {
 public:
  // `onAnimationCompleteCB`: all of it has been presented.
  void InitalizeWithTrooperIds(const std::vector<std::string>& trooperIds, Action onAnimationCompleteCB);
  void InitalizeWithCardMetas(const std::vector<kvlib::ICardMeta>& cardMetas, Action onAnimationCompleteCB);
  void InitalizeWithProductPurchaseResult(std::shared_ptr<kvlib::ProductPurchaseResult> result,
                                          Action onAnimationCompleteCB);
  bool ShouldStartAnimation() const { return animationPending_; }
  void PresetNextStage(Action stageCB);  // `stageCB`: it stands
  void AnimateNextStage(
      Action stageCB);  // `stageCB`: it has gone; after a chest once OnOpenChestAnimComplete is called
  void OnOpenChestAnimComplete();
  void Reset();
  void onDisable() override { Reset(); }

 private:
  friend void describe(engine::Type<SpecialOfferResultHelper>& type);
  struct Crystals {};
  struct Gold {};
  using ChestResult = std::shared_ptr<kvlib::ChestOpenResult>;
  using Reward = std::variant<Crystals, Gold, kvlib::ICardMeta, std::string, ChestResult>;
  void Begin(Action onAnimationCompleteCB);
  bool IsOver();
  void PlaySound(const std::string& sound) const;

  void Present(Crystals, const Action& stageCB);
  void Present(Gold, const Action& stageCB);
  void Present(const kvlib::ICardMeta& card, const Action& stageCB);
  void Present(const std::string& trooperId, const Action& stageCB);
  void Present(const ChestResult& chest, const Action& stageCB);
  void Drop(std::function<void(Action)> bounce, const Action& stageCB);
  void ShowChestsLeft();

  void Take(Crystals, const Action& stageCB);
  void Take(Gold, const Action& stageCB);
  void Take(const kvlib::ICardMeta&, const Action& stageCB) { FadeOut(stageCB); }
  void Take(const std::string&, const Action& stageCB) { FadeOut(stageCB); }
  void Take(const ChestResult& chest, const Action& stageCB);
  void FadeOut(const Action& stageCB);
  void DespawnShown();
  Action Gone(const Action& stageCB);  // the next one's turn

  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::Only<AudioController> audioController_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Only<UIInstancePlayerStatus> uIInstancePlayerStatus_;
  engine::Label* chestCounterText_ = nullptr;
  engine::CanvasGroup *chestCountCanvasGroup_ = nullptr, *cardCanvasGroup_ = nullptr;
  engine::UiRect *chestPlaceholder_ = nullptr, *cardPlaceholder_ = nullptr;
  UIPurchaseSuccessContainer* purchaseSuccessContainer_ = nullptr;
  engine::ParticleSystem* chestDropPS_ = nullptr;
  UIStoreTrooperItem* trooperItem_ = nullptr;  // the template
  std::string happySoundChest_, successfulBuySound_, successfulBuyCrystalsSound_, successfulBuyCardSound_,
      successfulBuyChestSound_, receiveGoldSound_, receiveCrystalsSound_;

  std::deque<Reward> rewards_;  // the first one is on show or comes next
  bool animationPending_ = false;
  bool isFirstChest_ = true;
  std::shared_ptr<kvlib::ProductPurchaseResult> result_;
  engine::LifeRef<UIChestObject> uiChestObject_;
  CardAccessTile* spawnedCard_ = nullptr;
  UIStoreTrooperItem* spawnedTrooperItem_ = nullptr;
  Action onAnimationCompleteCB_, storedOpenChestCB_;
};

}  // namespace KTV
