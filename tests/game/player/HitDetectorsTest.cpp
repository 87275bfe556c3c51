/*
 * Checks how detectors share out a card's damage, both those that strike in blows and those that
 * hurt as long as they touch. Enemies are built from parts, which enter themselves in
 * InteractablesInfo by their collider and write down the hits they get. Damage is counted for the
 * owner, so its parts divide it among themselves. The tests spawn a detector, run frames and
 * compare these notes, along with the starts and ends of contact.
 */
#include "engine/core/Layers.h"
#include "engine/core/Type.h"
#include "engine/physics/Colliders.h"
#include "game/framework/GameController.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/CompositeMeleeHitDetectorPerHit.h"
#include "game/player/hits/FlamethrowerHitDetectorPerSecond.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"
#include "tests/game/player/HitFixture.h"

using namespace KTV;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A part of somebody: takes what detectors do to it, and writes down the damage that it got from them.
class Part : public engine::Component, public IByPlayerHittable, public IByPlayerChainHittable {
 public:
  KTV::InteractableType InteractableType() const override { return KTV::InteractableType::EnemyCore; }
  // Parts under one parent are one target to a detector. A part without a parent is its own owner.
  engine::Object& OwnerObject() const override { return object().parent() ? *object().parent() : object(); }
  bool IsArmored() const override { return false; }
  bool IsAlive() const override { return true; }
  void OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2) override {
    // Written down before the part may throw, so a blow that fails is in the list too.
    blows.push_back(detector.GetDamage(&OwnerObject()));
    if (fails) throw std::runtime_error("broken");
  }
  void OnChainHitStarted(MeleeHitDetectorPerSecond&, Vec2, DamageType) override { ++started; }
  void OnChainHitEnded(MeleeHitDetectorPerSecond&, DamageType) override { ++ended; }
  void OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2, engine::Quat, DamageType) override {
    damage += detector.GetDamage(&OwnerObject());
  }
  // The collider is the key in both tables, so it has to be on the object before this component is
  // added.
  void onCreate() override { info().add(*get<engine::Collider>(), *this); }

  std::vector<float> blows;
  int started = 0, ended = 0;
  float damage = 0;
  bool fails = false;

 private:
  struct Targets {
    InteractablesInfo& info;
    void add(const engine::Collider& collider, Part& part) const {
      info.AddPlayerHittable(collider, part);
      info.AddPlayerChainHittable(collider, part);
    }
  };
  static Targets info() { return {*engine::Assets::only<InteractablesInfo>()}; }
};
void describe(engine::Type<Part>&) {}
engine::Registered<Part> registered;

class HitDetectors : public HitTest {
 protected:
  // Somebody with parts beside each other.
  std::vector<Part*> enemy(int parts, float x = 0) {
    engine::Object& owner = engine::Object::create("enemy");
    std::vector<Part*> result;
    for (int i = 0; i < parts; ++i) {
      engine::Object& part = owner.addChild("part");
      part.setLayer(engine::Layers::of("EnemyBody"));
      part.setPosition({x, 0.1f * static_cast<float>(i)});
      part.add<engine::BoxCollider>();
      result.push_back(&part.add<Part>());
    }
    return result;
  }
};

// A blow costs 30. Three parts of one owner note 10 each, and a single part notes the full 30.
// Further frames within the same swing add nothing, while a second swing strikes once more.
TEST_F(HitDetectors, ABlowCostsATargetTheCardsDamageHoweverMuchOfItIsTouched) {
  const auto parts = enemy(3);
  Part& late = *enemy(1, 5)[0];
  auto& blow = spawn<MeleeHitDetectorPerHit>("Blow");
  blow.StartAttacking();
  game.frames(3);
  for (const Part* part : parts) EXPECT_THAT(part->blows, ElementsAre(10));

  // Who stands still is hit by each swing, and once.
  blow.StopAttacking();
  blow.StartAttacking();
  game.frames(3);
  blow.StopAttacking();
  for (const Part* part : parts) EXPECT_THAT(part->blows, ElementsAre(10, 10));

  // Who comes between two swings is struck at once, and not again by the next one.
  late.object().setPosition({0, 0});
  game.frames(2);
  EXPECT_THAT(late.blows, ElementsAre(30));
  blow.StartAttacking();
  game.frames(2);
  EXPECT_THAT(late.blows, ElementsAre(30));
}

