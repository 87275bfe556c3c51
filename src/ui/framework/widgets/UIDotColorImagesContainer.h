#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// A picture that flashes with its group.
class UIDotColorImage : public engine::Component {
 public:
  void SetDotMaterial(engine::Material* dotMaterial);  // none: its own
  void SetScaleFactor(float scaleFactor);              // of its own scale

  void onCreate() override;

 private:
  friend void describe(engine::Type<UIDotColorImage>& type);
  engine::Image* dotImage_ = nullptr;
  engine::Material* originalMaterial_ = nullptr;
  engine::Vec3 originalScale_{1, 1, 1};
};

// Makes a group of pictures flash and swell when a value has changed.
class UIDotColorImagesContainer : public engine::Component {
 public:
  void Animate(Action completeCB, bool ignoreScale);
  void ApplyImagesMaterial(engine::Material* material);
  void ApplyImagesScaleFactor(float scaleFactor);
  void ReleaseAnimationResources();

  void onEnable() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<UIDotColorImagesContainer>& type);
  engine::Only<DotMaterialsFactory> dotMaterialFactory_;
  std::vector<UIDotColorImage*> dotImages_;
  float cycleTime_ = 0.25f;
  float maxDotMix_ = 0.35f;
  float maxScaleFactorOffset_ = 0.5f;
  engine::Tween animateTween_;
  engine::Material* dotMaterial_ = nullptr;
};

}  // namespace KTV
