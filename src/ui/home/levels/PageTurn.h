#pragma once

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// How one page leaves to the side while the next one comes from the other.
struct PageTurn {
  float offsetX = 800;  // how far
  float duration = 0.3f, delay = 0;

  // Onwards, the old page leaves to the left.
  void Play(engine::CanvasGroup& from, engine::CanvasGroup& to, bool onwards, Action completeCB) const;
  static void Place(engine::CanvasGroup& page, float x, float alpha, bool isShown);
};
void describe(engine::Type<PageTurn>& type);

}  // namespace KTV