// Two owners stand at the same place. One throws at both swings, and the other must get its blow
// all the same.
TEST_F(HitDetectors, ATargetThatFailsAtABlowTakesItFromNobodyElse) {
  Part& broken = *enemy(1)[0];
  const Part& sound = *enemy(1)[0];
  auto& blow = spawn<MeleeHitDetectorPerHit>("Blow");
  broken.fails = true;
  for (size_t swing = 1; swing <= 2; ++swing) {
    blow.StartAttacking();
    blow.StopAttacking();
    EXPECT_EQ(sound.blows.size(), swing);
  }
  // One error for each swing. Taking them out leaves the list of errors empty.
  EXPECT_EQ(std::exchange(game.errors, {}).size(), 2u);
}

// Both jaws touch the victim, yet it takes one blow of 30 and not 60. While the detectors are off,
// nothing is noted.
TEST_F(HitDetectors, TheJawsOfATrapStrikeAsOne) {
  game.write(
      "templates/Trap.json5",
      "{ CompositeMeleeHitDetectorPerHit: {}, in: { Left: { use: 'Blow' }, Right: { use: 'Blow', at: [0.3, 0] } } }");
  auto& trap = *engine::Template::instantiate(engine::Template::load("Trap")).get<CompositeMeleeHitDetectorPerHit>();
  trap.ActivateDetectors(false);
  const Part& victim = *enemy(1)[0];
  game.frames(2);
  EXPECT_THAT(victim.blows, IsEmpty());
  trap.ActivateDetectors(true);
  trap.StartAttacking();
  // No frame runs between start and stop, so the blow has to find its victims without waiting for
  // a physics step.
  trap.StopAttacking();  // before physics looked at it
  trap.ActivateDetectors(false);
  EXPECT_THAT(victim.blows, ElementsAre(30));
  EXPECT_TRUE(trap.HasHit(victim.OwnerObject()));
}

// A second costs the owner 30, which makes 15 for each of two parts after 60 frames. Contact
// begins before the game has started, but damage does not.
TEST_F(HitDetectors, WhatHurtsAllTheTimeSharesASecondsDamage) {
  const auto parts = enemy(2);
  auto& fence = spawn<MeleeHitDetectorPerSecond>("Fence");
  game.frames(2);
  EXPECT_EQ(parts[0]->started, 1);
  EXPECT_EQ(parts[0]->damage, 0) << "nobody plays yet";
  engine::Assets::only<GameController>()->TriggerOnGameStarted();
  game.frames(60);
  for (const Part* part : parts) EXPECT_NEAR(part->damage, 15, 0.6f);

  parts[0]->object().setPosition({9, 0});
  game.frames(2);
  EXPECT_EQ(parts[0]->ended, 1);
  // A target that despawns is dropped at once, without waiting for physics to notice. At the end
  // each part must have had as many ends as starts.
  fence.OnHittableDespawned(*parts[1]);
  EXPECT_FALSE(fence.HasAnyHittables());
  fence.StopAndDespawn();
  for (const Part* part : parts) EXPECT_EQ(part->started, part->ended);
}

// Flame and tail deal 15 a second each. The first target takes 30 in a second from both. When the
// flame moves on to 8, the tail stays behind for the next half second and adds 7.5 to the first
// target, while the flame alone gives 7.5 to the second.
TEST_F(HitDetectors, AFlamesTailFollowsASecondLater) {
  // Without this no damage would be dealt, as the fence shows.
  engine::Assets::only<GameController>()->TriggerOnGameStarted();
  auto& flame = spawn<FlamethrowerHitDetectorPerSecond>("Flame");
  const Part &first = *enemy(1)[0], &second = *enemy(1, 8)[0];
  const auto wave = [&](float x, int frames) {
    for (int i = 0; i < frames; ++i) {
      // The flame is placed anew before every frame, and the tail later goes where the flame has
      // been.
      flame.UpdateTransform({x, 0}, {}, {1, 1, 1});
      game.frames(1);
    }
  };
  wave(0, 60);
  EXPECT_NEAR(first.damage, 30, 1) << "half by the flame, half by its tail";
  wave(8, 30);
  EXPECT_NEAR(first.damage, 37.5f, 1);
  EXPECT_NEAR(second.damage, 7.5f, 1);
  flame.StopAndDespawn();
  // The flame has stopped, so what lifts the second target from 7.5 to over 10 comes from the
  // tail. After 30 more frames the tail is back in its pool and its contact has ended.
  game.frames(50);
  EXPECT_GT(second.damage, 10) << "the tail still arrives";
  game.frames(30);
  EXPECT_EQ(PoolManager::GetActivePoolSize("Tail"), 0);
  EXPECT_EQ(second.started, second.ended);
}

}  // namespace
