#include "game/player/PlayerBones.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<PlayerBones>& type) {
  type.field("torsoBoneKey", &PlayerBones::torsoBoneKey_);
  type.field("shoulderBoneKey", &PlayerBones::shoulderBoneKey_);
  type.field("neckBoneKey", &PlayerBones::neckBoneKey_);
  type.field("weaponBoneKeys", &PlayerBones::weaponBoneKeys_);
  type.field("weaponHolderBoneKey", &PlayerBones::weaponHolderBoneKey_);
  type.field("firePointBoneKeys", &PlayerBones::firePointBoneKeys_);
  type.field("firePointBackBoneKeys", &PlayerBones::firePointBackBoneKeys_);
  type.field("aimPointBoneKey", &PlayerBones::aimPointBoneKey_);
  type.field("handNearBoneKey", &PlayerBones::handNearBoneKey_);
  type.field("turretBoneKey", &PlayerBones::turretBoneKey_);
}

void PlayerBones::Initialize(engine::Skeleton& skeleton) {
  const auto all = [&](const std::vector<std::string>& names) {
    std::vector<engine::Bone> bones;
    for (const std::string& name : names) {
      if (const engine::Bone bone = skeleton.bone(name)) bones.push_back(bone);
    }
    return bones;
  };
  torsoBone_ = skeleton.bone(torsoBoneKey_);
  shoulderBone_ = skeleton.bone(shoulderBoneKey_);
  neckBone_ = skeleton.bone(neckBoneKey_);
  weaponBones_ = all(weaponBoneKeys_);
  weaponHolderBone_ = skeleton.bone(weaponHolderBoneKey_);
  firePointBones_ = all(firePointBoneKeys_);
  firePointBackBones_ = all(firePointBackBoneKeys_);
  aimPointBone_ = skeleton.bone(aimPointBoneKey_);
  handNearBone_ = skeleton.bone(handNearBoneKey_);
  turretBone_ = skeleton.bone(turretBoneKey_);
}

}  // namespace KTV
