/*
 * Takes the active skeletons through each frame in passes: all advance, all raise posed, the
 * followers are placed, and all tracks deliver their callbacks.
 */
#include "engine/skeleton/Skeletons.h"

#include "engine/core/Time.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/Skeleton.h"

namespace engine {

Skeletons::~Skeletons() { Rig::forgetAll(); }

std::vector<base::Ref<Skeleton>>& Skeletons::skeletons() {
  static std::vector<base::Ref<Skeleton>> list;
  return list;
}

std::vector<base::Ref<BoneFollower>>& Skeletons::followers() {
  static std::vector<base::Ref<BoneFollower>> list;
  return list;
}

void Skeletons::onPose() {
  // Callbacks may make, end and put away figures.
  const std::vector<base::Ref<Skeleton>> skeletons = Skeletons::skeletons();
  const auto each = [&skeletons](auto call) {
    for (const base::Ref<Skeleton>& skeleton : skeletons) {
      // Checked again in each pass, because a callback may have ended or disabled a figure that
      // the copied list still holds.
      if (skeleton && skeleton->isActive()) call(*skeleton);
    }
  };
  const float delta = Time::delta();
  each([delta](Skeleton& skeleton) { skeleton.advance(delta); });
  each([](Skeleton& skeleton) { skeleton.posed.raise(); });
  // Placed after posed, whose callbacks may still write bones, and before deliver(), so that the
  // tracks' callbacks find followers in place.
  placeFollowers();
  each([](Skeleton& skeleton) { skeleton.tracks().deliver(); });
}

void Skeletons::onTweens() { placeFollowers(); }

void Skeletons::placeFollowers() {
  for (const base::Ref<BoneFollower>& follower : followers()) {
    if (follower) follower->place();
  }
}

}  // namespace engine
