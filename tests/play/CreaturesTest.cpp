// The fights against single enemies.
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/minds/EnemyState.h"
#include "tests/play/Ring.h"
#include "tests/play/TestShot.h"

using namespace KTV;
using testing::IsEmpty;

// What one of them does, in pictures and words: PLAY_PICTURES=1, KIND=Flying01, and DISTANCE, EVERY (seconds), HEALTH
// (0.3).
TEST(Creatures, DISABLED_Look) {
  const char* wanted = std::getenv("KIND");
  const float distance = std::getenv("DISTANCE") ? std::strtof(std::getenv("DISTANCE"), nullptr) : 7;
  const float every = std::getenv("EVERY") ? std::strtof(std::getenv("EVERY"), nullptr) : 0.5f;
  Ring ring;
  for (const auto& [name, kind] : engine::Enum<EnemyAssetType>::get().values()) {
    if (name != wanted) continue;
    EnemyController& enemy = ring.send(kind, distance);
    if (const char* health = std::getenv("HEALTH")) {
      const float all = enemy.DamageControl().CurrentGlobalHealth();
      TestShot& shot = engine::Object::create("shot").add<TestShot>();
      shot.hit(*enemy.GetEnemyBodyPartsByType(InteractableType::EnemyCore)->front(),
               all * (1 - std::strtof(health, nullptr)));
    }
    for (int i = 0; i < 24; ++i) {
      ring.pass(every);
      ring.savePicture("look_" + std::to_string(i));
      const engine::Vec3 at = enemy.object().worldPosition() - Ring::hero();
      printf("%5.2f s  (%5.2f, %5.2f)  %-24s lost %g\n", static_cast<double>(every) * (i + 1), at.x, at.y,
             enemy.CurrentState() ? enemy.CurrentState()->name().c_str() : "-", ring.takeDamage());
    }
  }
  for (const std::string& error : ring.errors) printf("%s\n", error.c_str());
}
