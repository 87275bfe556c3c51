#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"

namespace engine {
class ScrollRect;
}

// Fills a list with rows and lets it run up and down.
class ProvingMenu : public engine::Component {
 public:
  void onCreate() override;
  void onFrame() override;

 private:
  friend void describe(engine::Type<ProvingMenu>& type);
  engine::ScrollRect* list_ = nullptr;
  engine::Object* row_ = nullptr;  // a template
  int rows_ = 12;
};
