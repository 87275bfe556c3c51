#pragma once

#include <climits>

#include "engine/core/Texts.h"
#include "engine/render/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

// A text. In short: `text: '$ui/yes'` and `textSize: 96`, on the object itself or on one with a label below it, like a
// button.
class Label : public Graphic, public ILayoutElement {
 public:
  Label();

  std::string text() const;
  void setText(LocalText text);
  template <class... Args>
  void format(std::string_view pattern, const Args&... values) {  // "{0:N0}"
    setText(engine::format(pattern, values...));
  }

  float fontSize() const { return style_.size; }
  void setFontSize(float size);
  bool isAutoSize() const { return style_.autoSize; }  // as large as the rectangle allows
  void setAutoSize(bool automatic);
  const TextStyle& style() const { return style_; }
  void setStyle(const TextStyle& style);

  // How many characters show; the others keep their room.
  int visibleCharacters() const { return visible_; }
  void setVisibleCharacters(int count) { visible_ = count; }
  int characters() const;   // all of them, tags aside
  Vec2 textSize() const;    // the room that the text takes in its rectangle
  float shownSize() const;  // of its letters, in units of the screen
  void setNativeSize();     // the rectangle's size becomes that of the text

  void draw(DrawList& list) override;
  float minSize(Axis) const override { return 0; }
  float preferredSize(Axis axis) const override;

 private:
  friend class RectReader;
  friend class Ui;
  friend void describe(Type<Label>& type);
  const TextLayout& layout() const;
  void changed();  // the text or its style
  void wordsChanged();

  LocalText text_;
  TextStyle style_;
  bool shadow_ = true;
  float outline_ = 0;
  Color outlineColor_ = TextPaint().outlineColor;
  int visible_ = INT_MAX;
  mutable std::string shown_;
  mutable bool stale_ = true;  // shown_ and the two below
  mutable float oneLine_ = -1, wrapWidth_ = -1, wrapHeight_ = 0;
  mutable TextLayout layout_;
};

}  // namespace engine
