#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/skeleton/Skeleton.h"

namespace engine {

// Keeps its object on a bone or a named point of a skeleton (the nearest one above unless set): colliders of body
// parts, held weapons, anchors. Placed when the skeleton has taken its pose and again after the tweens.
class BoneFollower : public Component {
 public:
  Skeleton* skeleton() const { return skeleton_.get(); }
  void setSkeleton(Skeleton* skeleton);
  const std::string& bone() const { return bone_; }
  void setBone(const std::string& name);
  void place();

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(Type<BoneFollower>& type);
  void find();
  base::Ref<Skeleton> skeleton_;
  std::string bone_;
  bool followsAngle_ = true;
  bool followsScale_ = false;
  Bone target_;
};

}  // namespace engine
