#include "engine/render/Renderer.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/Painter.h"
#include "engine/render/PictureLoader.h"
#include "engine/render/SortingLayers.h"
#include "engine/render/Stage.h"
#include "engine/render/Texture.h"

namespace engine {

constexpr int FRAMES_BETWEEN_TIDYING = 120;  // it takes half a millisecond

static Renderer* renderer = nullptr;

struct Renderer::State {
  Options options;
  std::unique_ptr<Painter> painter;  // none without a context
  DrawList::State frame, before;
  uint32_t texturesShown = 0;  // what Texture::changes() said when it was drawn last
  std::string scene;           // the one that was drawn last

  void drawPass(const Camera& camera, const std::vector<Drawable*>& drawables);
  void findGlows(const Camera& camera, const Rect& view);
  void drawLights(DrawList& list, const Camera& camera, float strength);  // over what is drawn already
};

Renderer::Renderer(Options options) : state_(std::make_unique<State>()) {
  state_->options = options;
  if (options.mode != Mode::Nothing) {
    const bool inMemory = options.mode == Mode::Memory;
    GraphicsContext::open({inMemory, options.width, options.height, options.fullScreen});
    state_->painter = std::make_unique<Painter>();
    state_->frame.white = state_->painter->white();
    if (inMemory) {
      state_->painter->useMemory(options.width, options.height);
    } else {  // the window may have got another size
      SDL_GL_GetDrawableSize(GraphicsContext::window(), &state_->options.width, &state_->options.height);
    }
    if (!options.rasterise) glEnable(GL_RASTERIZER_DISCARD);
  }
  renderer = this;
  SortingLayers::reload();
  Material::reload();
  PictureLoader::get().refresh(state_->options.height, state_->painter != nullptr);
}

Renderer::~Renderer() {
  if (!state_->options.rasterise) glDisable(GL_RASTERIZER_DISCARD);
  if (renderer == this) renderer = nullptr;
}

Renderer* Renderer::get() { return renderer; }

Vec2 Renderer::screenSize() const {
  return {static_cast<float>(state_->options.width), static_cast<float>(state_->options.height)};
}

void Renderer::resize(int width, int height) {
  if (state_->options.mode == Mode::Window) {
    SDL_SetWindowSize(GraphicsContext::window(), width, height);  // onEvents() sees what became of it
  } else {
    takeSize(width, height);
  }
}

void Renderer::switchFullScreen() {
  if (state_->options.mode == Mode::Window) GraphicsContext::switchFullScreen();
}

void Renderer::onEvents() {
  if (state_->options.mode != Mode::Window) return;
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(GraphicsContext::window(), &width, &height);
  takeSize(width, height);
}

void Renderer::takeSize(int width, int height) {
  Options& options = state_->options;
  if (width <= 0 || height <= 0 || (width == options.width && height == options.height)) return;
  options.width = width;
  options.height = height;
  PictureLoader::get().fitScreen(height);
  if (options.mode == Mode::Memory) state_->painter->useMemory(width, height);
}

Color Renderer::ambient() const { return state_->frame.ambient; }
void Renderer::setAmbient(Color color) { state_->frame.ambient = color; }

void Renderer::onDraw() {
  if (!state_->painter) return;
  if (state_->scene != Scenes::active()) {
    state_->scene = Scenes::active();
    PictureLoader::get().clearChip();
  }
  PictureLoader::get().bringExpected();
  if (Time::frame() % FRAMES_BETWEEN_TIDYING == 0) GraphicsContext::tidyMemory();
  std::swap(state_->frame, state_->before);
  state_->frame.white = state_->before.white;
  state_->frame.ambient = state_->before.ambient;
  build();
  if (state_->options.onlySaved) return;
  // While nothing moves the screen keeps its picture, which spares the battery.
  const bool isNew = std::exchange(state_->texturesShown, Texture::changes()) != Texture::changes();
  if (!isNew && state_->frame.looksLike(state_->before) && !App::get().showsAgain()) return;
  state_->painter->paint(state_->frame);
  if (state_->options.mode == Mode::Window) SDL_GL_SwapWindow(GraphicsContext::window());
}

// A game that waits in the background doesn't keep the screen from going dark.
void Renderer::onPause(bool paused) {
  if (state_->options.mode != Mode::Window) return;
  if (paused) {
    SDL_EnableScreenSaver();
  } else {
    SDL_DisableScreenSaver();
  }
}

void Renderer::savePicture(const std::string& pngFile) {
  if (!state_->painter) throw std::logic_error("nothing is drawn, so there is no picture to save");
  Painter& painter = *state_->painter;
  if (state_->options.onlySaved) painter.paint(state_->frame);
  if (state_->options.mode == Mode::Memory) return writePng(painter.readMemory(), pngFile);
  painter.useMemory(state_->options.width, state_->options.height);
  painter.paint(state_->frame);
  const Pixels pixels = painter.readMemory();
  painter.useMemory(0, 0);
  writePng(pixels, pngFile);
}

void Renderer::build() {
  DrawList::State& frame = state_->frame;
  const PixelRect window{0, 0, state_->options.width, state_->options.height};
  frame.beginFrame();
  std::vector<Camera*> cameras = Stage::get().cameras;
  std::stable_sort(cameras.begin(), cameras.end(),
                   [](const Camera* a, const Camera* b) { return a->depth() < b->depth(); });
  // Nothing of an earlier frame may remain.
  if (cameras.empty() || !cameras[0]->clears() || cameras[0]->viewport() != Rect{0, 0, 1, 1}) {
    frame.beginPass({0, 0, 1, 1}, window, true, Color::hex(0x1b1326));
  }
  const std::vector<Drawable*>& drawables = Stage::get().sorted();
  for (const Camera* camera : cameras) {
    const Rect part = camera->viewport();
    const auto pixel = [](float share, int whole) {
      return static_cast<int>(std::lround(share * static_cast<float>(whole)));
    };
    const int left = pixel(part.x, window.width), bottom = pixel(part.y, window.height);
    const PixelRect target{left, bottom, pixel(part.x + part.width, window.width) - left,
                           pixel(part.y + part.height, window.height) - bottom};
    if (target.width <= 0 || target.height <= 0) continue;
    frame.beginPass(camera->view(), target, camera->clears(), camera->background());
    state_->drawPass(*camera, drawables);
  }
  frame.close();
  frame.cutSheets(window);
}

void Renderer::State::drawPass(const Camera& camera, const std::vector<Drawable*>& drawables) {
  DrawList list(frame);
  const bool dark = std::min({frame.ambient.r, frame.ambient.g, frame.ambient.b}) < 1;
  if (dark) findGlows(camera, list.view());
  const bool glows = !frame.passes.back().glows.empty();
  const uint32_t unlit = SortingLayers::unlitObjects();
  int layerNumber = SortingLayers::first();
  const auto goOn = [&](int number) {  // to a nearer layer
    for (; layerNumber < number; ++layerNumber) drawLights(list, camera, SortingLayers::at(layerNumber).lights);
  };
  for (Drawable* each : drawables) {
    if (!each || !each->isVisible() || each->isInCanvas() || !each->isSeenBy(camera)) continue;
    if (!each->bounds().overlaps(list.view())) continue;
    if (each->sortingLayer() > layerNumber) goOn(std::min(each->sortingLayer(), SortingLayers::last()));
    const SortingLayers::Layer& layer = SortingLayers::at(layerNumber);
    const bool lit = dark && layer.lit && !each->isShining() && !(unlit >> each->object().layer() & 1);
    frame.beginDrawable(lit, glows && layer.reached);
    try {
      each->draw(list);
    } catch (...) {
      base::Log::exception("drawing '" + each->object().name() + "'");
    }
  }
  goOn(SortingLayers::last() + 1);
}

void Renderer::State::findGlows(const Camera& camera, const Rect& view) {
  auto& glows = frame.passes.back().glows;
  for (const Light* light : Stage::get().lights) {
    if (!(camera.layers() >> light->object().layer() & 1)) continue;
    const Rect bounds = light->bounds();
    const Color color = light->color();
    const float power = light->intensity() * color.a;
    if (power <= 0 || bounds.width <= 0 || bounds.height <= 0 || !bounds.overlaps(view)) continue;
    glows.push_back({bounds.centre(), {bounds.width / 2, bounds.height / 2}, Vec3(color.r, color.g, color.b) * power});
  }
  const auto strength = [](const DrawList::State::Glow& glow) {
    return (glow.light.x + glow.light.y + glow.light.z) * glow.radius.x;
  };
  std::stable_sort(glows.begin(), glows.end(), [&](const auto& a, const auto& b) { return strength(a) > strength(b); });
  if (glows.size() > DrawList::State::MOST_GLOWS) glows.resize(DrawList::State::MOST_GLOWS);
}

void Renderer::State::drawLights(DrawList& list, const Camera& camera, float strength) {
  if (strength <= 0) return;
  frame.beginDrawable(false);
  for (const Light* light : Stage::get().lights) {
    if (!(camera.layers() >> light->object().layer() & 1) || !light->bounds().overlaps(list.view())) continue;
    light->draw(list, strength);
  }
}

}  // namespace engine
