#include "engine/render/Portions.h"

#include <epoxy/gl.h>

#include "engine/render/GraphicsContext.h"

namespace engine {

constexpr float WORTH_IT = 50000;      // pixels
constexpr size_t MOST_INDICES = 1020;  // whole rectangles

Portions::Portions(const DrawList::State::Pass& pass)
    : pixels_(static_cast<float>(pass.target.width) / pass.view.width * static_cast<float>(pass.target.height) /
              pass.view.height) {
  begin();
}

void Portions::begin() {
  if (GraphicsContext::drawsOnProcessor()) glFlush();
  upright_ = 0;
  leans_ = false;
}

void Portions::draw(const DrawList::State::Batch& batch) {
  const float area = batch.area * pixels_;
  if (batch.leans ? upright_ > WORTH_IT : leans_ && area > WORTH_IT) begin();
  upright_ += area;
  leans_ |= batch.leans;
  const size_t most = GraphicsContext::drawsOnProcessor() ? MOST_INDICES : batch.count;
  for (size_t i = 0; i < batch.count; i += most) {
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(std::min(most, batch.count - i)), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>((batch.firstIndex + i) * sizeof(uint32_t)));
  }
}

}  // namespace engine
