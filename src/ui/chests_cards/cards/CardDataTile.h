#pragma once

#include "engine/core/Component.h"
#include "game/framework/ISpawnable.h"
#include "ui/framework/Types.h"

namespace KTV {

// The large tile of a card in its details and out of a chest. Still without its looks.
class CardDataTile : public engine::Component, public ISpawnable {
 public:
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }
  void PrepareForOpenAnimation(float duration);

  void OnSpawn() override {}
  void OnDespawn() override {}

 protected:
  friend void describe(engine::Type<CardDataTile>& type);
  engine::CanvasGroup* canvasGroup_ = nullptr;
};
void describe(engine::Type<CardDataTile>& type);

}  // namespace KTV
