/*
 * Declares a poolable hero item that holds its skin lookup, its widgets and its running bounce.
 * Initalize has to run after each spawn, because OnSpawn resets nothing.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/framework/Types.h"

namespace KTV {

// A hero for sale or just won: his picture and his name.
class UIStoreTrooperItem : public engine::Component, public ISpawnable {
 public:
  void Initalize(const std::string& trooperID);
  void AnimateBounce(Action completeCB);
  engine::UiRect& UiRect() const { return *uiRect_; }
  void OnSpawn() override {}
  // Stops the bounce so that it can't go on scaling an item that is back in the pool.
  void OnDespawn() override { bounce_.kill(); }

 private:
  friend void describe(engine::Type<UIStoreTrooperItem>& type);
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::UiRect* uiRect_ = nullptr;
  engine::Image* trooperImage_ = nullptr;
  engine::Label* trooperName_ = nullptr;
  engine::Sequence bounce_;
};

}  // namespace KTV
