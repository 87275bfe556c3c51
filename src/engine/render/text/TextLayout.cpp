#include "engine/render/text/TextLayout.h"

#include <fribidi.h>
#include <hb.h>

#include <span>

#include "engine/core/Unicode.h"
#include "engine/render/DrawList.h"
#include "engine/render/Picture.h"
#include "engine/render/text/Face.h"
#include "engine/render/text/Font.h"
#include "engine/render/text/GlyphStore.h"
#include "engine/render/text/RichText.h"

namespace engine {

namespace {

constexpr float PICTURE_HEIGHT = 1.2f;  // of pictures among letters, in sizes

bool isIdeograph(uint32_t c) {  // scripts that break a line between any two characters
  return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) ||
         (c >= 0x20000 && c < 0x40000);
}
bool mayBreakAt(uint32_t c) { return c != 0xA0 && c != 0x202F && isWhiteSpace(c); }  // not at no-break spaces

}  // namespace

// Shapes a text once, in sizes of its own, and then fits it into a width as often as needed.
class TextLayouter {
 public:
  TextLayouter(std::string_view text, const TextStyle& style)
      : style_(style),
        font_(style.font ? *style.font : *Font::text()),
        rich_(text, style.autoSize ? style.mostSize : style.size, style.rich) {
    std::vector<uint32_t> codes;
    for (const RichText::Character& character : rich_.characters) {
      if (!character.picture && !isWhiteSpace(character.code)) codes.push_back(character.code);
    }
    face_ = font_.faceFor(codes);
    findLevels();
    shapeAll();
  }

  // Breaks the lines for a width in sizes of the text; infinity never breaks.
  void wrap(float width) {
    lines_.assign(1, Line());
    brokenWords_ = 0;
    for (size_t i = 0; i < words_.size(); ++i) {
      const Word& word = words_[i];
      if (lines_.back().width > 0 && lines_.back().room + word.width > width) lines_.emplace_back();
      if (word.width > width) {
        breakWord(word, width);
      } else {
        add(word);
      }
      if (word.endsLine) lines_.emplace_back();
    }
    textWidth_ = 0;
    textHeight_ = 0;
    for (const Line& line : lines_) {
      textWidth_ = std::max(textWidth_, line.width);
      textHeight_ += line.size * style_.lineHeight;
    }
  }

  bool fits(float size, Vec2 box) {
    wrap(widthFor(size, box));
    return !brokenWords_ && (box.x <= 0 || textWidth_ * size <= box.x + 0.01f) &&
           (box.y <= 0 || textHeight_ * size <= box.y + 0.01f);
  }

  float chooseSize(Vec2 box) {
    if (!style_.autoSize) return style_.size;
    if (fits(style_.mostSize, box)) return style_.mostSize;
    int low = 0, high = static_cast<int>((style_.mostSize - style_.leastSize) * 2);  // half units above the least
    while (high - low > 1) {
      const int middle = (low + high) / 2;
      (fits(style_.leastSize + static_cast<float>(middle) / 2, box) ? low : high) = middle;
    }
    return style_.leastSize + static_cast<float>(low) / 2;
  }

  void layOut(TextLayout& out, Vec2 box) {
    const float size = chooseSize(box);
    wrap(widthFor(size, box));
    out.fontSize_ = size;
    out.colors_ = rich_.colors;
    out.length_ = rich_.length;
    out.glyphs_.clear();
    const bool empty = rich_.characters.empty();
    out.lines_ = empty ? 0 : static_cast<int>(lines_.size());
    out.size_ = empty ? Vec2() : Vec2{textWidth_, textHeight_} * size;
    const float free = box.y - out.size_.y;
    const float below = style_.edge == TextEdge::Top ? free : style_.edge == TextEdge::Middle ? free / 2 : 0;
    const float share = style_.align == TextAlign::Left ? 0 : style_.align == TextAlign::Center ? 0.5f : 1;
    out.corner_ = {(box.x - out.size_.x) * share, below};

    float top = below + out.size_.y;
    for (const Line& line : lines_) {
      const float height = line.size * style_.lineHeight * size;
      const float baseline = top - height / 2 - font_.capHeight() * line.size * size / 2;
      place(line, {(box.x - line.width * size) * share, baseline}, size, out.glyphs_);
      top -= height;
    }
  }

