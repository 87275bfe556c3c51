#pragma once

#include <vector>

#include "base/Handle.h"
#include "engine/core/System.h"

namespace engine {

class BoneFollower;
class Skeleton;

// Moves all figures on, after the frame hooks; keeps what follows their bones in place. Add it behind Tweens.
class Skeletons : public System {
 public:
  Skeletons();
  ~Skeletons() override;
  void onPose() override;
  void onTweens() override;

 private:
  friend class BoneFollower;
  friend class Skeleton;
  static Skeletons* instance_;
  void placeFollowers();
  std::vector<base::Ref<Skeleton>> skeletons_;
  std::vector<base::Ref<BoneFollower>> followers_;
};

}  // namespace engine
