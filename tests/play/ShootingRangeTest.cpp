// Every weapon and every gear item, used on a row of targets on the road where a new player begins.
#include <cmath>
#include <cstdlib>
#include <set>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/audio/Audio.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/input/Input.h"
#include "engine/render/text/Font.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/LevelController.h"
#include "game/framework/SpawnController.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/DodgeReaction.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"
#include "server/Missions.h"
#include "tests/game/player/ShootingRange.h"
#include "tests/play/GameRun.h"
#include "ui/chests_cards/cards/CardTileInfo.h"

using namespace KTV;
using engine::Assets;
using engine::Object;
using engine::Template;
using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The hero on the road, with nobody coming.
class Range : public GameRun {
 public:
  explicit Range(int framesPerSecond = 60) : GameRun(Game::Save::Returning) {
    EXPECT_TRUE(until("home screen", [] { return isOpen("Home"); }));
    EXPECT_TRUE(enter(*dynamic_cast<Level*>(Assets::find("worlds/Act1Level1"))));
    Assets::only<SpawnControllerInfo>()->SpawnController()->StopLevel();
    const std::vector<EnemyAsset*> early = Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies();
    for (EnemyAsset* enemy : early) PoolManager::Despawn(enemy->object());
    frameTime = 1.0f / static_cast<float>(framesPerSecond);
    pass(1);
    hero().SetFacingDirection(true);
  }
  ~Range() { EXPECT_THAT(errors, IsEmpty()); }

  static PlayerStats& hero() { return *PlayerStats::Instance(); }
  static Inventory& loadout() { return *hero().Inventory(); }
  static WeaponBase& weapon(const std::string& id) { return *loadout().WeaponsByIds().at(id); }
  static GearBase& gear(const std::string& id) { return *loadout().GearByIds().at(id); }

  // So far before the hero.
  Target& addTarget(float distance, Vec2 size) {
    Object& object = Object::create("target");
    object.setLayer(engine::Layers::of("EnemyBody"));
    object.setPosition(Vec2{hero().PlayerTransform()->worldPosition().x + distance, size.y / 2});
    auto& box = object.add<engine::BoxCollider>();
    box.setSize(size);
    box.setTrigger(true);
    return object.add<Target>();
  }

  // What shots, gear and their effects are out.
  static std::map<std::string, int> out() {
    std::map<std::string, int> result;
    for (const std::string& name : PoolManager::PoolNames()) {
      const int count = PoolManager::GetActivePoolSize(name);
      const bool isOurs =
          name.rfind("shots/", 0) == 0 || name.rfind("weapons/", 0) == 0 || name.rfind("effects/", 0) == 0;
      if (isOurs && count) result[name] = count;
    }
    return result;
  }
};

// For the eye: four of the dead, and what happens to them.
std::vector<Target*> setUpRow(Range& range) {
  const auto figure = Template::read("{ Skeleton: { rig: 'walker', order: 150 } }", "range");
  std::vector<Target*> row;
  for (const float distance : {3.5f, 5.2f, 6.9f, 8.6f}) {
    row.push_back(&range.addTarget(distance, {0.7f, 2.2f}));
    Template::instantiate(*figure, {row.back()->object().worldPosition().x, 0});
  }
  return row;
}

std::string lastName(const engine::Asset& asset) { return asset.name().substr(asset.name().rfind('/') + 1); }

// PLAY_ONLY=pistol draws that one alone.
bool isWanted(const engine::Asset& asset) {
  const char* only = std::getenv("PLAY_ONLY");
  return !only || lastName(asset) == only;
}

}  // namespace

// With PLAY_PICTURES=1 in the environment it shows what each of them looks like.
TEST(ShootingRangeOfTheGame, PicturesOfAllWeapons) {
  if (!std::getenv("PLAY_PICTURES")) GTEST_SKIP();
  Range range;
  setUpRow(range);
  for (WeaponBase* weapon : range.loadout().AllWeapons()) {
    if (!isWanted(*weapon)) continue;
    range.loadout().ChangeWeapon(*weapon);
    range.pass(0.3f);
    range.savePicture("range_" + lastName(*weapon) + "_0");
    range.push("Aim", {1, 0});
    for (int i = 1; i <= 5; ++i) {
      range.pass(i == 1 ? 0.03f : 0.31f);
      range.savePicture("range_" + lastName(*weapon) + "_" + std::to_string(i));
    }
    range.push("Aim", {});
    range.pass(1.5f);
  }
}

