/*
 * Shows a text and tells the layout how much room it wants. Words and measurements are fetched
 * only when someone asks: changed() marks them stale, and layout() or preferredSize() renews them,
 * even on a const label, as the caches are mutable.
 */
#include "engine/ui/Label.h"

#include "engine/core/Type.h"
#include "engine/render/DrawList.h"
#include "engine/render/text/Font.h"

namespace engine {

void describe(Type<Label>& type) {
  type.base<Graphic>();
  type.field("text", &Label::text_);
  type.part(&Label::style_);
  type.field("shadow", &Label::shadow_);
  type.field("outline", &Label::outline_);
  type.field("outlineColor", &Label::outlineColor_);
}
static Registered<Label> registered;

constexpr float ROUNDING = 0.01f;  // 60.000004 units are 60

Label::Label() {
  color_ = TextPaint().color;
  touchable_ = false;
}

std::string Label::text() const {
  layout();
  return shown_;
}

void Label::setText(LocalText text) {
  // Only two plain texts are compared; a term on either side counts as a change.
  if (!text.isTerm() && !text_.isTerm() && text.source() == text_.source()) return;
  text_ = std::move(text);
  changed();
}

void Label::setFontSize(float size) {
  if (style_.size == size) return;
  style_.size = size;
  changed();
}

void Label::setAutoSize(bool automatic) {
  if (style_.autoSize == automatic) return;
  style_.autoSize = automatic;
  changed();
}

void Label::setStyle(const TextStyle& style) {
  if (style_ == style) return;
  style_ = style;
  changed();
}

void Label::changed() {
  stale_ = true;
  // -1 means not measured yet.
  oneLine_ = wrapWidth_ = -1;
  Layout::changed(rect());
}

void Label::wordsChanged() {
  // A stale label fetches its words at the next reading anyway.
  if (text_.isTerm() && !stale_ && text_.get() != shown_) changed();
}

const TextLayout& Label::layout() const {
  if (stale_) shown_ = text_.get();
  stale_ = false;
  // The rectangle is handed over each time, as its size can change without a call of changed().
  layout_.set(shown_, style_, rect().rect());
  return layout_;
}

int Label::characters() const { return layout().length(); }
Vec2 Label::textSize() const { return layout().size(); }
float Label::shownSize() const { return layout().fontSize() * object().place().axisY.length(); }

void Label::setNativeSize() {
  // Width first, because the height of a wrapped text depends on it.
  rect().setSize(Axis::Horizontal, preferredSize(Axis::Horizontal));
  rect().setSize(Axis::Vertical, preferredSize(Axis::Vertical));
}

float Label::preferredSize(Axis axis) const {
  if (stale_) shown_ = text_.get();
  stale_ = false;
  if (axis == Axis::Horizontal) {
    if (oneLine_ < 0) oneLine_ = std::ceil(TextLayout::measure(shown_, style_).x - ROUNDING);
    return oneLine_;
  }
  // Without wrapping the width does not matter, so one measurement under 0 serves until the next
  // change.
  const float width = style_.wrap ? rect().width() : 0;
  if (wrapWidth_ != width) {
    wrapWidth_ = width;
    wrapHeight_ = std::ceil(TextLayout::measure(shown_, style_, width).y - ROUNDING);
  }
  return wrapHeight_;
}

void Label::draw(DrawList& list) {
  TextPaint paint;
  paint.color = this->paint();
  paint.shadow = shadow_;
  // Shadow and outline fade along with the letters.
  paint.shadowColor.a *= paint.color.a;
  paint.outline = outline_;
  paint.outlineColor = outlineColor_.withAlpha(outlineColor_.a * paint.color.a);
  layout().draw(list, object().place(), paint, visible_);
}

}  // namespace engine
