/*
 * Renders a crowded scene into memory and reports frames per second. Fight() sets up the app, the
 * renderer and a camera, then uses show() to place the backdrop, the parts of the figures and the
 * effects, and adds lamps from a template. One closure moves the figures, runs a frame and waits
 * for OpenGL, both before the loop and in it.
 */
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <string>
#include <vector>

#include "base/Random.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Object.h"
#include "engine/core/Template.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace {

using engine::Object;
using engine::Sprite;

// The figures alone come to 60 * 25 = 1,500 sprites. The effects add 40 and the backdrop 7.
constexpr int FIGURES = 60, SLOTS = 25, EFFECTS = 40;

// With a parent, `at` is relative to it; without one, the object stands by itself. Returning the
// sprite lets callers go on with its layer or its object.
Sprite& show(const std::string& picture, engine::Vec3 at, int order, Object* parent = nullptr) {
  Object& object = parent ? parent->addChild(picture) : Object::create(picture);
  object.setPosition(at);
  auto& sprite = object.add<Sprite>();
  sprite.setPicture(engine::Picture::get(picture));
  sprite.setOrder(order);
  return sprite;
}

// The fullest fight at dusk: all layers of the backdrop, 60 figures that move, explosions and lights. A software
// renderer on eight cores has to reach 30 frames a second.
void Fight(benchmark::State& state) {
  engine::App app({.content = base::gamePath("content")});
  auto& renderer = app.addSystem<engine::Renderer>(engine::Renderer::Options{.mode = engine::Renderer::Mode::Memory});
  Object& camera = Object::create("camera");
  camera.add<engine::Camera>();
  // x is the middle of the 0 to 12.8 over which figures and effects are spread.
  camera.setPosition({6.4f, 2.52f, 0});
  const struct {
    const char *picture, *layer;
    float top;
  } layers[] = {{"sky", "Sky", 0},          {"sun", "Sky", -60},        {"clouds", "Backdrop", 176},
                {"hills", "Backdrop", 186}, {"trees", "Backdrop", 160}, {"ground", "Ground", 582},
                {"front", "Front", 556}};
  for (const auto& layer : layers) {
    // `top` counts downwards in hundredths of a unit, so the ground's 582 becomes (612 - 582) /
    // 100 = 0.3 and the sky's 0 becomes 6.12.
    Sprite& sprite = show("level/backdrop/" + std::string(layer.picture), {-2, (612 - layer.top) / 100, 0}, 0);
    sprite.setSortingLayer(layer.layer);
    // The other pictures are repeated over a width of 20 at their own height, while the sun stays
    // a single picture. The std::string makes this compare text and not pointers.
    if (layer.picture != std::string("sun")) {
      sprite.setSize({20, sprite.size().y});
      sprite.setTiled(true);
    }
  }
  // The fixed seed places everything alike in each run, so that results can be compared.
  base::MersenneTwister random(3);
  std::vector<Object*> figures;
  const char* const parts[] = {"torso", "head", "pelvis", "thigh", "shin", "upper_arm", "forearm"};
  for (int i = 0; i < FIGURES; ++i) {
    Object& figure = *figures.emplace_back(&Object::create("figure"));
    figure.setPosition({random.range(0.0f, 12.8f), 0, 0});
    for (int slot = 0; slot < SLOTS; ++slot) {
      show("level/walker/" + std::string(parts[slot % 7]), {random.range(-0.3f, 0.3f), random.range(0.3f, 2.2f), 0},
           i * 100 + slot, &figure)
          .object()
          .setScale(0.65f);  // together as large as the pieces of a real one
    }
  }
  for (int i = 0; i < EFFECTS; ++i) {
    // Each fourth effect is an explosion, which gives 10 of them and 30 embers.
    show(i % 4 ? "level/items/ember" : "level/items/explosion_2",
         {random.range(0.0f, 12.8f), random.range(0.0f, 3.0f), 0}, 0)
        .setSortingLayer("Effects");
  }
  const auto lamp = engine::Template::read("{ Light: { range: 2.5 } }", "lamp");
  for (int i = 0; i < 4; ++i) engine::Template::instantiate(*lamp, {static_cast<float>(i) * 4, 1, 0});

  float angle = 0;
  const auto frame = [&] {
    angle += 0.1f;
    for (Object* each : figures) each->setAngle(std::sin(angle) * 5);
    app.frame(1.0f / 30);
    // Waits until the frame has been drawn; without it the time could end while commands are still
    // queued.
    glFinish();
  };
  // The first frame runs outside the loop, so work that is done once isn't timed. It is also the
  // picture that SAVE_PICTURE saves.
  frame();
  if (const char* file = std::getenv("SAVE_PICTURE")) renderer.savePicture(file);
  for (auto each : state) frame();
  state.counters["fps"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
// Wall time sets the frame rate, and the processor time covers all threads, not just the one that
// runs the loop.
BENCHMARK(Fight)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

}  // namespace
