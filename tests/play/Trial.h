#pragma once

#include "engine/core/Assets.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/enemies/minds/EnemyState.h"
#include "tests/engine/core/TestGame.h"
#include "tests/play/Ring.h"

// A ring with further minds, which the test writes.
struct Trial {
  explicit Trial(const std::string& assets)
      : ring(1.0f / 30,
             {.extraContent = (content.write("assets/trial.json5", "{ in: {" + assets + "} }"), content.path())}) {}
  template <class T>
  T& get(const std::string& name) {
    T* found = dynamic_cast<T*>(engine::Assets::find("trial/" + name));
    if (!found) throw std::runtime_error("no '" + name + "': " + testing::PrintToString(ring.errors));
    return *found;
  }
  // As an enemy does it on entering a state.
  void execute(KTV::EnemyController& enemy, const std::string& command) {
    KTV::EnemyState::ExecuteCommandArray(&enemy, {&get<KTV::EnemyCommand>(command)});
  }
  void enter(KTV::EnemyController& enemy, const std::string& state) {
    enemy.TransitionToState(get<KTV::EnemyState>(state));
  }
  TestFolder content;
  Ring ring;
};
