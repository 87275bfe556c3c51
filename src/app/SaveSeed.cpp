#include "app/SaveSeed.h"

#include "GCore/core/GCore.h"

void SaveSeed::onDraw() {
  if (isDone_ || !kvlib::GCore::exists() || !kvlib::GCore::get().isInStandardExecution()) return;
  isDone_ = true;
  kvlib::GCore& core = kvlib::GCore::get();
  core.completeTutorial(0);
  if (save_ == Game::Save::FirstLevel) return;
  for (int step : {100, 200, 300, 400}) core.completeTutorial(step);
}
