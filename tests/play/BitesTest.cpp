// Who bites whom, and until when.
#include "engine/core/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"
#include "game/player/companions/TargetDummy.h"
#include "tests/play/Ring.h"

using namespace KTV;

namespace KTV {
static void PrintTo(EnemyAssetType type, std::ostream* out) { *out << engine::Enum<EnemyAssetType>::nameOf(type); }
}  // namespace KTV

namespace {

class Bites : public testing::TestWithParam<EnemyAssetType> {
 protected:
  static constexpr int FIRST_HURT_TRACK = 6;

  bool until(const std::string& what, const std::function<bool()>& holds) {
    return ring.until(
        what, [&] { return ring.takeDamage(), holds(); }, 60);
  }
  TargetDummy& dummy() {
    const TargetDummy& original = *engine::Template::load("companions/Dummy").get<TargetDummy>();
    return PoolManager::Spawn(original, ring.hero(), {}, [](TargetDummy& each) { each.Initialize(0); });
  }
  // Nobody hangs on him: neither pose nor blood, and he can roll.
  static bool isFree() {
    PlayerStats& hero = *PlayerStats::Instance();
    const engine::Tracks& tracks = hero.SkeletonAnimation()->tracks();
    for (int track = FIRST_HURT_TRACK; track < tracks.count(); ++track) {
      if (tracks.current(track)) return false;
    }
    return !PoolManager::GetActivePoolSize("effects/BiteBlood") && !hero.Player()->IsAlienBitten;
  }

  Ring ring;
};

}  // namespace

TEST_P(Bites, EndWithWhomTheyBeganAndBeginAnewWithTheNext) {
  EnemyController& biter = ring.send(GetParam(), 2);
  ASSERT_TRUE(until("a bite", [&] { return biter.Bite().IsGoingOn(); }));
  TargetDummy& decoy = dummy();
  EXPECT_TRUE(
      until("the hero's rest", [&] { return !biter.Bite().Holds(*PlayerStats::Instance()->Player()) && isFree(); }));
  ASSERT_TRUE(until("a bite into straw", [&] { return biter.Bite().Holds(decoy); }));
  PoolManager::Despawn(decoy.object());
  ASSERT_TRUE(until("another bite", [&] { return biter.Bite().Holds(*PlayerStats::Instance()->Player()); }));
  PoolManager::Despawn(biter.object());
  EXPECT_TRUE(until("the end", isFree));
  EXPECT_THAT(ring.errors, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Of, Bites,
                         testing::Values(EnemyAssetType::ZombieMale01Walking, EnemyAssetType::ZombieMale01Crawling,
                                         EnemyAssetType::Spider01Ceiling, EnemyAssetType::Alien01),
                         [](const auto& kind) { return engine::Enum<EnemyAssetType>::nameOf(kind.param); });
