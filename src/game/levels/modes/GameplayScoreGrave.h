#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/home/avatars/Avatar.h"

namespace engine {
class Sprite;
class WorldText;
}  // namespace engine

namespace kvlib {
class FBScore;
}

namespace KTV {

// One way for a gravestone to look.
class GameplayScoreGraveVariant : public engine::Component {
 public:
  engine::Sprite* SpriteRenderer() const { return spriteRenderer_; }

 private:
  friend void describe(engine::Type<GameplayScoreGraveVariant>& type);
  engine::Sprite* spriteRenderer_ = nullptr;
};

// Stands on the endless road where a friend's best run ended. Initialise it at the origin, then place it.
class GameplayScoreGrave : public engine::Component, public ISpawnable {
 public:
  void Initalize(const kvlib::FBScore& score, const AvatarsByKey* avatars);  // none: nobody's picture is known
  void Show();
  void Hide(std::function<void(engine::Object&)> hidden);

  void OnSpawn() override;
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<GameplayScoreGrave>& type);
  engine::Tween fadeContent(float alpha);
  void setContentAlpha(float alpha);
  engine::WorldText* scoreText_ = nullptr;
  engine::WorldText* positionText_ = nullptr;
  engine::Sprite* avatarImage_ = nullptr;
  engine::Sprite* glow_ = nullptr;
  engine::Picture* defaultAvatarSprite_ = nullptr;
  engine::Object* graveContainer_ = nullptr;  // what rises out of the ground
  std::vector<GameplayScoreGraveVariant*> graveVariants_;

  GameplayScoreGraveVariant* currentGraveVariant_ = nullptr;
  Avatar avatar_;  // none: nobody knows his face
  bool shown_ = false;
  float initAlpha_ = 0;  // of the glow
  float contentAlpha_ = 0;
  engine::Sequence motion_;
};

}  // namespace KTV
