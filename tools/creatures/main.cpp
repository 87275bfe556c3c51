// What one kind of enemy does to a hero who only stands there, in pictures and words.
#include <cstdio>
#include <cstdlib>
#include <string>

#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/minds/EnemyState.h"
#include "tests/play/Ring.h"
#include "tests/play/TestShot.h"

namespace {

constexpr const char* HELP = R"(creatures KIND [DISTANCE [HEALTH [SECONDS]]]

  KIND       ZombieMale02, BossFlying01 ...
  DISTANCE   at which he appears, 7 unless given
  HEALTH     what is left of his, 1 unless given
  SECONDS    from picture to picture, 0.5 unless given
)";

float number(int count, char** arguments, int which, float otherwise) {
  return which < count ? std::strtof(arguments[which], nullptr) : otherwise;
}

void wound(KTV::EnemyController& enemy, float share) {
  enemy.DamageControl().SetCapOnHealthWithBias(0);  // the great ones lose it in three steps
  TestShot& shot = engine::Object::create("shot").add<TestShot>();
  shot.hit(*enemy.GetEnemyBodyPartsByType(KTV::InteractableType::EnemyCore)->front(),
           enemy.DamageControl().CurrentGlobalHealth() * share);
}

// Without a mind the dead take the game with them. What is wrong with it has been said by then.
bool isContentSound() {
  engine::App app({.content = base::gamePath("content")});
  app.start();
  return engine::Assets::failures() == 0;
}

}  // namespace

int main(int count, char** arguments) {
  const auto& kinds = engine::Enum<KTV::EnemyAssetType>::get().values();
  const auto kind = std::find_if(kinds.begin(), kinds.end(),
                                 [&](const auto& each) { return count > 1 && each.first == arguments[1]; });
  if (kind == kinds.end()) {
    std::fputs(HELP, stderr);
    return 2;
  }
  if (!isContentSound()) return 1;
  setenv("PLAY_PICTURES", "1", 1);
  Ring ring;
  KTV::EnemyController& enemy = ring.send(kind->second, number(count, arguments, 2, 7));
  const float health = number(count, arguments, 3, 1), every = number(count, arguments, 4, 0.5f);
  if (health < 1) wound(enemy, 1 - health);
  for (int i = 0; i < 24; ++i) {
    ring.pass(every);
    ring.savePicture("creature_" + std::to_string(i));
    const engine::Vec3 at = enemy.object().worldPosition() - Ring::hero();
    std::printf("%5.2f s  (%5.2f, %5.2f)  %-24s lost %g\n", static_cast<double>(every) * (i + 1), at.x, at.y,
                enemy.CurrentState() ? enemy.CurrentState()->name().c_str() : "-", ring.takeDamage());
  }
  for (const std::string& error : ring.errors) std::printf("%s\n", error.c_str());
}
