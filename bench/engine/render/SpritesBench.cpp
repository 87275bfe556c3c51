/*
 * Sets the renderer's onDraw() against the plain OpenGL calls for the same triangles.
 * Submit5000Sprites() creates the sprites and derives four corners from each, which BareCalls then
 * uploads and draws. Both are timed in turn within one loop, and the medians and their ratio go
 * out as counters. Nothing is rasterised, so the cost of filling pixels doesn't hide the cost of
 * submitting.
 */
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <chrono>
#include <vector>

#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Object.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace {

constexpr int SPRITES = 5000;

// The least that OpenGL needs to be told to show the same triangles.
class BareCalls {
 public:
  // Needs a current OpenGL context even before the body runs, because program_ is created as a
  // member. That is why the benchmark adds the renderer first.
  BareCalls(std::vector<engine::Vertex> vertices, std::vector<uint32_t> indices)
      : vertices_(std::move(vertices)), indices_(std::move(indices)) {
    const auto shader = [this](GLenum kind, const char* text) {
      const GLuint id = glCreateShader(kind);
      glShaderSource(id, 1, &text, nullptr);
      glCompileShader(id);
      glAttachShader(program_, id);
    };
    // The factor 0.1 brings positions from -10 to 10 into the clip space of -1 to 1. Sprites
    // further out are submitted all the same.
    shader(GL_VERTEX_SHADER, R"(#version 300 es
        layout(location = 0) in vec2 position; layout(location = 1) in vec2 place;
        layout(location = 2) in vec4 color; layout(location = 3) in vec4 flash;
        out vec2 uv; out vec4 tint;
        void main() { gl_Position = vec4(position * 0.1, 0, 1); uv = place; tint = color + flash; })");
    shader(GL_FRAGMENT_SHADER, R"(#version 300 es
        precision mediump float; uniform sampler2D picture; in vec2 uv; in vec4 tint; out vec4 result;
        void main() { result = texture(picture, uv) * tint; })");
    glLinkProgram(program_);
    glGenBuffers(2, buffers_);
  }
  // Being callable, the object can be handed to seconds() like a lambda. It uploads both buffers
  // again in each call, as if the geometry were new in each frame.
  void operator()() {
    glUseProgram(program_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof vertices_[0]), vertices_.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices_.size() * 4), indices_.data(),
                 GL_STREAM_DRAW);
    size_t offset = 0;
    // Walks through the fields of engine::Vertex: two floats at byte 0, two at 8, four bytes at 16
    // and four at 20. The bytes are normalised, so 255 arrives as 1. A change to the layout of
    // engine::Vertex has to be repeated here and in the shader's locations.
    for (const auto& [index, size] : {std::pair{0u, 2}, {1u, 2}, {2u, 4}, {3u, 4}}) {
      const GLenum type = size == 2 ? GL_FLOAT : GL_UNSIGNED_BYTE;
      glEnableVertexAttribArray(index);
      glVertexAttribPointer(index, size, type, size == 4, sizeof vertices_[0], reinterpret_cast<void*>(offset));
      offset += size == 2 ? 8 : 4;
    }
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices_.size()), GL_UNSIGNED_INT, nullptr);
  }

 private:
  std::vector<engine::Vertex> vertices_;
  std::vector<uint32_t> indices_;
  GLuint program_ = glCreateProgram(), buffers_[2];
};

// The whole way of 5,000 sprites, from their components to the driver, beside the bare calls for the same triangles.
// `ratio` may be 1.5 at most.
void Submit5000Sprites(benchmark::State& state) {
  engine::App app({.content = base::gamePath("content")});
  auto& renderer = app.addSystem<engine::Renderer>(
      engine::Renderer::Options{.mode = engine::Renderer::Mode::Memory, .rasterise = false});
  engine::Object::create("camera").add<engine::Camera>().setSize(10);
  const char* const pictures[] = {"level/items/barrel", "level/items/grenade", "level/items/ember",
                                  "level/items/pistol"};
  std::vector<engine::Vertex> vertices;
  std::vector<uint32_t> indices;
  for (int i = 0; i < SPRITES; ++i) {
    auto& sprite = engine::Object::create("sprite").add<engine::Sprite>();
    sprite.setPicture(engine::Picture::get(pictures[i % 4]));
    // Makes a grid of 100 columns and 50 rows. Sprite 1,234 is in column 34 and row 12, so it lies
    // at x = 34 * 0.3 - 15 = -4.8 and y = 12 * 0.36 - 9 = -4.68.
    sprite.object().setPosition({static_cast<float>(i % 100) * 0.3f - 15, static_cast<float>(i / 100) * 0.36f - 9, 0});
    // The bounds depend on picture and position, so both have to be set before.
    const engine::Rect place = sprite.bounds(), uv = sprite.picture()->spot().uv;
    const auto first = static_cast<uint32_t>(vertices.size());
    // The corners run from the lower left to the lower right, upper right and upper left. The
    // lower ones take the larger v, as v grows downwards in the picture.
    vertices.push_back({place.min(), {uv.x, uv.y + uv.height}, ~0u});
    vertices.push_back({{place.x + place.width, place.y}, {uv.x + uv.width, uv.y + uv.height}, ~0u});
    vertices.push_back({place.max(), {uv.x + uv.width, uv.y}, ~0u});
    vertices.push_back({{place.x, place.y + place.height}, uv.min(), ~0u});
    // Two triangles share the corners 0 and 2. For the third sprite `first` is 8, which gives 8,
    // 9, 10 and 8, 10, 11.
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
  }
  BareCalls bare(std::move(vertices), std::move(indices));

  const auto seconds = [](auto&& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    // Waiting inside the timed span keeps commands of one side from being finished, and paid for,
    // in the time of the other.
    glFinish();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  };
  // Twenty rounds of both go unrecorded, so that work done on first use doesn't get into the
  // medians.
  for (int i = 0; i < 20; ++i) seconds([&] { renderer.onDraw(); }), seconds(bare);
  std::vector<double> ours, least;
  // The two sides alternate, so a slow spell of the machine is likely to hit both.
  for (auto each : state) {
    ours.push_back(seconds([&] { renderer.onDraw(); }));
    least.push_back(seconds(bare));
  }
  const auto middle = [](std::vector<double>& times) {
    // Only the middle element has to be in its sorted place. Of 400 times it is the one at index
    // 200, and single outliers don't move it. The list mustn't be empty, which the fixed number of
    // iterations ensures.
    std::nth_element(times.begin(), times.begin() + static_cast<ptrdiff_t>(times.size() / 2), times.end());
    return times[times.size() / 2];
  };
  state.counters["ours_ms"] = middle(ours) * 1000;
  state.counters["bare_ms"] = middle(least) * 1000;
  state.counters["ratio"] = middle(ours) / middle(least);
}
// The benchmark's own time covers both sides together, so the counters are what to read.
BENCHMARK(Submit5000Sprites)->Unit(benchmark::kMillisecond)->Iterations(400);

}  // namespace
