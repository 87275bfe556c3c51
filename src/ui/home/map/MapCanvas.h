#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UiRect.h"
#include "ui/framework/Types.h"

namespace engine {
class ScrollRect;
}

namespace KTV {

class Map;
class TutorialCanvasGroupHighlighterInfo;

// The map as a sheet that is dragged sideways, and that comes near at one point. It can be used as long as one of the
// map's own screens can.
class MapCanvas : public engine::Component {
 public:
  static constexpr float REFERENCE_ASPECT_RATIO = 16.0f / 9;

  // Brings a point of the scene onto the holy pivot. None when the map is near already.
  engine::Tween ZoomToPoint(engine::Vec3 point, float duration, Action completeCB);
  // Back to where it was. None when it isn't near.
  engine::Tween ZoomOut(Action completeCB, float duration, bool isInstant);
  bool IsMapZoomed() const { return zoomed_; }
  void ScrollToObject(const engine::UiRect& target);  // and again whenever the device is turned
  engine::Canvas* MainCanvas() const { return mainCanvas_; }

  // The upright rectangle around `source` as `target` sees it; empty for none.
  static engine::Rect TransformBoundsToView(const engine::UiRect* source, const engine::UiRect& target);
  // A way in units as a part of all that the view can scroll.
  static float NormalizeScrollDistance(const engine::ScrollRect& view, engine::Axis axis, float distance);
  static engine::Vec2 GetWidgetWorldPoint(const engine::UiRect& target) { return target.worldCentre(); }
  static engine::Vec2 GetWorldPointInWidget(const engine::UiRect& target, engine::Vec2 worldPoint) {
    return target.toLocal(worldPoint);
  }

  void onCreate() override;
  void onLateFrame() override;

 private:
  friend void describe(engine::Type<MapCanvas>& type);
  void SetScreenInteractable(bool interactable) const;
  void SetHighlightDisabled(bool disabled) const;
  void FitWidth();
  engine::Vec2 PlaceOfSheet() const;  // from far, with the target in sight

  engine::ScrollRect* scrollView_ = nullptr;
  engine::UiRect *viewPortRT_ = nullptr, *contentPanel_ = nullptr;
  engine::UiRect* holyPivotRT_ = nullptr;
  const engine::UiRect* target_ = nullptr;
  float mapScale_ = 2.6f;
  float referenceObjectWidth_ = 3840;  // of the canvas at 16:9
  engine::Canvas* mainCanvas_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  Map* map_ = nullptr;
  engine::Only<TutorialCanvasGroupHighlighterInfo> highlighterInfo_;

  bool zoomed_ = false;
  engine::Vec3 scaleBefore_;
  engine::Vec2 positionBefore_;
  float currentAspectRatio_ = 0;
};

}  // namespace KTV
