#pragma once

#include "base/Event.h"
#include "engine/core/Component.h"

namespace KTV {

// Tells when another control of the interface is selected.
class NavigationController : public engine::Component {
 public:
  static inline base::Event<engine::Object*, engine::Object*> OnSelectedObjectChanged;  // previous, new; may be none
  static NavigationController* Instance() { return instance_.get(); }

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

 private:
  static inline base::Ref<NavigationController> instance_;
  base::Ref<engine::Object> previousSelectedObject_;
};

}  // namespace KTV
