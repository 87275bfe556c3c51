#pragma once

#include <string_view>

#include "engine/core/Component.h"
#include "engine/render/DrawList.h"
#include "engine/render/SortingLayers.h"

namespace engine {

class Camera;

// Something that cameras see. Drawn by sorting layer, then order, then z (far ones first), then age.
class Drawable : public Component {
 public:
  Drawable();
  ~Drawable() override;

  int sortingLayer() const { return sortingLayer_.number; }
  void setSortingLayer(int layer) { sortingLayer_.number = layer; }
  void setSortingLayer(std::string_view name);  // from content/rendering.json5; an unknown one is logged
  int order() const { return order_; }
  void setOrder(int order) { order_ = order; }
  bool isShining() const { return shines_; }  // fire, flashes, shots: the scene's darkness doesn't touch them
  void setShining(bool shines) { shines_ = shines; }
  bool isVisible() const { return visible_; }
  void setVisible(bool visible) { visible_ = visible; }
  // Drawn by its canvas, in the order of the tree, instead of by the renderer.
  bool isInCanvas() const { return inCanvas_; }
  void setInCanvas(bool in) { inCanvas_ = in; }

  // Whether this camera shows it: by default, when its layers include the object's. Canvases belong to one camera.
  virtual bool isSeenBy(const Camera& camera) const;
  virtual Rect bounds() const = 0;  // world; nothing outside it is drawn
  virtual void draw(DrawList& list) = 0;

  void onEnable() override;  // a class that overrides these calls them
  void onDisable() override;

 private:
  friend class Stage;
  friend void describe(Type<Drawable>& type);
  SortingLayer sortingLayer_;
  int order_ = 0;
  bool shines_ = false;
  bool visible_ = true;
  bool inCanvas_ = false;
  uint32_t age_;             // rises with creation
  uint32_t slot_ = NO_SLOT;  // on the stage
  static constexpr uint32_t NO_SLOT = ~0u;
};

void describe(Type<Drawable>& type);

}  // namespace engine
