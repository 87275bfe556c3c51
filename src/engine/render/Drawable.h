#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/render/DrawList.h"

namespace engine {

class Camera;

// Something that cameras see. Drawn by sorting layer, then order, then z (far ones first), then age.
class Drawable : public Component {
 public:
  ~Drawable() override;

  int sortingLayer() const { return sortingLayer_; }
  void setSortingLayer(int layer);
  void setSortingLayer(std::string_view name);  // from content/rendering.json5
  int order() const { return order_; }
  void setOrder(int order);
  bool isVisible() const { return visible_; }
  void setVisible(bool visible) { visible_ = visible; }
  // Drawn by its canvas, in the order of the tree, instead of by the renderer.
  bool isInCanvas() const { return inCanvas_; }
  void setInCanvas(bool in) { inCanvas_ = in; }

  // Whether this camera shows it: by default, when its layers include the object's. Canvases belong to one camera.
  virtual bool isSeenBy(const Camera& camera) const;
  virtual Rect bounds() const = 0;  // world; nothing outside it is drawn
  virtual void draw(DrawList& list) = 0;

  void onEnable() override;   // a class that overrides these calls them
  void onDisable() override;

 private:
  friend class Renderer;
  friend void describe(Type<Drawable>& type);
  std::string sortingLayerName_;
  int sortingLayer_ = 0;
  int order_ = 0;
  bool visible_ = true;
  bool inCanvas_ = false;
  uint32_t slot_ = 0;  // kept by the renderer
};

}  // namespace engine
