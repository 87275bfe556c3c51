/*
 * Moves an object along with a bone of a skeleton. Changing the skeleton or the bone's name runs
 * find(), which looks the target up and then calls place() to copy its position and, if wanted,
 * angle and scale. While enabled, the component is listed in Skeletons::followers().
 */
#include "engine/skeleton/BoneFollower.h"

#include <cmath>

#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeletons.h"

namespace engine {

void describe(Type<BoneFollower>& type) {
  type.field("skeleton", &BoneFollower::skeleton_).fromParents();
  type.field("bone", &BoneFollower::bone_);
  type.field("angle", &BoneFollower::followsAngle_);
  type.field("scale", &BoneFollower::followsScale_);
}
static Registered<BoneFollower> registered;

void BoneFollower::setSkeleton(Skeleton* skeleton) {
  skeleton_ = skeleton;
  find();
}

void BoneFollower::setBone(const std::string& name) {
  bone_ = name;
  find();
}

void BoneFollower::find() {
  target_ = skeleton_ ? skeleton_->bone(bone_) : Bone();
  if (skeleton_ && !target_ && !bone_.empty()) {
    base::Log::error(object().name() + ": rig '" + skeleton_->rig().name() + "' has no bone '" + bone_ + "'");
  }
  place();
}

void BoneFollower::place() {
  if (!target_) return;
  // The bone's axes in the space of the object's parent: a mirrored or turned figure mirrors what it carries.
  const Pose::Place bone = target_.place();
  // What leads from the figure's space to the parent's: nothing for a direct child of the figure,
  // the figure's own place for an object without a parent, otherwise the way out to the world and
  // back into the parent.
  Affine place = skeleton_->object().place();
  if (object().parent() == &skeleton_->object()) {
    place = {};
  } else if (object().parent()) {
    place = object().parent()->place().inverse() * place;
  }
  const float unit = skeleton_->isInCanvas() ? 100 : 1;
  const Vec3 now = object().position();
  const Vec3 at = place.apply(Vec3(bone.origin * unit));
  object().setPosition({at.x, at.y, now.z});
  if (!followsAngle_) return;
  const Vec2 x = place.turn(Vec3(bone.x)).xy(), y = place.turn(Vec3(bone.y)).xy();
  // Negative when the axes are mirrored: x = (1, 0) with y = (0, -1) gives -1 < 0, so side is -1.
  // The angle follows x alone, so the flip has to go into the y scale.
  const float side = x.x * y.y < x.y * y.x ? -1.0f : 1.0f;
  const Vec3 scale = object().scale();
  object().setAngle(x.angle());
  if (followsScale_) {
    object().setScale({x.length(), y.length() * side, scale.z});
  } else {
    object().setScale({scale.x, std::abs(scale.y) * side, scale.z});
  }
}

void BoneFollower::onCreate() {
  if (!skeleton_) skeleton_ = object().getInParents<Skeleton>();
}

void BoneFollower::onEnable() {
  Skeletons::followers().emplace_back(this);
  if (target_) {
    place();
  } else if (!bone_.empty()) {
    // The name may have been set before there was a skeleton to search, so it is looked up now.
    find();
  }
}

void BoneFollower::onDisable() { std::erase(Skeletons::followers(), base::Ref<BoneFollower>(this)); }

}  // namespace engine
