#include "engine/render/Painter.h"

#include <epoxy/gl.h>

#include <array>
#include <cstddef>
#include <stdexcept>
#include <string>

#include "base/Random.h"
#include "engine/render/Portions.h"

namespace engine {
namespace {

constexpr const char* HEAD = "#version 300 es\nprecision highp float;\nprecision highp sampler2D;\n";

// A colour over the surface and another one over that are one colour: the work is done for each corner.
constexpr const char* CORNERS = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 flash;
uniform vec4 view;
uniform vec3 light;
uniform int glowCount;
uniform vec4 glows[8];  // centre, 1 / radius
uniform vec3 glowLights[8];
uniform vec4 overlay;
out vec2 uv;
out vec4 tint;
out vec4 over;
out float height;
void main() {
  gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
  uv = place;
  height = position.y;
  vec3 reached = light;
  for (int i = 0; i < glowCount; ++i) {
    vec2 way = (position - glows[i].xy) * glows[i].zw;
    reached += glowLights[i] * max(1.0 - dot(way, way), 0.0);
  }
  bool shines = color.a == 0.0;  // what is added to the scene needs no light
  tint = vec4(shines ? color.rgb : color.rgb * min(reached, 1.0), color.a);
  float kept = 1.0 - overlay.a;
  over = vec4(flash.rgb * kept + overlay.rgb, (1.0 - flash.a) * kept);
}
)";

constexpr const char* PLAIN = R"(
uniform sampler2D picture;
#ifdef EVEN
uniform vec4 evenTint;
#endif
in vec2 uv;
in vec4 tint;
in vec4 over;
out vec4 result;
void main() {
  vec4 color = texture(picture, uv);
#ifdef EVEN
  color *= evenTint;
#elif defined(TINTED)
  color = max(color * tint, vec4(0.0));  // see Portions.h
#elif !defined(BARE)
  color *= tint;
  color.rgb = color.rgb * over.a + over.rgb * color.a;
#endif
  result = color;
}
)";

// The grain sits on the picture, so that it moves with limbs and doesn't crawl over them.
constexpr const char* DISSOLVE = R"(
uniform sampler2D picture;
uniform sampler2D noise;
uniform vec4 line;  // height, direction, spread
uniform vec4 edgeColor;
in vec2 uv;
in vec4 tint;
in vec4 over;
in float height;
out vec4 result;
void main() {
  vec4 color = texture(picture, uv) * tint;
  float grain = texture(noise, uv * vec2(textureSize(picture, 0)) / 160.0).r;
  float left = grain * line.z - (height - line.x) * line.y;
  if (left < 0.0) discard;
  color.rgb = color.rgb * over.a + over.rgb * color.a;
  float edge = clamp(1.7 - left * 6.0, 0.0, 1.0) * edgeColor.a;
  result = vec4(mix(color.rgb, edgeColor.rgb * color.a, edge), color.a);
}
)";

uint32_t compile(GLenum kind, const char* defines, const char* text) {
  const uint32_t shader = glCreateShader(kind);
  const char* const parts[] = {HEAD, defines, text};
  glShaderSource(shader, 3, parts, nullptr);
  glCompileShader(shader);
  return shader;
}

// Smooth grain that repeats without a seam, its values spread evenly from 0 to 1.
uint32_t makeNoise() {
  constexpr int SIDE = 64;
  base::MersenneTwister random(7);
  std::vector<float> grain(SIDE * SIDE, 0.0f);
  for (const int cells : {8, 16, 32}) {
    std::vector<float> lattice(static_cast<size_t>(cells) * static_cast<size_t>(cells));
    for (float& value : lattice) value = random.range(0.0f, 1.0f);
    const auto at = [&](int x, int y) { return lattice[static_cast<size_t>(y % cells * cells + x % cells)]; };
    const auto ease = [](float t) { return t * t * (3 - 2 * t); };
    for (int y = 0; y < SIDE; ++y) {
      for (int x = 0; x < SIDE; ++x) {
        const int step = SIDE / cells, cellX = x / step, cellY = y / step;
        const float u = ease(static_cast<float>(x % step) / static_cast<float>(step));
        const float v = ease(static_cast<float>(y % step) / static_cast<float>(step));
        grain[static_cast<size_t>(y * SIDE + x)] += lerp(lerp(at(cellX, cellY), at(cellX + 1, cellY), u),
                                                         lerp(at(cellX, cellY + 1), at(cellX + 1, cellY + 1), u), v) /
                                                    static_cast<float>(cells);
      }
    }
  }
  std::vector<float> sorted = grain;
  std::sort(sorted.begin(), sorted.end());
  std::vector<uint8_t> pixels(grain.size());
  for (size_t i = 0; i < grain.size(); ++i) {
    const auto rank = std::lower_bound(sorted.begin(), sorted.end(), grain[i]) - sorted.begin();
    pixels[i] = static_cast<uint8_t>(rank * 255 / static_cast<ptrdiff_t>(sorted.size()));
  }
  uint32_t texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, SIDE, SIDE, 0, GL_RED, GL_UNSIGNED_BYTE, pixels.data());
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  return texture;
}

}  // namespace

