#pragma once

#include "game/player/hits/MeleeHitDetectorPerSecond.h"

namespace KTV {

class ElectricLineRenderer;

// Strikes with lightning: a bolt to each target inside it, up to a limit.
class TeslaHitDetectorPerSecond : public MeleeHitDetectorPerSecond {
 public:
  static constexpr size_t MAX_LINE_RENDERERS = 10;
  static constexpr float RANDOM_GROUND_FIRE_POSITION_OFFSET_X = 2;
  static constexpr float RANDOM_GROUND_FIRE_POSITION_OFFSET_Y = 2;

  void onFrame() override;

 protected:
  void StartChainHit(IByPlayerChainHittable& hittable, engine::Collider& collider) override;
  void EndChainHit(IByPlayerChainHittable& hittable) override;

 private:
  friend void describe(engine::Type<TeslaHitDetectorPerSecond>& type);
  struct Bolt {
    base::Ref<engine::Object> owner;
    engine::LifeRef<ElectricLineRenderer> renderer;
    std::vector<base::Ref<IByPlayerChainHittable>> hittables;  // parts of the owner
  };
  void drawBolts();
  bool useRandomGroundFirePositions_ = false;
  ElectricLineRenderer* electricLineRendererPrefab_ = nullptr;
  std::vector<Bolt> bolts_;
};

}  // namespace KTV
