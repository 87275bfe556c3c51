/*
 * Checks which friendly an enemy goes for and which track numbers the hero's hit animations get.
 * Friendlies register with SpawnedFriendliesInfo, which is then asked from the enemy's place on
 * the x axis. Distance, priority distance and being alive decide, and not the order of
 * registration. Track numbers are taken from a register and given back to it.
 */
#include <gtest/gtest.h>

#include "game/player/SpawnedFriendliesInfo.h"

using namespace KTV;

namespace {

// Place, priority distance and life can be set; the rest of the interface does nothing or returns
// null.
struct Friendly : IFriendly, base::Referable {
  Friendly(float x, float radius) : x(x), radius(radius) {}
  bool IsAlive() const override { return alive; }
  Vec2 Position() const override { return {x, 0}; }
  float TargetPriorityDistance() const override { return radius; }
  engine::Object* PlayerHeadCentre() const override { return nullptr; }
  engine::Object* BiteAdjustmentTransform() const override { return nullptr; }
  engine::Object* SpiderAttachPoint() const override { return nullptr; }
  engine::Object* AlienAttachPoint() const override { return nullptr; }
  bool IsFacingInDirection(CharacterFaceDirection) const override { return true; }
  void OnHit(EnemyAsset&, InteractableType, int, float, Vec2, Vec2, DamageType, Vec2) override {}
  void OnBiteStarted(EnemyAsset&, InteractableType, Vec2, bool) override {}
  void OnBiteEnded(EnemyAsset&, bool) override {}
  void OnBiteUpdate(EnemyAsset&, InteractableType, float, Vec2, Vec2) override {}
  void OnPoisonStarted(InteractableType, int, bool) override {}
  void OnPoisonUpdate(EnemyAsset&, InteractableType, float, Vec2, DamageType) override {}
  void OnPoisonEnded(int, bool) override {}
  float x, radius;
  bool alive = true;
};

}  // namespace

// The player stands at 2, the enemy at 0. A dummy draws from up to 6 units.
TEST(Friendlies, ADummyDrawsEnemiesOffThePlayer) {
  // The dummy is 5 away and draws from up to 6, so it wins over the player at 2, whoever was
  // registered first.
  for (const bool isPlayerFirst : {true, false}) {
    SpawnedFriendliesInfo friendlies;
    Friendly player(2, 0), dummy(5, 6);
    if (!isPlayerFirst) friendlies.RegisterFriendly(dummy);
    friendlies.RegisterPlayer(player);
    if (isPlayerFirst) friendlies.RegisterFriendly(dummy);
    EXPECT_EQ(friendlies.GetClosestFriendly(0, true), &dummy);

    // At 4 units, and drawing from 6 as well, this one beats the dummy at 5.
    Friendly nearer(-4, 6);
    friendlies.RegisterFriendly(nearer);
    EXPECT_EQ(friendlies.GetClosestFriendly(0, true), &nearer);
    friendlies.DeregisterFriendly(nearer);

    dummy.alive = false;
    EXPECT_EQ(friendlies.GetClosestFriendly(0, true), &player);
    dummy.alive = true;
    player.alive = false;
    // From 20 the dummy is 15 away, far beyond its 6, but with the player dead it is the one left
    // alive.
    EXPECT_EQ(friendlies.GetClosestFriendly(20, true), &dummy);
    friendlies.DeregisterFriendly(dummy);
    // A dead player is still returned when no other friendly is registered, rather than null.
    EXPECT_EQ(friendlies.GetClosestFriendly(0, true), &player) << "there is nobody else";
  }
}

// Numbers begin at 6 and the lowest free one is taken. Giving back -1 changes nothing. Once 6 has
// been given back it comes again, and then 8, as 7 is still in use.
TEST(Friendlies, TracksOfTheHeroAreUsedAgain) {
  PlayerAnimationTrackIdRegister tracks;
  EXPECT_EQ(tracks.ObtainOnHitTrackId(), 6);
  EXPECT_EQ(tracks.ObtainOnHitTrackId(), 7);
  tracks.ReleaseOnHitTrackId(-1);
  tracks.ReleaseOnHitTrackId(6);
  EXPECT_EQ(tracks.ObtainOnHitTrackId(), 6);
  EXPECT_EQ(tracks.ObtainOnHitTrackId(), 8);
}
