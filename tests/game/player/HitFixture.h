/*
 * Sets up a small game in which tests can spawn the player's hit detectors. The constructor writes
 * layers, assets and templates as content, starts physics, tweens and particles, and then creates
 * the time controller and the pools as objects. spawn() takes a detector out of those pools by
 * template name. The destructor fails the test if game.errors has gathered anything.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "engine/particles/Particles.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tweens.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/engine/core/TestGame.h"

// A game with nothing but the player's detectors: a card of 30 damage, and templates for a blow, a flame and a fence.
class HitTest : public testing::Test {
 protected:
  HitTest() {
    game.write("layers.json5", "['Default', 'EnemyBody', 'PlayerHits']");
    // EnemyBody is the one layer the detectors meet, so a thing that should be hit has to be put
    // on it.
    game.write("collisions.json5", "{ PlayerHits: 'EnemyBody' }");
    game.write("assets/game.json5", R"({ in: {
      Targets: { InteractablesInfo: {} }, Game: { GameController: {} }, Levels: { LevelController: { worlds: [{ id: 'A' }], arenaWorld: { id: 'B' },
        challengesWorld: { id: 'C' }, tryWorld: { id: 'D' }, endlessWorld: { id: 'E' }, defenseWorld: { id: 'F' } } }, Player: { PlayerStats: {} },
      Sound: { AudioController: { soundOnSnapshot: 'On', soundOffSnapshot: 'On', soundGameplayOnSnapshot: 'On', soundGameplayOffSnapshot: 'On' } },
      Bag: { Inventory: { allWeapons: [null], allGear: [null] } }, Skins: { PlayerSkinControllerInfo: {} },
      Card: { CardUpgradeInfoConstant: { constantCardUpgradeProperties: [{ type: 'Damage', value: 30 }] } },
    } })");
    game.write("templates/Blow.json5", R"({
      layer: 'PlayerHits', BoxCollider: { trigger: true }, MeleeHitDetectorPerHit: { cardUpgradeInfo: '@game/Card' } })");
    game.write("templates/Tail.json5", R"({
      layer: 'PlayerHits', BoxCollider: { trigger: true }, DelayedHitDetectorPerSecond: { cardUpgradeInfo: '@game/Card' } })");
    // Flame names Tail as its delayed detector, so the two templates must keep matching names.
    game.write("templates/Flame.json5", R"({ layer: 'PlayerHits', BoxCollider: { trigger: true },
      FlamethrowerHitDetectorPerSecond: { cardUpgradeInfo: '@game/Card', delayedHitDetectorPrefab: 'Tail' } })");
    game.write("templates/Fence.json5", R"({ layer: 'PlayerHits', BoxCollider: { trigger: true },
      MeleeHitDetectorPerSecond: { cardUpgradeInfo: '@game/Card' } })");
    game.app.addSystem<engine::Physics>();
    game.app.addSystem<engine::Tweens>();
    game.app.addSystem<engine::Particles>();
    game.app.start();
    engine::Object::create("time").add<KTV::TimeController>();
    engine::Object::create("pools").add<KTV::PoolManager>();
    // One frame passes before the constructors of derived fixtures go on.
    game.frames(1);
  }
  ~HitTest() override { EXPECT_THAT(game.errors, testing::IsEmpty()); }

  template <class Detector>
  Detector& spawn(const char* name, float x = 0) {
    // get() is dereferenced at once, so the template must carry the kind of component that is
    // asked for.
    return KTV::PoolManager::Spawn(*engine::Template::load(name).get<Detector>(), {x, 0});
  }

  TestGame game;
};
