#pragma once

#include <memory>

#include "engine/render/Drawable.h"
#include "engine/ui/Edges.h"

namespace engine {

class Camera;
class CanvasContent;
class UiRect;

// What shows and takes touches of the interface below it, in the order of the tree. All canvases share one world space,
// so things may fly from one to another. One below another canvas is drawn with it, unless it has an order of its own.
//
// Switched off it is only unseen and untouchable: the objects below it live on.
class Canvas : public Drawable {
 public:
  // How many units its screen holds at least. The picture grows with the window until this much just fits in.
  static constexpr Vec2 LANDSCAPE{3840, 2160}, PORTRAIT{2160, 3840};
  static constexpr float FIT = -1;

  Canvas();
  ~Canvas() override;

  bool isRoot() const;
  Canvas& root();
  Vec2 size() const;         // in units
  float unitPixels() const;  // pixels on the screen for one unit
  Edges covered() const;     // of a root, in units: what Ui::setCovered() said

  // Higher ones lie over lower ones; setOrder() says which. A root always has its order.
  bool hasOwnOrder() const { return ownOrder_ || isRoot(); }
  void setOwnOrder(bool own);

  // Whether pointers reach what belongs to this canvas. Canvases below it have their own switch.
  bool isTouchable() const { return touchable_; }
  void setTouchable(bool touchable) { touchable_ = touchable; }

  // The camera whose view it fills; none: the screen. Only for roots.
  Camera* camera() const;
  void setCamera(Camera* camera);

  // Only for roots. The reference is the least size in units; `match` follows its width (0), its height (1) or
  // something between instead.
  Vec2 reference() const;
  void setReference(Vec2 reference);
  float match() const { return match_; }
  void setMatch(float match);

  // Seen at all: switched on, like every canvas above it.
  bool isShown() const;

  bool isSeenBy(const Camera& camera) const override;
  Rect bounds() const override;
  void draw(DrawList& list) override;
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  friend class EventSystem;
  friend class Ui;
  friend class UiRect;
  friend void describe(Type<Canvas>& type);
  void fitScreen();
  void contentChanged();

  bool ownOrder_ = false;
  bool touchable_ = true;
  float match_ = FIT;
  Vec2 reference_;  // (0, 0): as the screen stands
  base::Ref<Camera> camera_;
  Vec2 size_;
  UiRect* rect_ = nullptr;
  std::unique_ptr<CanvasContent> content_;
};

}  // namespace engine
