#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"

// Places copies of pooled templates in a row, as many as the test wants.
class ProvingCrowd : public engine::Component {
 public:
  static inline int figures = 8;  // set before the scene loads
  void onStart() override;

 private:
  friend void describe(engine::Type<ProvingCrowd>& type);
  engine::Object* template_ = nullptr;
  float from_ = 5, to_ = 20;
};
