#include "game/framework/effects/Dissolver.h"
#include "game/framework/effects/ElectricLineRenderer.h"
#include "game/framework/effects/FadingLight.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "tests/game/Street.h"

using engine::Object;
using engine::Template;
using engine::Vec3;
using KTV::PoolManager;

// All effects of the levels beside each other; each of them finds its way back to its pool.
TEST(EffectsOfTheLevels, ShowAndReturnToTheirPools) {
  Street street;
  const auto spawn = [](const char* name, Vec3 place) -> Object& {
    return PoolManager::Spawn(Template::load(std::string("effects/") + name), place);
  };
  Object& walker = Template::instantiate(Template::load("enemies/Walker"), {2.4f, 0});
  auto& dissolver = *walker.getInChildren<KTV::Dissolver>();
  std::vector<KTV::PoolableLoopedParticleSystem*> loops;
  for (const auto& [name, x] : {std::pair("Fire", -5.6f), std::pair("Smoke", -4.2f)}) {
    loops.push_back(spawn(name, {x, 0.1f}).get<KTV::PoolableLoopedParticleSystem>());
  }
  auto& bolt = *spawn("Lightning", {}).get<KTV::ElectricLineRenderer>();

  for (int frame = 0; frame < 60; ++frame) {
    bolt.UpdateLine({-2, 4.6f}, {2, 4});
    if (frame == 20) {
      spawn("Explosion", {-1.4f, 0.7f});
      spawn("FlashLight", {-1.4f, 0.7f}).get<KTV::FadingLight>()->Fade(0.6f, true);
      spawn("Blood", {1, 1.6f});
      spawn("Sparks", {4.2f, 2.2f});
      spawn("Dust", {4.4f, 0.1f});
      dissolver.Dissolve(KTV::DissolveSpeed::Normal, false, 1);
    }
    street.pass(1);
    if (frame == 27 || frame == 36 || frame == 48) street.savePicture("effects_" + std::to_string(frame) + ".png");
  }
  for (auto* loop : loops) loop->StopAndDespawn(false);
  bolt.StopAndDespawn();
  street.pass(150);
  street.expectEmptyPools("the show");
}
