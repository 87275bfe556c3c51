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
  ~Skeletons() override;
  void onPose() override;
  void onTweens() override;

 private:
  friend class BoneFollower;
  friend class Skeleton;
  // The active ones. They may be there before this service is.
  static std::vector<base::Ref<Skeleton>>& skeletons();
  static std::vector<base::Ref<BoneFollower>>& followers();
  static void placeFollowers();
};

}  // namespace engine
