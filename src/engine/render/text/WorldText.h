#pragma once

#include <string>

#include "engine/core/Texts.h"
#include "engine/render/Drawable.h"
#include "engine/render/text/TextLayout.h"

namespace engine {

// A text that stands in the level: signs, distances, scores. Sizes in hundredths of a world unit, like pictures.
//   WorldText: { text: '$signs/danger', size: 60, color: '#efe3cf', box: [300, 80] }
class WorldText : public Drawable {
 public:
  WorldText();
  std::string text() const { return text_.get(); }
  void setText(LocalText text) { text_ = std::move(text); }
  const TextStyle& style() const { return style_; }
  void setStyle(const TextStyle& style) { style_ = style; }
  const TextPaint& paint() const { return paint_; }
  void setPaint(const TextPaint& paint) { paint_ = paint; }
  Color color() const { return paint_.color; }
  void setColor(Color color) { paint_.color = color; }

  Rect bounds() const override;
  void draw(DrawList& list) override;

 private:
  friend void describe(Type<WorldText>& type);
  const TextLayout& layout() const;
  LocalText text_;
  TextStyle style_;
  TextPaint paint_;
  Vec2 box_;  // around the object's place; a width of 0 never wraps
  mutable TextLayout layout_;
};

}  // namespace engine
