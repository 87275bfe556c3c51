/*
 * Holds what the timed daily rewards share when they are claimed, and leaves the differences to
 * three subclasses. The base keeps the two buttons, the two cooldown timers and the claim tween,
 * while a subclass names its Reward and shows the outcome in Present. UIDailyScreen drives the
 * life cycle: Initalize on entering and on resuming, OnScreenExit when leaving begins, and
 * DespawnOnExit once the exit animation is over.
 */
#pragma once

#include "GCore/economy/Daily.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class DailyWaitTimer;
class SceneInfoController;
class UICardSpawner;
class UIDailyScreen;

// One of the timed daily rewards: it can be taken, or taken again for an advert for a short while, or it is on its way.
class DailyContainerBase : public engine::Component {
 public:
  virtual void Initalize();
  void OnClaimButtonClick();
  void OnClaimWithAdButtonClick();
  // Kills the claim tween so that it can't run on while the screen is being left. An override has
  // to keep this call.
  virtual void OnScreenExit() { claim_.kill(); }
  virtual void DespawnOnExit();

 protected:
  friend void describe(engine::Type<DailyContainerBase>& type);
  using Result = kvlib::DailyRewardClaimResult;
  virtual kvlib::Daily::Reward Reward() const = 0;
  virtual float ClaimDelay() const { return 0; }
  // Has no default, since gold and tokens only pass an amount to OpenRewards while the card brings
  // its own spawner, broker and tile.
  virtual void Present(const Result& result) = 0;
  void ShowFace(kvlib::Daily& daily);
  void OpenRewards(int gold, int tokens);
  UIDailyScreen& Screen() const;
  kvlib::Daily* DailyReward() const;

  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Label* rewardText_ = nullptr;

 private:
  void Claim(bool withAd);
  void OnClaimed(const Result& result, bool withAd);
  engine::Only<SceneInfoController> sceneInfoController_;
  TweenButton *rewardButton_ = nullptr, *adButton_ = nullptr;
  DailyWaitTimer *cooldownContainer_ = nullptr, *adCooldownContainer_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  engine::Tween claim_;
};
void describe(engine::Type<DailyContainerBase>& type);

class DailyGoldContainer : public DailyContainerBase {
 public:
  void Initalize() override;

 protected:
  kvlib::Daily::Reward Reward() const override { return kvlib::Daily::Reward::Gold; }
  // Only its own currency is taken from the result. The other is a fixed 0, whatever the result
  // holds.
  void Present(const Result& result) override { OpenRewards(result.gold, 0); }
};
void describe(engine::Type<DailyGoldContainer>& type);

class DailyTokensContainer : public DailyContainerBase {
 public:
  void Initalize() override;

 protected:
  kvlib::Daily::Reward Reward() const override { return kvlib::Daily::Reward::Tokens; }
  void Present(const Result& result) override { OpenRewards(0, result.tokens); }
};
void describe(engine::Type<DailyTokensContainer>& type);

class DailyCardContainer : public DailyContainerBase {
 public:
  void Initalize() override;
  void DespawnOnExit() override;

 protected:
  kvlib::Daily::Reward Reward() const override { return kvlib::Daily::Reward::Card; }
  // Replaces the base's 0, so of the three rewards only the card has a delay.
  float ClaimDelay() const override { return 0.6f; }
  void Present(const Result& result) override;

 private:
  friend void describe(engine::Type<DailyCardContainer>& type);
  void OpenDetails();
  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::Only<OpenCardScreenBroker> broker_;
  engine::UiRect* cardSpawnPoint_ = nullptr;
  CardAccessTile* spawnedTile_ = nullptr;
};

}  // namespace KTV