Painter::Painter()
    : bare_(link(PLAIN, "#define BARE\n")),
      even_(link(PLAIN, "#define EVEN\n")),
      tinted_(link(PLAIN, "#define TINTED\n")),
      plain_(link(PLAIN)),
      dissolve_(link(DISSOLVE)),
      white_(1, 1, Texture::Format::Color, Texture::Filter::Linear, std::array<uint8_t, 4>{255, 255, 255, 255}),
      noise_(makeNoise()) {
  glGenBuffers(1, &vertices_);
  glGenBuffers(1, &indices_);
}

Painter::~Painter() {
  useMemory(0, 0);
  const uint32_t buffers[] = {vertices_, indices_};
  glDeleteTextures(1, &noise_);
  glDeleteBuffers(2, buffers);
  for (const Program* program : {&bare_, &even_, &tinted_, &plain_, &dissolve_}) glDeleteProgram(program->id);
}

Painter::Program Painter::link(const char* surface, const char* defines) {
  const uint32_t corners = compile(GL_VERTEX_SHADER, "", CORNERS);
  const uint32_t pixels = compile(GL_FRAGMENT_SHADER, defines, surface);
  const uint32_t id = glCreateProgram();
  glAttachShader(id, corners);
  glAttachShader(id, pixels);
  glLinkProgram(id);
  glDeleteShader(corners);
  glDeleteShader(pixels);
  GLint linked = 0;
  glGetProgramiv(id, GL_LINK_STATUS, &linked);
  if (!linked) {
    std::string log(2000, '\0');
    glGetProgramInfoLog(id, static_cast<GLsizei>(log.size()), nullptr, log.data());
    throw std::runtime_error("the graphics driver refused a program: " + log);
  }
  glUseProgram(id);
  glUniform1i(glGetUniformLocation(id, "noise"), 1);
  return {id,
          glGetUniformLocation(id, "view"),
          glGetUniformLocation(id, "light"),
          glGetUniformLocation(id, "glowCount"),
          glGetUniformLocation(id, "glows"),
          glGetUniformLocation(id, "glowLights"),
          glGetUniformLocation(id, "overlay"),
          glGetUniformLocation(id, "line"),
          glGetUniformLocation(id, "edgeColor"),
          glGetUniformLocation(id, "evenTint")};
}

const Painter::Program& Painter::programFor(const DrawList::State::Batch& batch, const Look& look,
                                            const DrawList::State::Pass& pass) const {
  if (look.dissolves) return dissolve_;
  if (batch.flashes || look.overlay.a > 0) return plain_;
  if (batch.commonTint != batch.allTints || (look.reached && !pass.glows.empty())) return tinted_;
  return batch.commonTint != ~0u || look.light != Vec3(1, 1, 1) ? even_ : bare_;
}

void Painter::use(const Program& program, const Look& look, const DrawList::State::Pass& pass) {
  const Rect& view = pass.view;
  const float x = 2 / view.width, y = 2 / view.height;
  const Color &over = look.overlay, &edge = look.dissolveColor;
  glUseProgram(program.id);
  glUniform4f(program.view, x, y, -view.x * x - 1, -view.y * y - 1);
  glUniform3f(program.light, look.light.x, look.light.y, look.light.z);
  const int glows = look.reached ? static_cast<int>(pass.glows.size()) : 0;
  glUniform1i(program.glowCount, glows);
  if (glows > 0) {
    float places[DrawList::State::MOST_GLOWS * 4], lights[DrawList::State::MOST_GLOWS * 3];
    float *place = places, *light = lights;
    for (const DrawList::State::Glow& glow : pass.glows) {
      for (const float each : {glow.centre.x, glow.centre.y, 1 / glow.radius.x, 1 / glow.radius.y}) *place++ = each;
      for (const float each : {glow.light.x, glow.light.y, glow.light.z}) *light++ = each;
    }
    glUniform4fv(program.glows, glows, places);
    glUniform3fv(program.glowLights, glows, lights);
  }
  glUniform4f(program.overlay, over.r, over.g, over.b, over.a);
  if (!look.dissolves) return;
  glUniform4f(program.line, look.dissolveHeight, look.dissolveDirection, look.dissolveSpread, 0);
  glUniform4f(program.color, edge.r, edge.g, edge.b, edge.a);
}

