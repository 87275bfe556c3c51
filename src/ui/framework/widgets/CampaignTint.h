#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {
class Graphic;
}

namespace KTV {

// Another light over a scene of the hub while the campaign is played again.
class CampaignTint : public engine::Component {
 public:
  void onCreate() override;
  void onFrame() override;

 private:
  friend void describe(engine::Type<CampaignTint>& type);
  engine::Graphic* graphic_ = nullptr;
  engine::Color hard_, insane_, normal_;
};

}  // namespace KTV
