#pragma once

#include "engine/core/Component.h"

namespace KTV {

// While it is on, a press becomes a drag after the same way on every screen, however fine its pixels are.
class DragCorrector : public engine::Component {
 public:
  static DragCorrector* Instance() { return instance_.get(); }

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<DragCorrector>& type);
  static inline base::Ref<DragCorrector> instance_;
  int baseTH_ = 6;
  int basePPI_ = 210;
  int initialDragThreshold_ = 0;
};

}  // namespace KTV
