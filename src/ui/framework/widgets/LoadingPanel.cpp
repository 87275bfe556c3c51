#include "ui/framework/widgets/LoadingPanel.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/scenes/Preloader.h"

namespace KTV {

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

void LoadingPanel::onCreate() { StopLoading(); }

void LoadingPanel::StartLoadingWithColor(LoadingColor c) {
  ChangeColor(c);
  preloader_->object().setActive(true);
}

void LoadingPanel::StopLoading() { preloader_->object().setActive(false); }

void LoadingPanel::ChangeColor(LoadingColor c) {
  const engine::Color colors[] = {engine::Color(), blueColor_, pinkColor_, purpleColor_, greenColor_};
  if (const auto index = static_cast<size_t>(c); index < std::size(colors)) preloadImage_->setColor(colors[index]);
}

}  // namespace KTV