TEST(ShootingRangeOfTheGame, PicturesOfAllGear) {
  if (!std::getenv("PLAY_PICTURES")) GTEST_SKIP();
  Range range;
  setUpRow(range);
  const std::vector<GearBase*>& ultimates = range.loadout().AllUltimates();
  std::vector<GearBase*> all = range.loadout().AllGear();
  all.insert(all.end(), ultimates.begin(), ultimates.end());
  for (GearBase* gear : all) {
    if (!isWanted(*gear)) continue;
    if (std::count(ultimates.begin(), ultimates.end(), gear)) {
      range.loadout().ChangeUltimate(gear);
      range.loadout().ActivateUltimate(true);
    } else {
      range.loadout().ChangeGear(gear);
      range.loadout().ActivateGear(true);
    }
    for (int i = 0; i < 5; ++i) {
      range.pass(i == 0 ? 0.2f : 0.45f);
      range.savePicture("range_" + lastName(*gear) + "_" + std::to_string(i));
    }
    EventsController::OnCherenDespawn.raise();
    range.pass(1.5f);
  }
}

// Clips, pauses, flight and effects over time add up to the same, however fast the device is.
TEST(ShootingRangeOfTheGame, EveryWeaponHurtsTheSameAtAnyFrameRate) {
  std::map<std::string, float> usual;
  for (const int framesPerSecond : {60, 30, 144}) {
    Range range(framesPerSecond);
    Target& wall = range.addTarget(4, {2, 6});
    for (WeaponBase* weapon : range.loadout().AllWeapons()) {
      range.loadout().ChangeWeapon(*weapon);
      range.pass(0.5f);
      range.push("Aim", {1, 0});
      range.pass(8);
      range.push("Aim", {});
      range.pass(3);
      const float damage = std::exchange(wall.damage, 0);
      const float shot = weapon->CardUpgradeInfo()->GetProperty(CardPropertyType::Damage).Value();
      if (framesPerSecond == 60) {
        usual[weapon->getId()] = damage;
        EXPECT_GT(damage, shot) << weapon->getId();
        EXPECT_THAT(std::exchange(wall.cards, {}), ElementsAre(weapon->getId()))
            << "a shot names another card's numbers";
      }
      EXPECT_NEAR(damage, usual[weapon->getId()], std::max(damage * 0.04f, shot * 1.01f))
          << weapon->getId() << " at " << framesPerSecond;
    }
  }
}

TEST(ShootingRangeOfTheGame, AClipLastsAsLongAsItsShotsAndIsThenReloaded) {
  Range range;
  WeaponBase& pistol = range.weapon("w_pi");
  range.loadout().ChangeWeapon(pistol);
  const int clip = pistol.AmmoLeftInClip();
  EXPECT_EQ(clip, pistol.CardUpgradeInfo()->GetProperty(CardPropertyType::ClipSize).IntValue());
  range.push("Aim", {1, 0});
  const auto shoot = [&](float seconds) { range.pass(seconds * pistol.AttackSpeedUncached()); };
  shoot(static_cast<float>(clip) - 0.5f);
  EXPECT_EQ(pistol.AmmoLeftInClip(), 0);
  EXPECT_FALSE(pistol.IsReloading());
  EXPECT_TRUE(engine::Audio::isPlaying("pistol"));
  shoot(1);
  EXPECT_TRUE(pistol.IsReloading());
  EXPECT_TRUE(engine::Audio::isPlaying("reload"));
  range.pass(0.9f);
  EXPECT_EQ(pistol.AmmoLeftInClip(), 0);
  range.pass(0.3f);
  EXPECT_GE(pistol.AmmoLeftInClip(), clip - 1);
  range.push("Aim", {});
}