 private:
  using Glyph = TextLayout::Glyph;
  struct Shape : Glyph {  // its position is an offset from where the pen is
    float advance = 0;    // of the pen
    int level = 0;        // odd ones read to the left, each within the one below it
  };
  struct Word {
    size_t first = 0, end = 0;  // in shapes_
    float width = 0;
    float blanks = 0;  // behind it
    float size = 1;    // of its largest letter
    bool endsLine = false;
  };
  struct Line {
    bool isEmpty = true;
    size_t first = 0, end = 0;  // in shapes_, without the blanks at its end
    float width = 0;            // of these
    float room = 0;             // with the blanks
    float size = 1;
  };

  float widthFor(float size, Vec2 box) const {
    constexpr float ROUNDING = 1e-4f;  // a box as wide as the text was measured holds it
    return style_.wrap && box.x > 0 ? box.x / size * (1 + ROUNDING) : INFINITY;
  }

  void add(const Word& word) {
    Line& line = lines_.back();
    line.size = line.isEmpty ? word.size : std::max(line.size, word.size);
    if (std::exchange(line.isEmpty, false)) line.first = word.first;
    line.end = word.end;
    if (word.width > 0) line.width = line.room + word.width;
    line.room += word.width + word.blanks;
  }

  // A word that is longer than a line goes on in the next one.
  void breakWord(const Word& word, float width) {
    ++brokenWords_;
    Word part = word;
    part.end = part.first;
    part.width = part.blanks = 0;
    for (; part.end < word.end; ++part.end) {
      const Shape& next = shapes_[part.end];
      const bool starts = part.end == word.first || next.unit != shapes_[part.end - 1].unit;
      if (starts && part.end > part.first && part.width + next.advance > width) {
        add(part);
        lines_.emplace_back();
        part.first = part.end;
        part.width = 0;
      }
      part.width += next.advance;
    }
    part.blanks = word.blanks;
    add(part);
  }

  void place(const Line& line, Vec2 origin, float size, std::vector<Glyph>& out) const {
    const std::span shapes = std::span(shapes_).subspan(line.first, line.end - line.first);
    std::vector<Shape> row(shapes.begin(), shapes.end());
    turnRound(row);
    float x = 0;
    for (const Shape& shape : row) {
      if (shape.face || shape.picture) {
        Glyph& glyph = out.emplace_back(shape);
        glyph.position = origin + (glyph.position + Vec2{x, 0}) * size;
        glyph.size *= size;
      }
      x += shape.advance;
    }
  }

  // From the order in which a line is read to that in which it stands, from the left.
  static void turnRound(std::vector<Shape>& row) {
    int level = 0;
    for (const Shape& shape : row) level = std::max(level, shape.level);
    for (; level > 0; --level) {
      const auto isInside = [level](const Shape& shape) { return shape.level >= level; };
      for (auto from = row.begin(); (from = std::find_if(from, row.end(), isInside)) != row.end();) {
        const auto to = std::find_if_not(from, row.end(), isInside);
        std::reverse(from, to);
        from = to;
      }
    }
  }

  // Which characters read to the left, and which parts among them to the right, as numbers do.
  void findLevels() {
    std::vector<FriBidiChar> codes;
    for (const RichText::Character& character : rich_.characters) codes.push_back(character.code);
    levels_.resize(codes.size());
    for (size_t at = 0, end = 0; at < codes.size(); at = ++end) {
      while (end < codes.size() && codes[end] != '\n') ++end;
      FriBidiParType direction = FRIBIDI_PAR_ON;  // that of its first letter
      fribidi_log2vis(&codes[at], static_cast<int>(end - at), &direction, nullptr, nullptr, nullptr, &levels_[at]);
    }
  }

  void shapeAll() {
    const auto& characters = rich_.characters;
    for (size_t at = 0; at < characters.size();) {
      size_t end = at;
      while (end < characters.size() && !mayBreakAt(characters[end].code) &&
             !(end > at && (isIdeograph(characters[end].code) || isIdeograph(characters[end - 1].code)))) {
        ++end;
      }
      const size_t blanks = end;
      while (end < characters.size() && mayBreakAt(characters[end].code) && characters[end].code != '\n') ++end;
      Word word;
      word.first = shapes_.size();
      word.size = 0;
      word.width = shape(at, blanks, word);
      word.end = shapes_.size();
      word.blanks = shape(blanks, end, word);
      shapes_.resize(word.end);
      if (end > blanks) {  // these take room and show nothing
        Shape& gap = shapes_.emplace_back();
        gap.advance = word.blanks;
        gap.level = levels_[blanks];
      }
      word.endsLine = end < characters.size() && characters[end].code == '\n';
      if (word.endsLine) word.size = std::max(word.size, characters[end++].size);
      words_.push_back(word);
      at = end;
    }
  }

