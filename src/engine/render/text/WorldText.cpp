/*
 * Lays out one piece of text in its box, measures it and draws it in the world. The setters just
 * store values; bounds and draw both go through layout(), which passes the current text, style and
 * box to the one kept TextLayout before it is used.
 */
#include "engine/render/text/WorldText.h"

#include "engine/core/Type.h"

namespace engine {

namespace {
constexpr float UNIT = 0.01f;  // of the text, in the world
}

void describe(Type<WorldText>& type) {
  type.base<Drawable>();
  type.field("text", &WorldText::text_);
  type.field("box", &WorldText::box_);
  type.part(&WorldText::style_);
  type.part(&WorldText::paint_);
}
static Registered<WorldText> registered;

WorldText::WorldText() { paint_.onPixels = false; }

const TextLayout& WorldText::layout() const {
  layout_.set(text_.get(), style_, Rect::around({}, box_));
  return layout_;
}

Rect WorldText::bounds() const {
  const Rect text = layout().bounds();
  const float more = layout_.fontSize() / 2;  // letters, shadow and outline reach beyond their lines
  const Affine& place = object().place();
  Rect result{place.origin.x, place.origin.y, 0, 0};
  bool first = true;
  // All four corners are turned with the object, since a tilted box can have its extremes at any
  // of them.
  for (const Vec2 corner : {Vec2{text.x - more, text.y - more}, Vec2{text.x - more, text.max().y + more},
                            Vec2{text.max().x + more, text.y - more}, Vec2{text.max().x + more, text.max().y + more}}) {
    const Vec2 at = place.apply(corner * UNIT);
    result = first ? Rect{at.x, at.y, 0, 0} : result.united({at.x, at.y, 0, 0});
    first = false;
  }
  return result;
}

void WorldText::draw(DrawList& list) {
  // A copy, so that the fading of shadow and outline with the letters doesn't pile up in paint_
  // from draw to draw.
  TextPaint paint = paint_;
  paint.shadowColor.a *= paint.color.a;
  paint.outlineColor.a *= paint.color.a;
  layout().draw(list, object().place() * Affine{{UNIT, 0, 0}, {0, UNIT, 0}, {0, 0, 1}, {}}, paint);
}

}  // namespace engine
