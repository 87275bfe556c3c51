/*
 * Recolours a graphic on every frame by the campaign's difficulty, so a change of difficulty shows
 * without an event.
 */
#include "ui/framework/widgets/CampaignTint.h"

#include "GCore/core/GCore.h"
#include "engine/core/Type.h"
#include "engine/ui/Graphic.h"

namespace KTV {

void describe(engine::Type<CampaignTint>& type) {
  type.field("graphic", &CampaignTint::graphic_).fromOwnObject().required();
  type.field("hard", &CampaignTint::hard_);
  type.field("insane", &CampaignTint::insane_);
}
static engine::Registered<CampaignTint> registered;

// Keeps the colour set in the content before onFrame first overwrites it; it could not be read
// back later.
void CampaignTint::onCreate() { normal_ = graphic_->color(); }

void CampaignTint::onFrame() {
  const kvlib::CampaignDifficulty difficulty = kvlib::GCore::get().getCampaignDifficulty();
  const bool isHard = difficulty == kvlib::CampaignDifficulty::Hard;
  graphic_->setColor(difficulty == kvlib::CampaignDifficulty::Normal ? normal_ : isHard ? hard_ : insane_);
}

}  // namespace KTV
