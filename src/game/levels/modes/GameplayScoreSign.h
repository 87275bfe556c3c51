#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace engine {
class WorldText;
}

namespace KTV {

// Tells on the endless road how far the player has come.
class GameplayScoreSign : public engine::Component {
 public:
  void Initalize(int metres);

 private:
  friend void describe(engine::Type<GameplayScoreSign>& type);
  engine::WorldText* metersText_ = nullptr;
};

}  // namespace KTV
