#pragma once

#include "GCore/core/RejimManager.h"
#include "base/Event.h"
#include "game/framework/GameState.h"
#include "game/framework/Types.h"
#include "game/player/PlayerHealthInfo.h"

namespace KTV {

// What happens in the game, for everybody to hear. Listeners are called within the raising call, in the order in which
// they were added:
//
//   EventsController::OnGameStarted.add(base::method<&Hud::onGameStarted>(this));
class EventsController {
 public:
  static inline base::Event<GameState> OnAnyGameStateChanged;  // after the event of that state
  static inline base::Event<> OnGameHubLoaded;
  static inline base::Event<> OnGameInitialization;  // the level's scene is ready: set up, still behind black
  static inline base::Event<> OnGameStarted;         // the hero has walked in
  static inline base::Event<bool> OnGameOverLost;    // isTutorial
  static inline base::Event<bool> OnGameOverWon;     // isTutorial
  static inline base::Event<Wave&> OnWaveStarted;
  static inline base::Event<> OnPlayerGoForward;
  static inline base::Event<WeaponBase&> OnWeaponStatsChanged;
  static inline base::Event<GearBase&> OnGearStatsChanged;
  static inline base::Event<PlayerHealthInfo> OnPlayerHealthChanged;
  static inline base::Event<> OnPlayerInputToggled;
  static inline base::Event<EnemyController&> OnEnemyHealthChanged;
  static inline base::Event<SceneInfo&> OnAsyncSceneLoadStarted;  // another scene is on its way
  static inline base::Event<> OnCherenDespawn;  // black after a level's end: leftovers go to their pools
  static inline base::Event<kvlib::RejimManager::RejimiType> OnRejimChange;

  static void TriggerOnWaveStarted(Wave& wave) { OnWaveStarted.raise(wave); }
  static void TriggerOnPlayerGoForward() { OnPlayerGoForward.raise(); }
  static void TriggerOnWeaponStatsChanged(WeaponBase& weapon);  // only of the equipped weapon
  static void TriggerOnGearStatsChanged(GearBase& gear) { OnGearStatsChanged.raise(gear); }
  static void TriggerOnPlayerHealthChanged(PlayerHealthInfo info) { OnPlayerHealthChanged.raise(info); }
  static void TriggerOnPlayerInputToggled() { OnPlayerInputToggled.raise(); }
  static void TriggerOnEnemyHealthChanged(EnemyController& enemy) { OnEnemyHealthChanged.raise(enemy); }
  static void TriggerOnAsyncSceneLoadStarted(SceneInfo& scene) { OnAsyncSceneLoadStarted.raise(scene); }
  static void TriggerOnCherenDespawn() { OnCherenDespawn.raise(); }
  static void TriggerOnRejimChangeEvent(kvlib::RejimManager::RejimiType rejim) { OnRejimChange.raise(rejim); }
};

}  // namespace KTV
