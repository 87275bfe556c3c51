#pragma once

#include "base/Event.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"

namespace KTV {

// Tells when another control of the interface is selected.
class NavigationController : public engine::Component {
 public:
  static inline base::Event<engine::Object*, engine::Object*> OnSelectedObjectChanged;  // previous, new; may be none
  static engine::Only<NavigationController> Instance() { return {}; }

  void onStart() override;
  void onFrame() override;

 private:
  base::Ref<engine::Object> previousSelectedObject_;
};

}  // namespace KTV
