#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"

namespace KTV {

// While it is on, a press becomes a drag after the same way on every screen, however fine its pixels are.
class DragCorrector : public engine::Component {
 public:
  static engine::Only<DragCorrector> Instance() { return {}; }

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<DragCorrector>& type);
  int baseTH_ = 6;
  int basePPI_ = 210;
  int initialDragThreshold_ = 0;
};

}  // namespace KTV
