#pragma once

#include "engine/core/Only.h"
#include "engine/tween/Ease.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "game/levels/tutorial/InstantTutorialStep.h"

namespace KTV {

// Another scenery in place of the present one.
class TutorialChangeEnvironmentStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialChangeEnvironmentStep>& type);
  void act() override;
  SceneEnvironment* sceneEnvironment_ = nullptr;  // a template
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
};

class TutorialAudioStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialAudioStep>& type);
  void act() override;
  engine::Only<AudioController> audioController_;
  std::string playlist_ = "[No Playlist]";
};

// The barriers of the scene.
class TutorialBarriersStep : public InstantTutorialStep {
 protected:
  friend void describe(engine::Type<TutorialBarriersStep>& type);
  engine::Only<DynamicPlayerBarriersInfo> dynamicPlayerBarriersInfo_;
};
void describe(engine::Type<TutorialBarriersStep>& type);

class TutorialCloseForwardDynamicBarriersStep : public TutorialBarriersStep {
 private:
  void act() override;
};
class TutorialOpenForwardDynamicBarriersStep : public TutorialBarriersStep {
 private:
  void act() override;
};
class TutorialDisableDynamicBarriersStep : public TutorialBarriersStep {
 private:
  void act() override;
};

// What the player has learned is kept.
class TutorialCompleteTutorialPartStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialCompleteTutorialPartStep>& type);
  void act() override;
  TutorialPart tutorialPartToComplete_ = TutorialPart::None;
};

class TutorialAnalyticsCompleteStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialAnalyticsCompleteStep>& type);
  void act() override;
  DuskmarrowAnalytics::TutorialStep tutorialStep_ = DuskmarrowAnalytics::TutorialStep::STEP_MOVE_CONTROL;
};

// Slows the world down or brings it back to its pace, in real time. The player may be held back meanwhile.
class TutorialSetTimeScaleStep : public TutorialStepBase {
 public:
  void StartStep() override;
  void LateUpdateStep() override;
  void AbandonStep() override;

 private:
  friend void describe(engine::Type<TutorialSetTimeScaleStep>& type);
  float startTimeScale_ = 1, targetTimeScale_ = 0.5f;
  float delay_ = 1, duration_ = 0.25f;
  engine::Ease ease_ = engine::Ease::OutQuad;
  bool limitPlayerPosition_ = false;
  float playerPositionXLimit_ = 0;
  engine::Tween tween_;
};

// The fades between the stages of a tutorial. Those of a lost stage do nothing when none was lost.
class TutorialFadeStep : public TutorialStepBase {
 protected:
  friend void describe(engine::Type<TutorialFadeStep>& type);
  bool isLost() const;
  engine::Only<GameController> gameController_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  bool showInBetweenDayMessage_ = false;
};
void describe(engine::Type<TutorialFadeStep>& type);

class TutorialLevelLostFadeInStep : public TutorialFadeStep {
 public:
  void StartStep() override;
};
class TutorialLevelLostFadeOutStep : public TutorialFadeStep {
 public:
  void StartStep() override;
};
class TutorialLevelWonFadeInStep : public TutorialFadeStep {
 public:
  void StartStep() override;
};
class TutorialLevelWonFadeOutStep : public TutorialFadeStep {
 public:
  void StartStep() override;
};

// A whole level within the tutorial. Who loses it tries again, unless the script wants him to fall to that enemy.
class TutorialCompleteLevelObjective : public TutorialStepBase {
 public:
  void CreatePools(PoolsCreator& poolsCreator, Action done) override;
  void Initialize(TutorialController& controller) override;
  void StartStep() override;

 private:
  friend void describe(engine::Type<TutorialCompleteLevelObjective>& type);
  void onFailed(const EnemyAsset* lastHitBy);  // may be none
  Level* level_ = nullptr;
  EnemyAssetType completeStepIfKilledByEnemyType_ = EnemyAssetType::NONE;
  engine::Only<SpawnControllerInfo> spawnControllerInfo_;
};

}  // namespace KTV
