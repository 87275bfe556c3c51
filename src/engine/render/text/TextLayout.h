#pragma once

#include <climits>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

class DrawList;
class Face;
class Font;
class Picture;
template <class T>
class Type;

enum class TextAlign : uint8_t { Left, Center, Right };
enum class TextEdge : uint8_t { Top, Middle, Bottom };

// What decides where the letters of a text stand. Sizes are in units of the interface (a level has 100 to a world
// unit).
struct TextStyle {
  Font* font = nullptr;  // none: that of running text
  float size = 48;
  bool autoSize = false;  // instead of `size`, the largest one from leastSize to mostSize with which the text fits
  float leastSize = 24, mostSize = 96;
  TextAlign align = TextAlign::Center;
  TextEdge edge = TextEdge::Middle;  // capital letters of the lines stand exactly in the middle of the box
  bool wrap = true;                  // at the box's width
  // Reads <size=58>, <size=0.4> (below 1: a share of the text's size), <color=#F277DA>, <sprite=3> and their ends.
  // Other tags show as they stand. Off: every tag does.
  bool rich = true;
  float lineHeight = 1.2f;  // from line to line, in sizes

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// In content its fields stand among those of the object that shows the text: type.part(&Label::style_).
void describe(Type<TextStyle>& type);

// How it is coloured; may change with every frame. To fade a text, fade all its colours.
struct TextPaint {
  Color color = Color::hex(0xefe3cf);
  bool shadow = true;  // straight below: a twentieth of the size, at least 4 units
  Color shadowColor = Color::hex(0x1b1326);
  float outline = 0;  // width in units
  Color outlineColor = Color::hex(0x1b1326);
  bool onPixels = true;  // letters stand on whole pixels and are sharpest; off for a text that moves with the level
};

void describe(Type<TextPaint>& type);

// A text with a place for each of its letters. Needs no graphics context until it is drawn.
class TextLayout {
 public:
  // Cheap when nothing changed. The box is in the units of the style, y up; a width of 0 never wraps.
  void set(std::string_view text, const TextStyle& style, const Rect& box);

  Vec2 size() const { return size_; }           // the room that the text takes
  Rect bounds() const;                          // where it stands
  float fontSize() const { return fontSize_; }  // the one that was chosen
  int lines() const { return lines_; }
  // Characters that show, spaces included, as 16-bit units; a picture counts as one, tags don't count.
  int length() const { return length_; }

  // `place` carries units onto the world. Shows the first `visible` characters only; the others keep their room.
  void draw(DrawList& list, const Affine& place, const TextPaint& paint, int visible = INT_MAX) const;

  // The room that a text takes when it wraps at this width; 0: as wide as it is.
  static Vec2 measure(std::string_view text, const TextStyle& style, float width = 0);

 private:
  friend class TextLayouter;
  struct Glyph {
    Face* face = nullptr;  // none: a picture
    Picture* picture = nullptr;
    uint32_t glyph = 0;
    uint16_t color = 0;  // in colors_; 0 is the paint's
    int unit = 0;        // the character that it belongs to
    Vec2 position;       // of its origin on the baseline, from the box's lower left corner
    float size = 0;      // of a picture: its height
  };
  std::string text_;
  TextStyle style_;
  Rect box_;
  std::vector<Glyph> glyphs_;
  std::vector<Color> colors_;
  Vec2 size_, corner_;
  float fontSize_ = 0;
  int lines_ = 0, length_ = 0;
  bool laidOut_ = false;
};

}  // namespace engine
