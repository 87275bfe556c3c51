/*
 * Flashes a group of pictures by giving them one shared material and driving its mix, and usually
 * their scale, up and back with a single tween. The container borrows the material from a factory
 * for the length of a flash and returns it through ReleaseAnimationResources, whether the flash
 * ends, is restarted or its object is destroyed. The pictures remember their own material and
 * scale, to which they go back.
 */
#include "ui/framework/widgets/UIDotColorImagesContainer.h"

#include "engine/core/Type.h"
#include "engine/render/Material.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"
#include "ui/framework/widgets/DotMaterialsFactory.h"

namespace KTV {

void describe(engine::Type<UIDotColorImage>& type) {
  type.field("dotImage", &UIDotColorImage::dotImage_).fromOwnObject().required();
}
static engine::Registered<UIDotColorImage> imageRegistered;

void UIDotColorImage::onCreate() {
  originalMaterial_ = dotImage_->material();
  originalScale_ = object().scale();
}

void UIDotColorImage::SetDotMaterial(engine::Material* dotMaterial) {
  dotImage_->setMaterial(dotMaterial ? dotMaterial : originalMaterial_);
}

// The factor applies to the scale kept at creation, not to the present one, so repeated calls
// don't add up.
void UIDotColorImage::SetScaleFactor(float scaleFactor) { object().setScale(originalScale_ * scaleFactor); }

void describe(engine::Type<UIDotColorImagesContainer>& type) {
  using T = UIDotColorImagesContainer;
  type.field("dotImages", &T::dotImages_).fromChildren();
  type.field("cycleTime", &T::cycleTime_);
  type.field("maxDotMix", &T::maxDotMix_);
  type.field("maxScaleFactorOffset", &T::maxScaleFactorOffset_);
}
static engine::Registered<UIDotColorImagesContainer> containerRegistered;

void UIDotColorImagesContainer::onEnable() {
  ApplyImagesMaterial(nullptr);
  // Releasing a flash gives back the material but leaves the scale, so a size left by an
  // interrupted one is put right here.
  ApplyImagesScaleFactor(1);
}

void UIDotColorImagesContainer::onDestroy() { ReleaseAnimationResources(); }

void UIDotColorImagesContainer::Animate(Action completeCB, bool ignoreScale) {
  // Returns the material of a flash still running before another is fetched, so no more than one
  // is held.
  ReleaseAnimationResources();
  dotMaterial_ = dotMaterialFactory_->GetDotMaterial();
  ApplyImagesMaterial(dotMaterial_);
  animateTween_ = engine::tweenValue<float>(0, 1, cycleTime_,
                                            [this, ignoreScale](float t) {
                                              // At the peak, t = 1, the default values give a mix
                                              // of 0.35 and a scale of 1 + 0.5 = 1.5.
                                              dotMaterial_->set("_Mix", maxDotMix_ * t);
                                              if (!ignoreScale) ApplyImagesScaleFactor(1 + maxScaleFactorOffset_ * t);
                                            })
                      .owner(*this)
                      .loops(2, engine::Loop::BackAndForth)
                      .unscaled(TimeController::DevIgnoreUITimeScale)
                      .onComplete([this, completeCB = std::move(completeCB)] {
                        // Comes before the callback, which may call Animate again; the other way
                        // round, the new flash would lose its material at once.
                        ReleaseAnimationResources();
                        if (completeCB) completeCB();
                      });
}

void UIDotColorImagesContainer::ReleaseAnimationResources() {
  // The tween writes to the material, so it has to end before the material is given away.
  animateTween_.kill();
  if (!dotMaterial_) return;
  // The pictures let go of the shared material before the factory gets it back.
  ApplyImagesMaterial(nullptr);
  dotMaterialFactory_->Release(std::exchange(dotMaterial_, nullptr));
}

void UIDotColorImagesContainer::ApplyImagesMaterial(engine::Material* material) {
  for (UIDotColorImage* image : dotImages_) image->SetDotMaterial(material);
}

void UIDotColorImagesContainer::ApplyImagesScaleFactor(float scaleFactor) {
  for (UIDotColorImage* image : dotImages_) image->SetScaleFactor(scaleFactor);
}

}  // namespace KTV
