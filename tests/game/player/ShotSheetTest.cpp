#include "engine/core/Layers.h"
#include "engine/physics/Colliders.h"
#include "engine/render/Pixels.h"
#include "game/framework/EventsController.h"
#include "game/levels/IInteractable.h"
#include "game/player/shots/BulletSpawner.h"
#include "game/player/shots/ExplosionBase.h"
#include "tests/game/Street.h"

using engine::Object;
using engine::Quat;
using engine::Vec3;
using KTV::PoolManager;

namespace {

constexpr int WIDTH = 640, HEIGHT = 360, COLUMNS = 4;
constexpr int MOMENTS[] = {2, 5, 9, 14, 20, 30, 44, 50, 56, 66, 84, 110};  // frames
constexpr int TOUCH = 46;                                                  // something steps into it or hits it

// Beside each other, as the frames of a film.
class Film {
 public:
  void add(const Street& street) {
    street.savePicture("shots/frame.png");
    const std::string file = base::buildPath("pictures/shots/frame.png");
    const engine::Pixels frame = engine::decodePicture(file);
    std::filesystem::remove(file);
    for (int y = 0; y < HEIGHT; ++y) {
      std::copy_n(frame.row(y), WIDTH, strip_.row(taken_ / COLUMNS * HEIGHT + y) + taken_ % COLUMNS * WIDTH);
    }
    ++taken_;
  }
  void save(std::string name) {
    std::replace(name.begin(), name.end(), '/', '_');
    engine::writePng(strip_, base::buildPath("pictures/shots/") + name + ".png");
  }

 private:
  engine::Pixels strip_{WIDTH * COLUMNS, HEIGHT* static_cast<int>(std::size(MOMENTS)) / COLUMNS};
  int taken_ = 0;
};

}  // namespace

// Every shot, blast and trap of the content lives and leaves nothing behind. With PLAY_PICTURES=1 in the environment
// each is drawn as a film strip, into pictures/shots/ of the build's folder.
TEST(ShotsOfTheContent, LiveAndGo) {
  const char* wanted = getenv("SHOTS");  // only those whose names hold it
  Street street(2, WIDTH, HEIGHT);
  engine::Template::instantiate(engine::Template::load("level/Barricade"), {-3, 0});
  const Vec3 AWAY(0, -50);
  Object& victim = Object::create("victim");
  victim.setPosition(AWAY);
  victim.setLayer(engine::Layers::of("EnemyBody"));
  victim.add<engine::BoxCollider>().setTrigger(true);
  auto& blast = *engine::Template::load("shots/Explosion").get<KTV::ExplosionBase>();

  for (const char* folder : {"shots/", "support/"}) {
    for (const std::string& file : street.app().contentFiles(std::string("templates/") + folder, ".json5")) {
      const std::string name = folder + file;
      const auto* original = engine::Template::load(name).get<KTV::BulletBase>();
      // Rows need a player, and these ask his own cards how long they burn.
      if (!original || dynamic_cast<const KTV::BulletSpawner*>(original)) continue;
      if (name == "shots/FireBottle" || name == "shots/BurningGround") continue;
      if (wanted && name.find(wanted) == std::string::npos) continue;
      base::seedSharedRandom(5);
      const bool hangs = folder[1] == 'u' && name != "support/GasTank";
      const bool isThrown = original->object().layer() == engine::Template::load("shots/Thrown").layer();
      auto& shot = PoolManager::Spawn(*original, hangs ? Vec3{2, 4.5f} : Vec3{-1.5f, isThrown ? 1.5f : 0.0f},
                                      Quat::aroundZ(isThrown ? 35 : 0),
                                      [](KTV::BulletBase& each) { each.Initialize(0, 1, {}); });
      Film film;
      for (int frame = 1, moment = 0; moment < static_cast<int>(std::size(MOMENTS)); ++frame) {
        street.pass(1);
        if (frame == TOUCH && shot.isActive()) victim.setPosition(shot.object().worldPosition());  // steps into it
        if (frame == TOUCH + 1) victim.setPosition(AWAY);
        auto* equipment = dynamic_cast<KTV::IByPlayerExplodable*>(&shot);
        if (frame == TOUCH && equipment) equipment->OnExplosion(blast, shot.object().worldPosition().xy(), {}, {});
        if (frame != MOMENTS[moment]) continue;
        ++moment;
        if (street.isDrawn) film.add(street);
      }
      if (street.isDrawn) film.save(name);
      KTV::EventsController::TriggerOnCherenDespawn();
      street.pass(60, 0.1f);
      street.expectEmptyPools(name);
    }
  }
}
