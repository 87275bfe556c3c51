// What the tutor tells in a fight: when it matters, and never again once it's understood.
#include "engine/core/Assets.h"
#include "engine/core/Scenes.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/LevelController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/GameplayLesson.h"
#include "game/levels/GameplayMessageConditions.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "game/player/PlayerStats.h"
#include "game/player/support/SupportEquipmentBase.h"
#include "tests/play/Ring.h"
#include "ui/level/UIMessageController.h"

using KTV::EnemyAssetType;
using Message = KTV::TutorialMessageType;
using testing::IsEmpty;

namespace {

KTV::UIMessageController& tutor() { return *engine::Assets::only<KTV::UIMessageControllerAccess>()->Instance(); }
Message told() { return tutor().SingleTutorialMessage(); }

std::string nameOf(Message message) { return engine::Enum<Message>::nameOf(message); }

std::vector<const KTV::GameplayLesson*> lessons() {
  std::vector<const KTV::GameplayLesson*> all;
  engine::Scenes::eachRoot([&](engine::Object& root) {
    for (const KTV::GameplayLesson* each : root.allInChildren<KTV::GameplayLesson>(false)) all.push_back(each);
  });
  return all;
}

}  // namespace

TEST(Tutor, SaysHowToAnswerWhoeverNeedsAnAnswer) {
  Ring ring(1.0f / 30);
  int count = 0;
  for (const KTV::GameplayLesson* lesson : lessons()) {
    const auto* enemies = dynamic_cast<const KTV::GameplayMessageConditionEnemiesInSight*>(lesson->Condition());
    if (!enemies || enemies->Kinds().empty()) continue;
    ++count;
    SCOPED_TRACE(nameOf(lesson->Message()));
    ASSERT_TRUE(ring.until("silence", [] { return !tutor().IsTalking(); }));
    KTV::EnemyController& enemy = ring.send(enemies->Kinds().front(), 5);
    float waited = 0;
    for (; told() != lesson->Message() && waited < 20; waited += 0.1f) {
      ring.pass(0.1f);
      ring.takeDamage();
    }
    EXPECT_LT(waited, 20) << "not told";
    ring.pass(1);
    ring.savePicture("tutor_" + nameOf(lesson->Message()));
    if (enemy.object().isActive()) KTV::PoolManager::Despawn(enemy.object());
    ring.pass(6);
    EXPECT_TRUE(KTV::IsUnderstood(lesson->Message()));
  }
  EXPECT_GT(count, 15);
  ring.send(EnemyAssetType::ZombieMale01Crawling, 5);
  ring.pass(3);
  EXPECT_EQ(told(), Message::None) << "he knows them";
  EXPECT_THAT(ring.errors, IsEmpty());
}

// Whoever falls to one of them is told again how to answer it.
TEST(Tutor, HasTaughtNothingBeforeTheDangerIsOver) {
  Ring ring(1.0f / 30);
  KTV::EnemyController& crawler = ring.send(EnemyAssetType::ZombieMale01Crawling, 5);
  ASSERT_TRUE(ring.until(
      "advice", [] { return told() == Message::CrawlerEncounter; }, 5));
  for (int i = 0; i < 60; ++i) {
    ring.pass(0.1f);
    ring.takeDamage();
  }
  EXPECT_EQ(told(), Message::None);
  EXPECT_FALSE(KTV::IsUnderstood(Message::CrawlerEncounter));
  KTV::PoolManager::Despawn(crawler.object());
  ring.pass(0.1f);
  EXPECT_TRUE(KTV::IsUnderstood(Message::CrawlerEncounter));
}

TEST(Tutor, PraisesWhoShootsWhatWaitsForAShot) {
  Ring ring(1.0f / 30);
  const auto isTank = [](const KTV::GameplayLesson* each) { return each->Message() == Message::GasTankShoot; };
  const std::vector<const KTV::GameplayLesson*> all = lessons();
  const auto& lesson = **std::find_if(all.begin(), all.end(), isTank);
  const auto& condition = dynamic_cast<const KTV::GameplayMessageConditionSupportNearEnemy&>(*lesson.Condition());
  KTV::PoolManager::Spawn(condition.Support(), Ring::hero() + engine::Vec3(4, 0)).ActivateSupportColliders(true);
  ring.pass(1);
  EXPECT_EQ(told(), Message::None) << "nobody stands there";
  ring.send(EnemyAssetType::ZombieMale01Walking, 6.5f);
  ASSERT_TRUE(ring.until(
      "advice", [] { return told() == Message::GasTankShoot; }, 5));
  ring.pass(1);
  ring.savePicture("tutor_tank");
  ring.push("Aim", engine::Vec2(4, -0.9f).normalized());
  EXPECT_TRUE(ring.until(
      "praise", [] { return told() == Message::GasTankShootComplete; }, 5));
  ring.push("Aim", {});
  EXPECT_TRUE(KTV::IsUnderstood(Message::GasTankShoot));
  EXPECT_THAT(ring.errors, IsEmpty());
}

TEST(Tutor, TheTruckWaitsUntilItsGunnerHasJumpedOnce) {
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  KTV::LevelController& levels = *KTV::LevelController::Instance();
  const auto place = [] { return KTV::PlayerStats::Instance()->PlayerTransform()->worldPosition().x; };
  for (const bool isFirst : {true, false}) {
    SCOPED_TRACE(isFirst ? "first ride" : "second ride");
    ASSERT_TRUE(game.enter(*levels.Worlds().at(2)->Levels().at(2)));
    game.pass(2);
    const float start = place();
    if (isFirst) {
      game.savePicture("ride_shoot");
      game.push("Aim", {1, 0.1f});
      game.pass(2);
      game.push("Aim", {});
      game.pass(2);
      game.savePicture("ride_jump");
      EXPECT_NEAR(place(), start, 0.1f);
      game.tap("Jump");
    }
    game.pass(4);
    EXPECT_GT(place(), start + 5);
    levels.FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
    ASSERT_TRUE(game.goHome());
  }
  EXPECT_THAT(game.errors, IsEmpty());
}