void Painter::tintEvenly(uint32_t tint, const Vec3& light) const {
  const auto part = [tint](int shift, float light) {
    const auto value = static_cast<float>(tint >> shift & 255);
    return std::min((value + 0.2f) / 255 * light, 1.0f);  // a driver that turns it back must not lose a step
  };
  const bool shines = tint >> 24 == 0;
  const Vec3 reached = shines ? Vec3(1, 1, 1) : light;
  glUniform4f(even_.tint, part(0, reached.x), part(8, reached.y), part(16, reached.z), part(24, 1));
}

void Painter::paint(const DrawList::State& frame) {
  glBindFramebuffer(GL_FRAMEBUFFER, memory_);
  glBindBuffer(GL_ARRAY_BUFFER, vertices_);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(frame.vertices.size() * sizeof(Vertex)), frame.vertices.data(),
               GL_STREAM_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(frame.indices.size() * sizeof(uint32_t)),
               frame.indices.data(), GL_STREAM_DRAW);
  const auto part = [](GLuint index, GLint size, GLenum type, size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                          reinterpret_cast<const void*>(offset));
  };
  part(0, 2, GL_FLOAT, offsetof(Vertex, position));
  part(1, 2, GL_FLOAT, offsetof(Vertex, uv));
  part(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
  part(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, flash));
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, noise_);
  glActiveTexture(GL_TEXTURE0);
  glEnable(GL_SCISSOR_TEST);
  glEnable(GL_BLEND);

  for (size_t p = 0; p < frame.passes.size(); ++p) {
    const DrawList::State::Pass& pass = frame.passes[p];
    const PixelRect& target = pass.target;
    glViewport(target.x, target.y, target.width, target.height);
    if (pass.clears) {
      glScissor(target.x, target.y, target.width, target.height);
      glClearColor(pass.background.r, pass.background.g, pass.background.b, 1);
      glClear(GL_COLOR_BUFFER_BIT);
    }
    const size_t end = p + 1 < frame.passes.size() ? frame.passes[p + 1].firstBatch : frame.batches.size();
    Portions portions(pass);
    const DrawList::State::Batch* last = nullptr;
    const Program* inUse = nullptr;
    for (size_t i = pass.firstBatch; i < end; ++i) {
      const DrawList::State::Batch& batch = frame.batches[i];
      if (batch.count == 0) continue;
      const Look& look = frame.looks[batch.look];
      const Program& program = programFor(batch, look, pass);
      if (&program != inUse || last->look != batch.look) use(program, look, pass);
      if (&program == &even_) tintEvenly(batch.commonTint, look.light);
      inUse = &program;
      if (!last || last->texture != batch.texture) glBindTexture(GL_TEXTURE_2D, batch.texture);
      if (!last || last->clip != batch.clip) {
        glScissor(batch.clip.x, batch.clip.y, batch.clip.width, batch.clip.height);
      }
      if (!last || last->multiply != batch.multiply) {
        glBlendFunc(batch.multiply ? GL_DST_COLOR : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
      }
      if (!last || last->solid != batch.solid) batch.solid ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
      portions.draw(batch);
      last = &batch;
    }
  }
}

void Painter::useMemory(int width, int height) {
  if (memory_) {
    glDeleteFramebuffers(1, &memory_);
    glDeleteTextures(1, &memoryPixels_);
    memory_ = memoryPixels_ = 0;
  }
  if (width <= 0 || height <= 0) return;
  memoryWidth_ = width;
  memoryHeight_ = height;
  glGenTextures(1, &memoryPixels_);
  glBindTexture(GL_TEXTURE_2D, memoryPixels_);
  Texture::allocateColors(width, height);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glGenFramebuffers(1, &memory_);
  glBindFramebuffer(GL_FRAMEBUFFER, memory_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, memoryPixels_, 0);
}

Pixels Painter::readMemory() const {
  Pixels pixels(memoryWidth_, memoryHeight_);
  glBindFramebuffer(GL_FRAMEBUFFER, memory_);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data.get());
  for (int y = 0; y < pixels.height / 2; ++y) {  // the driver's rows go up
    std::swap_ranges(pixels.row(y), pixels.row(y) + pixels.width, pixels.row(pixels.height - 1 - y));
  }
  return pixels;
}

}  // namespace engine
