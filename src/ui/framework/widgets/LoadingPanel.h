/*
 * Declares a component that holds a Preloader, an image and the colours for a spinner.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "ui/framework/Types.h"

namespace KTV {

class Preloader;

// A spinner, shown while something loads.
class LoadingPanel : public engine::Component {
 public:
  enum class LoadingColor { LC_WHITE = 0, LC_BLUE = 1, LC_PINK = 2, LC_PURPLE = 3, LC_GREEN = 4 };

  void StartLoadingWithColor(LoadingColor c);
  void StopLoading();
  void ChangeColor(LoadingColor c);

  void onCreate() override;

 private:
  friend void describe(engine::Type<LoadingPanel>& type);
  Preloader* preloader_ = nullptr;
  engine::Image* preloadImage_ = nullptr;
  // Four colours for five values of LoadingColor: LC_WHITE has no field here.
  engine::Color blueColor_, greenColor_, pinkColor_, purpleColor_;
};

}  // namespace KTV
