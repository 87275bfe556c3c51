/*
 * Provides a target that records hits and a fixture that runs shots against it. A target enters
 * its collider in the shared InteractablesInfo while it is enabled, which is where hits are
 * matched to it; bullets, blows and explosions then end in suffer(), while chain hits add their
 * damage directly. The fixture writes the common assets and effects, starts the systems and
 * creates the pools. Tests add their own templates with write(), spawn them from the pools, let
 * time go by with pass() and read the target's fields.
 */
#pragma once

#include <gmock/gmock.h>

#include <map>
#include <set>

#include "engine/core/Assets.h"
#include "engine/core/Layers.h"
#include "engine/core/Template.h"
#include "engine/particles/Particles.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tweens.h"
#include "game/framework/EventsController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"
#include "game/player/shots/Bullet.h"
#include "game/player/shots/ExplosionBase.h"
#include "tests/engine/core/TestGame.h"

// A box that the player can hit in every way. It writes down what it suffers and takes the damage from the source, as
// real targets do.
class Target : public engine::Component,
               public KTV::IByPlayerShootable,
               public KTV::IByPlayerHittable,
               public KTV::IByPlayerExplodable,
               public KTV::IByPlayerChainHittable {
 public:
  using Vec2 = engine::Vec2;
  using DamageType = KTV::DamageType;

  // The collider is the key of the entry, so it must already be on the object when the target is
  // added.
  void onEnable() override { info().add(*get<engine::Collider>(), *this); }
  void onDisable() override { info().remove(*get<engine::Collider>()); }

  KTV::InteractableType InteractableType() const override { return type; }
  // Targets that share an owner count as parts of one enemy, and the owner is also whom the source
  // is asked about when damage is worked out.
  engine::Object& OwnerObject() const override { return owner ? *owner : object(); }
  bool IsArmored() const override { return false; }
  bool IsAlive() const override { return true; }
  bool IsPenetrable() const override { return isPenetrable; }
  bool IgnoreIsPenetrable() const override { return ignoresPenetration; }
  Vec2 GetExplodeDirectionReferencePoint() const override { return object().worldPosition().xy(); }

  bool OnBulletHit(KTV::Bullet& bullet, Vec2 position, Vec2 direction) override {
    cards.insert(bullet.WeaponId());
    suffer(bullet, position, direction, bullet.GetDamageType());
    return true;
  }
  void OnMeleeHit(KTV::MeleeHitDetectorPerHit& detector, Vec2 position) override {
    cards.insert(detector.WeaponId());
    suffer(detector, position, {}, detector.GetDamageType());
  }
  void OnExplosion(KTV::ExplosionBase& explosion, Vec2 position, Vec2 direction, DamageType type) override {
    cards.insert(explosion.WeaponId());
    suffer(explosion, position, direction, type);
  }
  // Starts and ends cancel out: with two detectors on the target this is 2, and it is back at 0
  // when both have let go.
  void OnChainHitStarted(KTV::MeleeHitDetectorPerSecond&, Vec2, DamageType) override { ++chains; }
  void OnChainHitEnded(KTV::MeleeHitDetectorPerSecond&, DamageType) override { --chains; }
  // Adds damage with each update but leaves hits, time and onHit alone, so a test of continuous
  // damage has to look at damage or chains.
  void OnChainHitUpdate(KTV::MeleeHitDetectorPerSecond& detector, Vec2, engine::Quat, DamageType type) override {
    cards.insert(detector.WeaponId());
    damage += detector.GetDamage(&OwnerObject());
    damageType = type;
  }

  engine::Object* owner = nullptr;
  KTV::InteractableType type = KTV::InteractableType::EnemyCore;
  bool isPenetrable = true, ignoresPenetration = false;
  // The counts and sums grow over the target's whole life. A test that shoots at the same target
  // twice has to reset them or expect totals.
  int hits = 0, chains = 0;
  float damage = 0, weakSpotDamage = 0;
  double time = 0;  // of the last hit
  Vec2 position, direction;
  DamageType damageType = DamageType::Physical;
  std::set<std::string> cards;  // that hurt it
  std::function<void()> onHit;

 private:
  static KTV::InteractablesInfo& info() { return *engine::Assets::only<KTV::InteractablesInfo>(); }
  // Position, direction, time and kind are those of the latest hit, while the damages add up. A
  // blow has no direction and passes a zero one.
  void suffer(const KTV::IPlayerDamageSource& source, Vec2 at, Vec2 from, DamageType kind) {
    ++hits;
    damage += source.GetDamage(&OwnerObject());
    weakSpotDamage += source.GetWeakSpotDamage(&OwnerObject());
    time = KTV::TimeController::GameTime();
    position = at, direction = from, damageType = kind;
    // Comes last, so that the callback finds the hit already recorded. It runs inside the hit
    // itself and may even end the level there.
    if (onHit) onHit();
  }
};

