#pragma once

#include "ui/framework/ScreenBrokerBase.h"

namespace KTV {

// Lets a small card tile grow into the large one of the card's details.
class OpenCardScreenBroker : public ScreenBrokerBase<CardAccessTile> {
 public:
  static constexpr float DATA_TILE_OPEN_FADE_DURATION = 0.05f;

  CardDataTile* DataTile() const;
  ScreenAnimated* FromScreen() const { return fromScreen_.get(); }
  void Release() override;

 protected:
  void DoOpen(ScreenAnimated* fromScreen) override;
  void DoClose() override;

 private:
  engine::LifeRef<CardDataTile> dataTile_;
  base::Ref<ScreenAnimated> fromScreen_;
};

}  // namespace KTV