  // Shapes characters of one word; returns their width.
  float shape(size_t from, size_t to, Word& word) {
    float width = 0;
    const auto& characters = rich_.characters;
    while (from < to) {
      const RichText::Character& first = characters[from];
      word.size = std::max(word.size, first.size);
      if (first.picture) {
        width += addPicture(from++);
        continue;
      }
      Face* face = font_.faceFor(first.code, face_);
      size_t end = from + 1;
      while (end < to && !characters[end].picture && characters[end].size == first.size &&
             levels_[end] == levels_[from] && font_.faceFor(characters[end].code, face) == face) {
        ++end;
      }
      if (face) width += shapeRun(*face, from, end);
      from = end;
    }
    return width;
  }

  float addPicture(size_t at) {
    const RichText::Character& character = rich_.characters[at];
    const Vec2 full = character.picture->size();
    const float height = PICTURE_HEIGHT * character.size;
    const float width = full.y > 0 ? height * full.x / full.y : height;
    Shape& shape = shapes_.emplace_back();
    shape.picture = character.picture;
    shape.size = height;
    shape.unit = character.unit;
    shape.position = {0, (font_.capHeight() * character.size - height) / 2};
    shape.advance = width;
    shape.level = levels_[at];
    return width;
  }

  float shapeRun(Face& face, size_t from, size_t to) {
    const bool isToTheLeft = levels_[from] % 2;
    hb_buffer_t* buffer = hb_buffer_create();
    for (size_t i = from; i < to; ++i) {
      hb_buffer_add(buffer, rich_.characters[i].code, static_cast<unsigned>(i));
    }
    hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_buffer_set_direction(buffer, isToTheLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    hb_feature_t single{HB_TAG('l', 'i', 'g', 'a'), 0, 0, UINT_MAX};  // texts appear letter by letter
    hb_shape(face.shaper(), buffer, &single, 1);
    if (isToTheLeft) hb_buffer_reverse(buffer);  // lines are turned round when they are whole
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    const float size = rich_.characters[from].size, scale = size / face.unitsPerEm();
    float width = 0;
    for (unsigned i = 0; i < count; ++i) {
      const RichText::Character& character = rich_.characters[infos[i].cluster];
      Shape& shape = shapes_.emplace_back();
      shape.face = &face;
      shape.glyph = infos[i].codepoint;
      shape.color = character.color;
      shape.unit = character.unit;
      shape.size = size;
      shape.position =
          Vec2{static_cast<float>(positions[i].x_offset), static_cast<float>(positions[i].y_offset)} * scale;
      shape.advance = static_cast<float>(positions[i].x_advance) * scale;
      shape.level = levels_[from];
      width += shape.advance;
    }
    hb_buffer_destroy(buffer);
    return width;
  }

  const TextStyle& style_;
  const Font& font_;
  RichText rich_;
  Face* face_ = nullptr;
  std::vector<FriBidiLevel> levels_;  // of the characters
  std::vector<Shape> shapes_;         // in the order in which they are read
  std::vector<Word> words_;
  std::vector<Line> lines_;
  float textWidth_ = 0, textHeight_ = 0;
  int brokenWords_ = 0;
};

void TextLayout::set(std::string_view text, const TextStyle& style, const Rect& box) {
  if (laidOut_ && text == text_ && style == style_ && box.size() == box_.size()) {
    box_ = box;
    return;
  }
  text_ = text;
  style_ = style;
  box_ = box;
  laidOut_ = true;
  TextLayouter(text_, style_).layOut(*this, box.size());
}

Rect TextLayout::bounds() const { return {box_.x + corner_.x, box_.y + corner_.y, size_.x, size_.y}; }

Vec2 TextLayout::measure(std::string_view text, const TextStyle& style, float width) {
  TextLayout layout;
  layout.set(text, style, {0, 0, width, 0});
  return layout.size_;
}

namespace {

// Stands glyphs on the pixels of the window.
class Pen {
 public:
  Pen(DrawList& list, const Affine& place, bool onPixels) : list_(list), place_(place) {
    const float x = place.axisX.xy().length(), y = place.axisY.xy().length();
    perUnit_ = std::max(x, y) * list.pixelsPerUnit();
    upright_ = onPixels && place.axisX.y == 0 && place.axisY.x == 0 && place.axisX.x > 0 && place.axisY.y > 0 &&
               std::abs(x - y) < 0.01f * y;
  }
  float perUnit() const { return perUnit_; }  // pixels

