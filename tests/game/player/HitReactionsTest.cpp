/*
 * Tests how a table of effects answers blows, explosions and continuous hits. Board is the thing
 * that is hit: it gives the table a point and an owner, and passes the start and end of chain hits
 * on to it. The fixture writes the effects and a board with one reaction for each of the three
 * kinds of hit. The tests then call the table directly or let real detectors touch the board, and
 * mostly judge by the number of active pooled effects.
 */
#include "engine/core/Layers.h"
#include "engine/core/Type.h"
#include "engine/physics/Colliders.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/DamageSourceVFXReactions.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"
#include "tests/game/player/HitFixture.h"

using namespace KTV;

namespace {

// Something that shows its hits.
class Board : public engine::Component, public IVFXReactionActor, public IByPlayerChainHittable {
 public:
  engine::Object& Transform() const override { return object(); }
  // A fixed point, unlike the {1, 1} that the tests pass as the place of the hit.
  void ExtractRandomPoint(VFXReactionPoint& point) const override { point.Set({7, 1}, &object()); }
  KTV::InteractableType InteractableType() const override { return KTV::InteractableType::SupportEquipment; }
  engine::Object& OwnerObject() const override { return object(); }
  bool IsArmored() const override { return true; }
  bool IsAlive() const override { return true; }
  // The detector is handed on with the hit, which is how the table gets to know whom it must
  // release later.
  void OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, DamageType type) override {
    get<DamageSourceVFXReactions>()->OnContinuousHitStart(*this, detector, hitPosition, type);
  }
  void OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType type) override {
    get<DamageSourceVFXReactions>()->OnContinuousHitStop(*this, detector, type);
  }
  void OnChainHitUpdate(MeleeHitDetectorPerSecond&, Vec2, engine::Quat, DamageType) override {}
};
void describe(engine::Type<Board>&) {}
// Registration lets the template below name Board as a component.
engine::Registered<Board> registered;

class HitReactions : public HitTest {
 protected:
  HitReactions() {
    // The second word completes the component's name: Burst gives PoolableBurstParticleSystem.
    for (const auto& [name, kind] :
         {std::pair("Splinters", "Burst"), std::pair("Embers", "Burst"), std::pair("Smoke", "SingleCycle")}) {
      game.write(std::string("templates/") + name + ".json5",
                 std::string("{ ParticleSystem: {}, Poolable") + kind + "ParticleSystem: {} }");
    }
    game.write("templates/Board.json5", R"({
      Board: {}, DamageSourceVFXReactions: {},
      in: {
        Blows: { MeleeVFXReaction: { supportedDamageTypes: ['Physical', 'Acid'], spawnAtRandomPosition: true },
                 BurstVFXOrigin: { particleSystemPrefab: 'Splinters', psInBatch: 3, minSpawnParticleInterval: 0.2 } },
        Blasts: { ExplosionVFXReaction: { supportedDamageTypes: ['Fire'] }, BurstVFXOrigin: { particleSystemPrefab: 'Embers' } },
        Flames: { ContinuousVFXReaction: { supportedDamageTypes: ['Fire'] }, SingleCycleVFXOrigin: { particleSystemPrefab: 'Smoke', followTransform: true } },
      } })");
    board = engine::Template::instantiate(engine::Template::load("Board")).get<Board>();
    table = board->get<DamageSourceVFXReactions>();
    game.frames(1);
  }
  static int shown(const char* effect) { return PoolManager::GetActivePoolSize(effect); }
  Board* board;
  DamageSourceVFXReactions* table;
};

TEST_F(HitReactions, EachKindOfHitAndDamageHasItsOwnEffects) {
  auto& blow = spawn<MeleeHitDetectorPerHit>("Blow", 50);
  // Blows take Physical and Acid, blasts only Fire, so these two calls have the right kind of hit
  // with the wrong damage.
  table->OnMeleeDamage(*board, blow, {1, 1}, DamageType::Fire);
  table->OnExplosion(*board, {1, 1}, DamageType::Acid);
  EXPECT_EQ(shown("Splinters") + shown("Embers"), 0);
  table->OnExplosion(*board, {1, 1}, DamageType::Fire);
  EXPECT_EQ(shown("Embers"), 1);
  EXPECT_EQ(board->object().find("Blasts")->worldPosition(), engine::Vec3(1, 1)) << "it is heard there";

  table->OnMeleeDamage(*board, blow, {1, 1}, DamageType::Acid);
  EXPECT_EQ(shown("Splinters"), 3);
  // A batch is 3 effects and has to wait 0.2 seconds after the one before. Six frames are too few,
  // fifteen are enough, and the first batch is still active then: 3 + 3 = 6.
  game.frames(6);
  table->OnMeleeDamage(*board, blow, {1, 1}, DamageType::Physical);
  EXPECT_EQ(shown("Splinters"), 3) << "too soon";
  game.frames(9);
  table->OnMeleeDamage(*board, blow, {1, 1}, DamageType::Physical);
  EXPECT_EQ(shown("Splinters"), 6);
}

TEST_F(HitReactions, WhatHitsAllTheTimeStartsTenEffectsInTheTimeOfOne) {
  auto& fence = spawn<MeleeHitDetectorPerSecond>("Fence", 50);
  for (int i = 0; i < 60; ++i) {
    // These are 60 calls, one a frame, yet at most 10 effects may be active, so time limits the
    // starts and not the number of calls.
    table->OnContinuousHitUpdate(*board, fence, {1, 1}, {}, DamageType::Fire);
    game.frames(1);
  }
  EXPECT_GE(shown("Smoke"), 8);
  EXPECT_LE(shown("Smoke"), 10);
}

TEST_F(HitReactions, DetectorsLetGoWhatLeavesTheLevel) {
  engine::Object& part = board->object();
  part.setLayer(engine::Layers::of("EnemyBody"));
  part.setPosition({5, 0});
  // Board does not register its collider itself, as Target does elsewhere, so the test enters it
  // by hand.
  engine::Assets::only<InteractablesInfo>()->AddPlayerChainHittable(part.add<engine::BoxCollider>(), *board);
  // Two detectors touch the board at once, at 5 and 5.2, to show that Dispose() releases more than
  // the latest one.
  auto &one = spawn<MeleeHitDetectorPerSecond>("Fence", 5), &other = spawn<MeleeHitDetectorPerSecond>("Fence", 5.2f);
  game.frames(2);
  ASSERT_TRUE(one.HasAnyHittables() && other.HasAnyHittables());
  table->Dispose();
  EXPECT_FALSE(one.HasAnyHittables() || other.HasAnyHittables());
}

}  // namespace
