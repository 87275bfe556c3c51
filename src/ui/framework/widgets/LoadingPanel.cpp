/*
 * Shows and hides a loading spinner in one of several colours, fading it in when it appears.
 */
#include "ui/framework/widgets/LoadingPanel.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/scenes/Preloader.h"

namespace KTV {

constexpr float FADE_IN = 0.8f;  // seconds

void describe(engine::Type<LoadingPanel>& type) {
  using T = LoadingPanel;
  type.field("preloader", &T::preloader_).fromChildren().required();
  type.field("preloadImage", &T::preloadImage_).fromChildren().required();
  type.field("blueColor", &T::blueColor_);
  type.field("greenColor", &T::greenColor_);
  type.field("pinkColor", &T::pinkColor_);
  type.field("purpleColor", &T::purpleColor_);
}
static engine::Registered<LoadingPanel> registered;

// Starts hidden, whatever the content says.
void LoadingPanel::onCreate() { StopLoading(); }

void LoadingPanel::StartLoadingWithColor(LoadingColor c) {
  ChangeColor(c);
  // If it is already running only the colour changes; the fade does not start over.
  if (preloader_->object().isActiveSelf()) return;
  preloader_->object().setActive(true);
  preloadImage_->setTint(engine::Color().withAlpha(0));  // what comes at once needs no spinner
  preloadImage_->fadeTint(engine::Color(), FADE_IN);
}

void LoadingPanel::StopLoading() { preloader_->object().setActive(false); }

void LoadingPanel::ChangeColor(LoadingColor c) {
  // The order must match the values of LoadingColor: 0 gives the default colour, 3 purple.
  const engine::Color colors[] = {engine::Color(), blueColor_, pinkColor_, purpleColor_, greenColor_};
  // A value outside the table leaves the colour as it was; a negative one becomes huge in the cast
  // and fails the same check.
  if (const auto index = static_cast<size_t>(c); index < std::size(colors)) preloadImage_->setColor(colors[index]);
}

}  // namespace KTV
