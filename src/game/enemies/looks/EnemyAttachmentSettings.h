#pragma once

#include <string>
#include <vector>

#include "engine/core/Asset.h"
#include "game/framework/Types.h"
#include "game/levels/InteractableType.h"

namespace KTV {

// What a slot shows in each condition of the part that it belongs to. An empty name: nothing.
struct SkeletonTearInfo {
  std::string slot, healthy, torn, detached;
  std::string armored;  // kept for the artist
};
void describe(engine::Type<SkeletonTearInfo>& type);

struct SkeletonArmorInfo {
  std::string armorSlot, armored;
};
void describe(engine::Type<SkeletonArmorInfo>& type);

struct SkeletonMultipleAttachmentInfo {
  InteractableType type = InteractableType::EnemyCore;
  std::vector<SkeletonTearInfo> tearInfo;
  std::vector<SkeletonArmorInfo> armorInfo;
};
void describe(engine::Type<SkeletonMultipleAttachmentInfo>& type);

// How the parts of an enemy look when they are torn or gone.
class EnemyAttachmentSettings : public engine::Asset {
 public:
  const SkeletonMultipleAttachmentInfo* GetAttachmentInfo(InteractableType type) const;  // may be none
  // Whether a slot was emptied.
  bool ApplyBodyPartAttachment(engine::Skeleton& skeletonAnimation, InteractableType type,
                               const CurrentBodyPartHealth& health) const;

 private:
  friend void describe(engine::Type<EnemyAttachmentSettings>& type);
  EnemyAttachmentSettings* fallbackAttachmentSettings_ = nullptr;  // comes first; may be none
  std::vector<SkeletonMultipleAttachmentInfo> attachmentInfo_;
};

}  // namespace KTV