// A piece of ground, targets and pools, without a level around them. Its card has 12 damage and lasts 5 seconds.
class ShootingRange : public testing::Test {
 protected:
  ShootingRange() {
    game.write("layers.json5", "['Default', 'Ground', 'Support', 'EnemyBody', 'PlayerHits', 'PlayerMines', 'Thrown']");
    // Things on Thrown meet the ground as well, those on PlayerHits do not.
    game.write("collisions.json5", R"({
      PlayerHits: ['Support', 'EnemyBody'], PlayerMines: ['EnemyBody'], Thrown: ['Ground', 'EnemyBody'] })");
    game.write("assets/range.json5", R"({ in: {
      Targets: { InteractablesInfo: {} }, Multipliers: { CardPropertyGlobalMultipliersInfo: {} }, Game: { GameController: {} }, 
      Sound: { AudioController: { soundOnSnapshot: '-', soundOffSnapshot: '-', soundGameplayOnSnapshot: '-', soundGameplayOffSnapshot: '-' } },
      Supports: { SpawnedSupportsInfo: {} }, Player: { PlayerStats: {} },
      Card: { CardUpgradeInfoConstant: {
        cardUpgradeId: 'card', constantCardUpgradeProperties: [{ type: 'Damage', value: 12 }, { type: 'Duration', value: 5 }] } },
    } })");
    // Particles of Burst live for 1 second and those of Loop and Round for 0.5, so a test must let
    // that time pass before it can expect empty pools.
    game.write("templates/Burst.json5",
               "{ ParticleSystem: { duration: 0.2, bursts: [[0, 1]], lifetime: 1 }, PoolableBurstParticleSystem: {} }");
    game.write("templates/Loop.json5",
               "{ ParticleSystem: { loops: true, rate: 9, lifetime: 0.5 }, PoolableLoopedParticleSystem: {} }");
    game.write("templates/Round.json5",
               "{ ParticleSystem: { duration: 0.2, rate: 9, lifetime: 0.5 }, PoolableSingleCycleParticleSystem: {} }");
    game.write("templates/Flash.json5", "{ Light: { range: 2 }, FadingLight: {} }");
    // Targets are hurt within explosionRadius, 2 units, and not just where the small collider of
    // 0.1 touches them. A weak spot takes 12 * 2 = 24.
    game.write("templates/Blast.json5", R"({
      layer: 'PlayerHits', CircleCollider: { radius: 0.1, trigger: true },
      CircleCastExplosion: {
        cardUpgradeInfo: '@range/Card', collisionLayerMask: ['Support', 'EnemyBody'], explosionRadius: 2, weakSpotDamageMultiplier: 2,
        explosionParticleSystemPrefab: 'Burst', explosionLightPrefab: 'Flash' } })");
    game.app.addSystem<engine::Physics>();
    game.app.addSystem<engine::Tweens>();
    game.app.addSystem<engine::Particles>();
    game.app.start();
    engine::Object& services = engine::Object::create("services");
    services.add<KTV::TimeController>();
    services.add<KTV::PoolManager>();
  }
  ~ShootingRange() override {
    // Tests use names such as Bullet again with other text, so loaded templates must not outlive
    // the test that wrote them.
    engine::Template::forgetAll();
    EXPECT_THAT(game.errors, testing::IsEmpty());
  }

  // The default box is 0.5 wide, so a target at x = 15 is first touched at 14.75.
  Target& addTarget(engine::Vec2 place, engine::Vec2 size = {0.5f, 1}) {
    engine::Object& object = engine::Object::create("target");
    object.setLayer(engine::Layers::of("EnemyBody"));
    object.setPosition(place);
    auto& box = object.add<engine::BoxCollider>();
    box.setSize(size);
    box.setTrigger(true);
    // Target goes on last, because enabling it looks up the collider.
    return object.add<Target>();
  }

  // As content: a file below templates/ of that name.
  template <class T>
  const T& write(const std::string& name, const std::string& text) {
    // A name should be written once per test, before its first load.
    game.write("templates/" + name + ".json5", text);
    return load<T>(name);
  }
  template <class T>
  static const T& load(const std::string& name) {
    // This is the template itself and not a live copy; it is what PoolManager::Spawn() takes. T
    // has to be on it, as the result of get() is dereferenced unchecked.
    return *engine::Template::load(name).get<T>();
  }
  static int active(const std::string& name) { return KTV::PoolManager::GetActivePoolSize(name); }
  // Pools without active objects are left out, so an empty map means that nothing is alive, and a
  // failure prints what is.
  static std::map<std::string, int> allActive() {
    std::map<std::string, int> result;
    for (const std::string& name : KTV::PoolManager::PoolNames()) {
      if (active(name)) result[name] = active(name);
    }
    return result;
  }
  // Rounds to whole frames: 0.6 seconds at 144 frames are 86.4 and become 86, and less than half a
  // frame passes no time at all.
  void pass(float seconds) { game.frames(static_cast<int>(std::lround(seconds * fps)), 1 / static_cast<float>(fps)); }

  TestGame game;
  // Tests change this to repeat the same seconds with finer or coarser steps.
  int fps = 60;
};