TEST(ShootingRangeOfTheGame, GearIsThrownCoolsDownAndGivesTheWeaponBack) {
  Range range;
  GearBase &grenade = range.gear("g_gre"), &volley = range.gear("u_volley");
  range.loadout().ChangeGear(&grenade);
  WeaponBase& weapon = *range.loadout().CurrentWeapon();
  EXPECT_TRUE(grenade.IsReady());
  EXPECT_EQ(grenade.CurrentCooldownPercentage(), 1);

  range.loadout().ActivateGear(true);
  EXPECT_FALSE(weapon.IsEquipped());
  range.pass(grenade.Cooldown() / 2);
  EXPECT_TRUE(weapon.IsEquipped());
  EXPECT_FALSE(grenade.IsReady());
  EXPECT_NEAR(grenade.CurrentCooldownPercentage(), 0.5f, 0.01f);
  EXPECT_THAT(range.out(), IsEmpty());

  // Each event of the animation lets one go.
  range.loadout().ChangeUltimate(&volley);
  range.loadout().ActivateUltimate(true);
  range.pass(1.5f);
  EXPECT_EQ(PoolManager::GetPoolSize("shots/Grenade"), 5);
  range.pass(4);

  // Who puts it away in the middle of the throw still throws one; whoever ends the level then carries nothing.
  grenade.Reset();
  range.loadout().ActivateGear(true);
  range.pass(0.1f);
  EXPECT_EQ(PoolManager::GetActivePoolSize("shots/Grenade"), 0);
  range.loadout().Reset();
  EXPECT_EQ(PoolManager::GetActivePoolSize("shots/Grenade"), 1);
  EXPECT_FALSE(weapon.IsEquipped() || grenade.IsEquipped() || grenade.IsAttacking() || volley.IsEquipped());
  range.loadout().Initialize();
  EXPECT_TRUE(range.loadout().CurrentWeapon()->IsEquipped());
  EXPECT_TRUE(range.loadout().CurrentWeapon()->HasFullClip());
}

TEST(ShootingRangeOfTheGame, GearHurtsByItsOwnNumbers) {
  Range range;
  Target& wall = range.addTarget(4, {3, 6});
  int hurting = 0;  // the others draw enemies off or wait for a shot
  for (GearBase* gear : range.loadout().AllGear()) {
    range.loadout().ChangeGear(gear);
    range.loadout().ActivateGear(true);
    range.pass(6);
    hurting += wall.cards.empty() ? 0 : 1;
    EXPECT_THAT(std::exchange(wall.cards, {}), testing::Each(gear->getId())) << "it names another card's numbers";
    EventsController::OnCherenDespawn.raise();
  }
  EXPECT_GE(hurting, 5);
}

