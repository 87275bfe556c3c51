#include "engine/core/Type.h"
#include "engine/render/text/Font.h"
#include "engine/render/text/TextLayout.h"

namespace engine {

void describe(Enum<TextAlign>& names) {
  names.value("left", TextAlign::Left).value("center", TextAlign::Center).value("right", TextAlign::Right);
}
void describe(Enum<TextEdge>& names) {
  names.value("top", TextEdge::Top).value("middle", TextEdge::Middle).value("bottom", TextEdge::Bottom);
}

void describe(Type<TextStyle>& type) {
  type.field("font", &TextStyle::font);
  type.field("size", &TextStyle::size);
  type.field("autoSize", &TextStyle::autoSize);
  type.field("leastSize", &TextStyle::leastSize);
  type.field("mostSize", &TextStyle::mostSize);
  type.field("align", &TextStyle::align);
  type.field("edge", &TextStyle::edge);
  type.field("wrap", &TextStyle::wrap);
  type.field("rich", &TextStyle::rich);
  type.field("lineHeight", &TextStyle::lineHeight);
}

void describe(Type<TextPaint>& type) {
  type.field("color", &TextPaint::color);
  type.field("shadow", &TextPaint::shadow);
  type.field("shadowColor", &TextPaint::shadowColor);
  type.field("outline", &TextPaint::outline);
  type.field("outlineColor", &TextPaint::outlineColor);
}

}  // namespace engine
