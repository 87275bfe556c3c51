#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Type.h"

namespace engine {
class Body;
}

// A barricade that breaks into pieces after some hits; the pieces fall, and later it stands again.
class ProvingCrate : public engine::Component {
 public:
  void onStart() override;
  void hit();
  bool isBroken() const { return broken_; }

 private:
  friend void describe(engine::Type<ProvingCrate>& type);
  engine::Routine breakAndMend();
  engine::Object* whole_ = nullptr;
  std::vector<engine::Body*> pieces_;
  std::vector<engine::Vec3> homes_;  // of the pieces
  int strength_ = 12, hits_ = 0;
  bool broken_ = false;
};
