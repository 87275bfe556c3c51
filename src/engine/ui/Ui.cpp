/*
 * Fits the interface to the screen and keeps it up to date each frame. onStart() makes the camera
 * for it, and fitScreen() sets that camera's size, then the canvases, then the rectangles with a
 * portrait form. onEvents() fits again when the renderer's size has changed and runs the
 * navigation; onLayout() follows level cameras, runs the layouts and moves the colour fades on.
 * The screen, camera, canvases and fades are shared through UiState.
 */
#include "engine/ui/Ui.h"

#include <algorithm>

#include "engine/core/Texts.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/UiState.h"

namespace engine {

namespace {

constexpr int OVER_ALL = 1000;  // the camera's depth

Ui* current = nullptr;

}  // namespace

UiState& UiState::get() {
  static UiState& state = *new UiState;  // outlives every object
  return state;
}

Ui::Ui() { current = this; }
Ui::~Ui() {
  // A newer Ui may have taken the place already and must keep it.
  if (current == this) current = nullptr;
}
Ui* Ui::get() { return current; }

Vec2 Ui::screenSize() { return UiState::get().screen; }
bool Ui::isPortrait() { return screenSize().x <= screenSize().y; }
Camera* Ui::camera() { return UiState::get().camera; }

void Ui::setCovered(const Edges& pixels) {
  UiState::get().covered = pixels;
  fitScreen();
}

Vec2 Ui::toRect(const UiRect& rect, Vec2 world, const Camera& seenBy) {
  return pixelToRect(rect, seenBy.worldToScreen(world));
}

Vec2 Ui::pixelToRect(const UiRect& rect, Vec2 pixel) {
  const Canvas* canvas = rect.canvas();
  const Camera* shows = canvas ? canvas->camera() : camera();
  // Without a camera the pixel itself is taken as the world point.
  return rect.toLocal(shows ? shows->screenToWorld(pixel) : pixel);
}

void Ui::onStart() {
  Object& object = Object::create("Interface camera");
  object.keepAcrossLoads();
  auto& camera = object.add<Camera>();
  camera.setDepth(OVER_ALL);
  camera.setClears(false);
  camera.setLayers(0);  // nothing but the canvases that choose it
  UiState::get().camera = &camera;
  fitScreen();
  if (Input* input = Input::get()) input->setListener(&events_);
  Texts::changed().add(base::method<&Ui::wordsChanged>(this));
}

void Ui::onStop() {
  UiState::get().camera = nullptr;
  UiState::get().covered = {};
  if (Input* input = Input::get()) input->setListener(nullptr);
  Texts::changed().remove(base::method<&Ui::wordsChanged>(this));
}

void Ui::onEvents() {
  const Renderer* renderer = Renderer::get();
  if (renderer && renderer->screenSize() != screenSize()) fitScreen();
  events_.navigate();
}

void Ui::fitScreen() {
  UiState& state = UiState::get();
  if (const Renderer* renderer = Renderer::get()) state.screen = renderer->screenSize();
  const Vec2 reference = isPortrait() ? Canvas::PORTRAIT : Canvas::LANDSCAPE;
  // Pixels for one unit, by the tighter direction, so that the whole reference fits: a screen 1.5
  // times as wide and 2 times as high gives 1.5.
  const float unit = std::min(state.screen.x / reference.x, state.screen.y / reference.y);
  // The camera's size is half the height it sees, in units.
  if (state.camera) state.camera->setSize(state.screen.y / unit / 2);
  const bool portrait = isPortrait();
  for (Canvas* canvas : state.canvases) canvas->fitScreen();
  for (UiRect* rect : state.turning) rect->showOrientation(portrait);
}

void Ui::wordsChanged() {
  for (Canvas* canvas : UiState::get().canvases) {
    // A root's search reaches the labels of the canvases inside it too, so going through those as
    // well would tell them twice.
    if (!canvas->isRoot()) continue;
    for (Label* label : canvas->object().allInChildren<Label>()) label->wordsChanged();
  }
}

void Ui::onLayout() {
  UiState& state = UiState::get();
  for (Canvas* canvas : state.canvases) {  // a camera of the level may have moved
    if (canvas->camera_) canvas->fitScreen();
  }
  Layout::run();
  const float seconds = Time::realDelta();
  for (UiState::Fade& fade : state.fades) {
    fade.time += seconds;
    fade.graphic->tint_ = lerp(fade.from, fade.to, clamp01(fade.time / fade.duration));
  }
  // Finished fades go after their tint was set, so that each ends exactly on its last colour.
  std::erase_if(state.fades, [](const UiState::Fade& fade) { return fade.time >= fade.duration; });
}

}  // namespace engine