// Who adds a card writes in several places; each one that he forgot is named.
TEST(ShootingRangeOfTheGame, WhatACardPromisesIsThere) {
  GameRun game(Game::Save::Returning);
  Inventory& loadout = *PlayerStats::Instance()->Inventory();
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  kvlib::Inventory& cards = kvlib::GCore::get().getInventory();
  std::set<std::string> lent;  // by the missions of three years
  for (int64_t day = 0; day < 1000; ++day) {
    const server::Missions missions(base::Json::object(), 1'750'000'000 + day * 86400);
    for (const char* key : {"w", "g"}) lent.insert(missions.state(server::Missions::DAILY).get(key).asString());
  }
  for (const auto& card : cards.getAllCards()) {
    const std::string& id = card->getId();
    for (const char* text : {"", "_many", "_desc"}) {
      EXPECT_TRUE(engine::Texts::has("cards/" + id + text)) << "content/texts/en.json5 lacks cards/" << id << text;
    }
    if (!card->canEquip()) {
      EXPECT_NO_THROW(Assets::only<CardTileInfo>()->GetCardSpriteById(id)) << "content/assets/cards.json5 lacks " << id;
      continue;
    }
    EXPECT_TRUE(loadout.WeaponsByIds().count(id) || loadout.GearByIds().count(id))
        << "content/assets/player.json5 lacks " << id;
    EXPECT_TRUE(card->getUnlockGoodie()) << "no road in src/GCore/economy/Timeline.cpp gives " << id;
    EXPECT_TRUE(lent.count(id)) << "src/server/Missions.cpp lacks " << id;
  }
  const auto expectCard = [&](const auto& carried) {
    EXPECT_TRUE(cards.getCardById(carried->getId()))
        << carried->name() << ": Inventory::initCards lacks " << carried->getId();
  };
  for (WeaponBase* weapon : loadout.AllWeapons()) expectCard(weapon);
  for (GearBase* gear : loadout.AllGear()) {
    expectCard(gear);
    EXPECT_TRUE(engine::Font::picture(gear->IconAtlasIx())) << "content/fonts.json5 has no picture of " << gear->name();
  }
}

TEST(ShootingRangeOfTheGame, AWeaponThatContentLacksIsNamedAndTheFirstOneTakesItsPlace) {
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  Inventory& loadout = *PlayerStats::Instance()->Inventory();
  static const std::string file = "range";
  for (const char* field : {"allWeapons", "allGear"}) {
    const bool isWeapon = std::string(field) == "allWeapons";
    engine::Linker linker(nullptr);
    const base::Json only = base::parseJson5(isWeapon ? "['@weapons/shotgun']" : "['@gear/bomb']", file);
    loadout.type().field(field)->read(loadout.type().self(loadout), {only, file, 1}, linker);
    linker.link();
  }
  ASSERT_TRUE(game.enter(*dynamic_cast<Level*>(Assets::find("worlds/Act1Level1"))));
  EXPECT_EQ(loadout.CurrentWeapon()->getId(), "w_sg");
  EXPECT_EQ(loadout.CurrentGear()->getId(), "g_bmb");
  EXPECT_THAT(game.errors, ElementsAre("The loadout has no 'w_pi'", "The loadout has no 'g_gre'"));
}

// Ten thousand shots, blasts and deaths later everything is as before the first.
TEST(ShootingRangeOfTheGame, NothingStaysBehind) {
  Range range;
  const auto counts = [] {
    const auto& targets = *Assets::only<InteractablesInfo>();
    return std::vector<size_t>{EventsController::OnGameInitialization.size(),
                               EventsController::OnCherenDespawn.size(),
                               EventsController::OnGameHubLoaded.size(),
                               Range::hero().SkeletonAnimation()->tracks().event.size(),
                               Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies().size(),
                               targets.ByPlayerShootablesByCollider.size(),
                               targets.ByPlayerHittablesByCollider.size(),
                               targets.ByPlayerExplodablesByCollider.size(),
                               targets.ByPlayerChainHittablesByCollider.size()};
  };
  const std::vector<size_t> before = counts();
  const float x = range.hero().PlayerTransform()->worldPosition().x;
  const char* SHOTS[] = {"shots/RifleBullet", "shots/SawBlade", "shots/RailShot", "shots/Rocket", "shots/GrenadeBlast"};
  for (int i = 0; i < 2000; ++i) {
    const auto& shot = *Template::load(SHOTS[i % std::size(SHOTS)]).get<BulletBase>();
    PoolManager::Spawn(shot, {x, 1.3f}, {}, [](BulletBase& bullet) { bullet.Initialize(TimeController::GameTime()); });
    if (i % 10 == 0) {
      EnemyController& enemy = *SpawnDatabase::Instance()->SpawnEnemy(EnemyAssetType::ZombieMale01Walking, {x + 4, 0});
      enemy.Initialize(nullptr, EnemySpawnSource::Wave, Assets::only<EnemyVisualDatabase>(), WeakSpotPosition::Default);
    }
    if (i % 20 == 0) range.pass(range.frameTime);
  }
  while (!Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies().empty()) {
    PoolManager::Despawn(Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies().front()->object());
  }
  range.pass(12);
  EXPECT_EQ(counts(), before);
  EXPECT_THAT(range.out(), IsEmpty());
}

TEST(ShootingRangeOfTheGame, PicturesOfVehicles) {
  if (!std::getenv("PLAY_PICTURES")) GTEST_SKIP();
  for (const char* id : {"v_me", "v_t"}) {
    GameRun game(Game::Save::Returning);
    ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
    kvlib::ICard& card = *kvlib::GCore::get().getInventory().getCardById(id);
    card.upgradeToNextLevel();
    card.boosterAddActivationsComradesLetsGiveToGive();
    card.boosterActivate();
    ASSERT_TRUE(game.enter(*dynamic_cast<Level*>(Assets::find("worlds/Arena1"))));
    game.pass(1.5f);
    for (const Vec2 direction : {Vec2{1, 0}, Vec2{0.8f, 0.6f}, Vec2{-1, 0}}) {
      game.push("Aim", direction);
      for (int i = 0; i < 4; ++i) {
        game.pass(i == 0 ? 0.03f : 0.23f);
        game.savePicture("vehicle_" + std::string(id) + "_" + std::to_string(direction.x).substr(0, 4) + "_" +
                         std::to_string(i));
      }
      game.push("Aim", {});
      game.pass(0.5f);
    }
    PlayerStats::Instance()->Inventory()->ActivateGear(false);
    for (int i = 0; i < 4; ++i) {
      game.pass(0.3f);
      game.savePicture("vehicle_" + std::string(id) + "_gear_" + std::to_string(i));
    }
  }
}

TEST(ShootingRangeOfTheGame, TheAimFindsWhoIsALittleBesideIt) {
  Range range;
  range.loadout().ChangeWeapon(range.weapon("w_pi"));
  Target& bird = range.addTarget(6, {0.4f, 0.4f});
  bird.object().setPosition(engine::Vec2{bird.object().position().x, 1.45f + 6 * std::tan(4.5f / engine::DEGREES)});
  for (const float assist : {0.0f, 5.0f}) {
    range.hero().InputInformation().SetAimAssistAngle(assist);
    range.push("Aim", {1, 0});
    range.pass(3.5f);
    range.push("Aim", {});
    range.pass(1);
    EXPECT_EQ(bird.hits > 2, assist > 0) << bird.hits;
  }
}

// Who has come so near that he stands half behind the hero is hit when the weapon points at him, and only then.
TEST(ShootingRangeOfTheGame, WhoeverStandsBehindTheHeroIsSafe) {
  Range range;
  Target& near = range.addTarget(0, {0.7f, 2.2f});
  const float x = range.hero().PlayerTransform()->worldPosition().x;
  for (WeaponBase* weapon : range.loadout().AllWeapons()) {
    range.loadout().ChangeWeapon(*weapon);
    for (const float side : {1.0f, -1.0f}) {
      near.object().setPosition(engine::Vec2{x - side * 0.3f, 1.1f});
      range.push("Aim", {side, 0});
      range.pass(1.2f);
      range.push("Aim", {});
      range.pass(1);
      EXPECT_EQ(std::exchange(near.damage, 0), 0) << weapon->getId();
    }
    near.object().setPosition(engine::Vec2{x + 0.6f, 1.1f});  // as near as they let him come
    range.push("Aim", {1, 0});
    range.pass(3.5f);
    range.push("Aim", {});
    range.pass(1);
    EXPECT_GT(std::exchange(near.damage, 0), 0) << weapon->getId();
  }
}

TEST(ShootingRangeOfTheGame, TheFirstShotWaitsForATargetButNotForLong) {
  Range range;
  WeaponBase& pistol = range.weapon("w_pi");
  const auto shots = [&](float seconds) {  // until he lets go, and of those after it
    range.loadout().ChangeWeapon(range.weapon("w_m16"));
    range.loadout().ChangeWeapon(pistol);
    const int clip = pistol.AmmoLeftInClip();
    range.push("Aim", {1, 0});
    range.pass(seconds);
    const int held = clip - pistol.AmmoLeftInClip();
    range.push("Aim", {});
    range.pass(0.5f);
    return std::pair{held, clip - pistol.AmmoLeftInClip() - held};
  };
  range.hero().InputInformation().SetHasFireDelayAssist(true);
  EXPECT_EQ(shots(0.5f), std::pair(0, 1));  // a tap still fires
  EXPECT_EQ(shots(1.1f), std::pair(1, 0));
  range.addTarget(5, {1, 3});
  EXPECT_EQ(shots(0.1f), std::pair(1, 0));
}

// What the buttons on the screen do with what he carries.
TEST(ShootingRangeOfTheGame, TheButtonsUseWhatHeCarries) {
  Range range;
  Inventory& loadout = range.loadout();
  WeaponBase& weapon = *loadout.CurrentWeapon();
  range.pass(1);
  range.tap("Gear");
  EXPECT_TRUE(loadout.CurrentGear()->IsAttacking());
  EXPECT_FALSE(weapon.IsEquipped());
  range.tap("Ultimate");
  EXPECT_FALSE(loadout.CurrentUltimate()->IsAttacking()) << "his hands are full";
  ASSERT_TRUE(range.until(
      "end of the throw", [&] { return weapon.IsEquipped(); }, 2));

  EXPECT_FALSE(loadout.CurrentUltimate()->IsReady()) << "it cools down from the start of a level";
  loadout.CurrentUltimate()->Reset();
  range.tap("Ultimate");
  EXPECT_TRUE(loadout.CurrentUltimate()->IsAttacking());
  ASSERT_TRUE(range.until(
      "end of the volley", [&] { return weapon.IsEquipped(); }, 3));

  range.tap("Reload");
  EXPECT_FALSE(weapon.IsReloading()) << "the clip is full";
  range.push("Aim", {1, 0});
  range.pass(0.5f);
  range.push("Aim", {});
  range.pass(0.5f);
  EXPECT_FALSE(weapon.HasFullClip());
  range.tap("Reload");
  EXPECT_TRUE(weapon.IsReloading());
  ASSERT_TRUE(range.until(
      "full clip", [&] { return weapon.HasFullClip(); }, 2));

  range.tap("Dodge");
  EXPECT_TRUE(loadout.Dodge()->IsAttacking());
  EXPECT_FALSE(weapon.IsEquipped());
  ASSERT_TRUE(range.until(
      "end of the roll", [&] { return weapon.IsEquipped(); }, 2));
}

// Whoever bites or poisons him shakes him, but his gun still points where he aims.
TEST(ShootingRangeOfTheGame, WhoIsHurtStillAims) {
  Range range;
  range.loadout().ChangeWeapon(range.weapon("w_mg"));  // needs no reload for long
  engine::Skeleton& figure = *range.hero().SkeletonAnimation();
  for (const char* bite : {"bitten", "bitten_low", "poisoned"}) {
    for (const float side : {1.0f, -1.0f}) {
      range.push("Aim", {side, 0});
      figure.tracks().set(6, bite, true);
      range.pass(0.5f);
      for (int i = 0; i < 10; ++i) {
        range.pass(0.1f);
        EXPECT_GT(range.hero().GetAttackDirection().x * side, 0.85f) << bite;
      }
      figure.tracks().setEmpty(6);
      range.push("Aim", {});
      range.pass(1);
    }
  }
}

TEST(ShootingRangeOfTheGame, HeAimsAgainAfterWhateverHeDid) {
  Range range;
  engine::Input& pad = *engine::Input::get();
  for (const char* button : {"b", "rightshoulder", "leftshoulder"}) {  // roll, gear, ultimate
    pad.gamepadButton(button, true);
    range.pass(0.2f);
    pad.gamepadButton(button, false);
    range.pass(3);
    pad.gamepadAxis("rightx", 1);
    range.pass(0.4f);
    EXPECT_GT(range.hero().GetAttackDirection().x, 0.97f) << button;
    pad.gamepadAxis("rightx", 0);
    range.pass(1);
  }
}

TEST(ShootingRangeOfTheGame, HisStepsDontMoveHisGun) {
  Range range;
  engine::Input& pad = *engine::Input::get();
  pad.gamepadAxis("rightx", 1);
  for (const float walk : {1.0f, -1.0f}) {
    pad.gamepadAxis("leftx", walk);
    range.pass(0.5f);
    for (int i = 0; i < 20; ++i) {
      range.pass(1 / 30.0f);
      EXPECT_NEAR(range.hero().GetAttackDirection().y, 0, 0.08f) << walk;
    }
  }
}

// He has held the trigger all the while.
TEST(ShootingRangeOfTheGame, TheFirstShotAfterARollGoesWhereHeAims) {
  Range range;
  const WeaponBase& weapon = *range.loadout().CurrentWeapon();
  for (const float side : {1.0f, -1.0f}) {
    range.push("Aim", {side, 0});
    range.pass(0.5f);
    range.loadout().ActivateDodge(true);
    const int clip = weapon.AmmoLeftInClip();
    ASSERT_TRUE(range.until(
        "a shot", [&] { return weapon.AmmoLeftInClip() < clip; }, 2));
    EXPECT_GT(range.hero().GetAttackDirection().x * side, 0.97f);
  }
}
