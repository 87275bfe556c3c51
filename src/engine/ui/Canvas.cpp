/*
 * Fits an interface to the view of a camera. The topmost canvas decides for all below it:
 * unitPixels(), covered() and camera() ask root(), so a lower canvas's own reference, match and
 * camera don't count. Changing one of these refits through fitScreen(), which needs the rect that
 * onCreate() sets. What is drawn is gathered in CanvasContent, and switching a canvas on or off
 * reports a changed structure to the rect.
 */
#include "engine/ui/Canvas.h"

#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiState.h"

namespace engine {

void describe(Type<Canvas>& type) {
  type.base<Drawable>();
  type.field("ownOrder", &Canvas::ownOrder_);
  type.field("touchable", &Canvas::touchable_);
  type.field("reference", &Canvas::reference_);
  type.field("match", &Canvas::match_);
  type.field("camera", &Canvas::camera_);
}
static Registered<Canvas> registered;

namespace {

// Pixels for one unit, when the screen shows the reference along its width, its height, or just whole.
float pixelsFor(Vec2 screen, Vec2 reference, float match) {
  const float wide = screen.x / reference.x, high = screen.y / reference.y;
  // The smaller one lets the whole reference fit: 1920 by 1200 pixels for 3840 by 2160 units give
  // 0.5, so the height shows 2400 units.
  if (match < 0) return std::min(wide, high);
  // Blends ratios, not amounts: halfway between 0.5 and 2 is 1, where a plain mean would give
  // 1.25.
  return std::exp(lerp(std::log(wide), std::log(high), clamp01(match)));
}

Vec2 usualReference() { return Ui::isPortrait() ? Canvas::PORTRAIT : Canvas::LANDSCAPE; }

}  // namespace

Canvas::Canvas() : content_(std::make_unique<CanvasContent>(*this)) {}
Canvas::~Canvas() = default;

// Before onCreate() there is no rect, and it counts as a root.
bool Canvas::isRoot() const { return !rect_ || !rect_->parent() || !rect_->parent()->canvas(); }

Canvas& Canvas::root() {
  Canvas* top = this;
  while (top->rect_ && top->rect_->parent()) {
    Canvas* above = top->rect_->parent()->canvas();
    if (!above) break;
    top = above;
  }
  return *top;
}

float Canvas::unitPixels() const {
  const Canvas& top = const_cast<Canvas*>(this)->root();
  return pixelsFor(Ui::screenSize(), top.reference(), top.match_);
}

Vec2 Canvas::size() const { return isRoot() ? Ui::screenSize() / unitPixels() : rect_->size(); }

Edges Canvas::covered() const {
  const Edges& pixels = UiState::get().covered;
  const float unit = unitPixels();
  return {pixels.low / unit, pixels.high / unit};
}

Vec2 Canvas::reference() const { return reference_ == Vec2{} ? usualReference() : reference_; }

void Canvas::setReference(Vec2 reference) {
  reference_ = reference;
  fitScreen();
}

void Canvas::setMatch(float match) {
  match_ = match;
  fitScreen();
}

void Canvas::setOwnOrder(bool own) {
  ownOrder_ = own;
  // Without an order of its own it is drawn as part of the canvas above.
  setInCanvas(!hasOwnOrder());
  if (rect_) rect_->structureChanged();
}

Camera* Canvas::camera() const {
  const Canvas& top = const_cast<Canvas*>(this)->root();
  return top.camera_ ? top.camera_.get() : UiState::get().camera;
}

void Canvas::setCamera(Camera* camera) {
  camera_ = camera;
  fitScreen();
}

// A root lies where its camera looks, as large as the view.
void Canvas::fitScreen() {
  if (!rect_ || !isRoot() || object().isTemplate()) return;
  const Camera* camera = this->camera();
  const Rect view = camera ? camera->view() : Rect::around({}, size());
  // World units for one canvas unit: a view 10.8 high over 2160 units gives 0.005.
  const float scale = view.height / size().y;
  if (object().scale() != Vec3{scale, scale, scale}) object().setScale(scale);
  // Only x and y follow the camera; the depth stays as it was.
  const Vec3 place(view.centre(), object().worldPosition().z);
  if (object().worldPosition() != place) object().setWorldPosition(place);
  rect_->update(true);
}

bool Canvas::isShown() const {
  // One canvas switched off on the way up is enough to hide this one.
  for (const UiRect* each = rect_; each; each = each->parent()) {
    if (each->parts.canvas && !each->parts.canvas->isActive()) return false;
  }
  return isActive();
}

bool Canvas::isSeenBy(const Camera& camera) const { return this->camera() == &camera && isShown(); }

Rect Canvas::bounds() const {
  const Camera* camera = this->camera();
  return camera ? camera->view() : Rect{};
}

void Canvas::draw(DrawList& list) { content_->draw(list); }

void Canvas::contentChanged() { content_->changed(); }

void Canvas::onCreate() {
  UiState::get().canvases.push_back(this);
  rect_ = &UiRect::of(object());
  rect_->parts.canvas = this;
  if (sortingLayer() == 0) setSortingLayer(SortingLayers::find("Interface", 0));
  // Comes after rect_ is set, as it would return at once without it.
  fitScreen();
}

void Canvas::onEnable() {
  setInCanvas(!hasOwnOrder());
  Drawable::onEnable();
  rect_->structureChanged();
}

void Canvas::onDisable() {
  Drawable::onDisable();
  rect_->structureChanged();
}

// Otherwise the list would keep a pointer to a canvas that is gone.
void Canvas::onDestroy() { std::erase(UiState::get().canvases, this); }

}  // namespace engine
