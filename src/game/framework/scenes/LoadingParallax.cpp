#include "game/framework/scenes/LoadingParallax.h"

#include "engine/core/Type.h"
#include "engine/ui/UiRect.h"

namespace KTV {

void describe(engine::Type<LoadingParallax>& type) {
  type.field("firstLayer", &LoadingParallax::firstLayer_).required();
  type.field("secondLayer", &LoadingParallax::secondLayer_).required();
  type.field("thirdLayer", &LoadingParallax::thirdLayer_).required();
  type.field("firstLayerEndPos", &LoadingParallax::firstLayerEndPos_);
  type.field("secondLayerEndPos", &LoadingParallax::secondLayerEndPos_);
  type.field("thirdLayerEndPos", &LoadingParallax::thirdLayerEndPos_);
  type.field("paraTime", &LoadingParallax::paraTime_);
}
static engine::Registered<LoadingParallax> registered;

void LoadingParallax::onStart() {
  const auto drift = [this](engine::UiRect& layer, float end) {
    return engine::tween<float>(
               layer, [&layer] { return layer.anchoredPosition().x; }, [&layer](float x) { layer.setAnchoredX(x); },
               end, paraTime_)
        .loops(4, engine::Loop::BackAndForth);
  };
  tweens_ = {drift(*firstLayer_, firstLayerEndPos_), drift(*secondLayer_, secondLayerEndPos_),
             drift(*thirdLayer_, thirdLayerEndPos_)};
}

void LoadingParallax::onDestroy() {
  for (engine::Tween& tween : tweens_) tween.kill();
}

}  // namespace KTV