  // `drop`: how far below its place, in units.
  void draw(const Face& face, uint32_t index, Vec2 origin, float size, float outline, float drop, Color color) {
    GlyphStore::Wanted wanted;
    wanted.face = &face;
    wanted.glyph = index;
    wanted.size = GlyphStore::sizeNear(size * perUnit_);
    wanted.outline = std::round(outline * perUnit_ * 4) / 4;
    if (upright_) {
      const bool small = wanted.size < SMALL;
      wanted.fitted = small;
      Vec2 pixel = list_.toPixels(place_.apply(origin));
      pixel.y = std::round(pixel.y);
      if (drop > 0) pixel.y -= std::max(1.0f, std::round(drop * perUnit_));
      if (small) {
        const float quarters = std::round(pixel.x * 4);
        pixel.x = std::floor(quarters / 4);
        wanted.shift = static_cast<int>(quarters - pixel.x * 4);
      }
      const GlyphStore::Image& image = GlyphStore::get().image(wanted);
      if (!image.texture) return;
      // Large letters take exactly their size: they may grow in steps too small to see.
      const float stretch = small ? 1 : size * perUnit_ / wanted.size;
      const Vec2 low = list_.fromPixels(pixel + Vec2{image.corner.x, image.corner.y - image.size.y} * stretch);
      const Vec2 high = list_.fromPixels(pixel + Vec2{image.corner.x + image.size.x, image.corner.y} * stretch);
      list_.quad(image.texture, {low, {high.x, low.y}, high, {low.x, high.y}}, image.uv, color);
      return;
    }
    const GlyphStore::Image& image = GlyphStore::get().image(wanted);
    if (!image.texture) return;
    const float unit = size / wanted.size;  // of a pixel of the image
    const Vec2 low = origin + Vec2{image.corner.x, image.corner.y - image.size.y} * unit - Vec2{0, drop};
    const Vec2 high = low + image.size * unit;
    list_.quad(
        image.texture,
        {place_.apply(low), place_.apply(Vec2{high.x, low.y}), place_.apply(high), place_.apply(Vec2{low.x, high.y})},
        image.uv, color);
  }

 private:
  static constexpr float SMALL = 30;  // pixels an em below which each pixel of a letter counts
  DrawList& list_;
  const Affine& place_;
  float perUnit_ = 1;  // pixels a unit of the text
  bool upright_ = false;
};

}  // namespace

void TextLayout::draw(DrawList& list, const Affine& place, const TextPaint& paint, int visible) const {
  Pen pen(list, place, paint.onPixels);
  if (pen.perUnit() <= 0 || paint.color.a <= 0) return;
  const Vec2 corner = box_.min();
  const float drop = std::max(fontSize_ / 20, 4.0f);
  const auto each = [&](float outline, float below, const Color* color) {
    for (const Glyph& glyph : glyphs_) {
      if (glyph.unit >= visible || !glyph.face) continue;
      Color own = color ? *color : paint.color;
      if (!color && glyph.color) own = colors_[glyph.color].withAlpha(colors_[glyph.color].a * paint.color.a);
      pen.draw(*glyph.face, glyph.glyph, corner + glyph.position, glyph.size, outline, below, own);
    }
  };
  if (paint.shadow) each(paint.outline, drop, &paint.shadowColor);
  if (paint.outline > 0) each(paint.outline, 0, &paint.outlineColor);
  each(0, 0, nullptr);
  for (const Glyph& glyph : glyphs_) {
    if (!glyph.picture || glyph.unit >= visible) continue;
    const Vec2 full = glyph.picture->size(), at = corner + glyph.position;
    const float width = full.y > 0 ? glyph.size * full.x / full.y : glyph.size;
    list.picture(*glyph.picture, place, {at.x, at.y, width, glyph.size}, Color{1, 1, 1, paint.color.a});
  }
}

}  // namespace engine
