/*
 * Chooses the picture for each slot of a body part by the part's current health and puts it on the
 * skeleton. Settings can build on others: the fallback is applied first, and the own entries then
 * overwrite the slots they name. A part unknown to both leaves the skeleton as it is.
 */
#include "game/enemies/looks/EnemyAttachmentSettings.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/health/EnemyDamageControl.h"

namespace KTV {

void describe(engine::Type<SkeletonTearInfo>& type) {
  type.field("slot", &SkeletonTearInfo::slot).required();
  type.field("healthy", &SkeletonTearInfo::healthy);
  type.field("torn", &SkeletonTearInfo::torn);
  type.field("detached", &SkeletonTearInfo::detached);
  type.field("armored", &SkeletonTearInfo::armored);
}
void describe(engine::Type<SkeletonArmorInfo>& type) {
  type.field("armorSlot", &SkeletonArmorInfo::armorSlot);
  type.field("armored", &SkeletonArmorInfo::armored);
}
void describe(engine::Type<SkeletonMultipleAttachmentInfo>& type) {
  type.field("type", &SkeletonMultipleAttachmentInfo::type).required();
  type.field("tearInfo", &SkeletonMultipleAttachmentInfo::tearInfo);
  type.field("armorInfo", &SkeletonMultipleAttachmentInfo::armorInfo);
}
void describe(engine::Type<EnemyAttachmentSettings>& type) {
  type.field("fallbackAttachmentSettings", &EnemyAttachmentSettings::fallbackAttachmentSettings_);
  type.field("attachmentInfo", &EnemyAttachmentSettings::attachmentInfo_);
}
static engine::Registered<EnemyAttachmentSettings> registered;

// Searches only the own entries, not those of the fallback. The first entry of a type counts, and
// the pointer is into attachmentInfo_, so it isn't the caller's to delete.
const SkeletonMultipleAttachmentInfo* EnemyAttachmentSettings::GetAttachmentInfo(InteractableType type) const {
  auto it = std::find_if(attachmentInfo_.begin(), attachmentInfo_.end(),
                         [type](const SkeletonMultipleAttachmentInfo& each) { return each.type == type; });
  return it == attachmentInfo_.end() ? nullptr : &*it;
}

bool EnemyAttachmentSettings::ApplyBodyPartAttachment(engine::Skeleton& skeletonAnimation, InteractableType type,
                                                      const CurrentBodyPartHealth& health) const {
  // The order lets own pictures win over those of the fallback. The call runs down the whole chain
  // of fallbacks, so a chain must not lead back to itself.
  bool hasEmptied = fallbackAttachmentSettings_ &&
                    fallbackAttachmentSettings_->ApplyBodyPartAttachment(skeletonAnimation, type, health);
  const SkeletonMultipleAttachmentInfo* info = GetAttachmentInfo(type);
  if (!info) return hasEmptied;
  for (const SkeletonTearInfo& each : info->tearInfo) {
    // Destroyed is asked before torn, since a destroyed part is often torn as well and would
    // otherwise show its torn picture.
    const std::string& picture = !health.IsHealthy() ? each.detached : health.IsTorn() ? each.torn : each.healthy;
    skeletonAnimation.setPicture(each.slot, picture);
    // Gathers over all slots: one empty name is enough for true, and a later slot with a picture
    // doesn't take it back.
    hasEmptied |= picture.empty();
  }
  return hasEmptied;
}

}  // namespace KTV
