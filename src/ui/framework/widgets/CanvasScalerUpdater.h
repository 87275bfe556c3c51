#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "ui/framework/ScreenUtils.h"
#include "ui/framework/Types.h"

namespace KTV {

// Gives a canvas other measures when the screen is turned. One without it fits by itself.
class CanvasScalerUpdater : public engine::Component {
 public:
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<CanvasScalerUpdater>& type);
  void OnOrientationChanged(ScreenOrientation screenOrientation);

  engine::Vec2 portraitReferenceResolution_{2160, 3840};
  float portraitMatchWidthOrHeight_ = 0;
  engine::Vec2 landscapeReferenceResolution_{3840, 2160};
  float landscapeMatchWidthOrHeight_ = 1;
  engine::Canvas* canvasScaler_ = nullptr;
};

// Makes a canvas follow the height of very wide screens and the width of all others.
class UICanvasScalerController : public engine::Component {
 public:
  void onCreate() override;

 private:
  friend void describe(engine::Type<UICanvasScalerController>& type);
  void OnAspectChanged(float aspect);
  engine::Canvas* uiCanvasScaler_ = nullptr;
};

}  // namespace KTV
