#pragma once

#include <string>
#include <vector>

#include "engine/skeleton/Skeleton.h"

namespace KTV {

// The bones of the current character that the game moves and shoots from. A character may lack any of them.
class PlayerBones {
 public:
  void Initialize(engine::Skeleton& skeleton);  // finds them anew

  engine::Bone TorsoBone() const { return torsoBone_; }
  engine::Bone ShoulderBone() const { return shoulderBone_; }
  engine::Bone NeckBone() const { return neckBone_; }
  const std::vector<engine::Bone>& WeaponBones() const { return weaponBones_; }
  engine::Bone WeaponHolderBone() const { return weaponHolderBone_; }
  const std::vector<engine::Bone>& FirePointBones() const { return firePointBones_; }
  const std::vector<engine::Bone>& FirePointBackBones() const { return firePointBackBones_; }
  engine::Bone AimPointBone() const { return aimPointBone_; }
  engine::Bone HandNearBone() const { return handNearBone_; }
  // What looks back to aim there, on somebody who doesn't turn round himself.
  engine::Bone TurretBone() const { return turretBone_; }

 private:
  friend void describe(engine::Type<PlayerBones>& type);
  std::string torsoBoneKey_, shoulderBoneKey_, neckBoneKey_;
  std::vector<std::string> weaponBoneKeys_;
  std::string weaponHolderBoneKey_;
  std::vector<std::string> firePointBoneKeys_, firePointBackBoneKeys_;
  std::string aimPointBoneKey_, handNearBoneKey_, turretBoneKey_;

  engine::Bone torsoBone_, shoulderBone_, neckBone_, weaponHolderBone_, aimPointBone_, handNearBone_, turretBone_;
  std::vector<engine::Bone> weaponBones_, firePointBones_, firePointBackBones_;
};
void describe(engine::Type<PlayerBones>& type);

}  // namespace KTV
