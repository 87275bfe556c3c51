#include "engine/render/text/TextLayout.h"

#include <hb.h>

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
    shapeAll();
  }

  // Breaks the lines for a width in sizes of the text; infinity never breaks.
  void wrap(float width) {
    lines_.assign(1, Line());
    brokenWords_ = 0;
    for (size_t i = 0; i < words_.size(); ++i) {
      const Word& word = words_[i];
      if (lines_.back().width > 0 && lines_.back().room + word.width > width) lines_.emplace_back();
      if (word.width > width && !word.rightToLeft) {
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
    for (Line& line : lines_) {
      const float height = line.size * style_.lineHeight * size;
      const float baseline = top - height / 2 - font_.capHeight() * line.size * size / 2;
      place(line, {(box.x - line.width * size) * share, baseline}, size, out.glyphs_);
      top -= height;
    }
  }

 private:
  using Glyph = TextLayout::Glyph;
  struct Word {
    size_t first = 0, count = 0;  // in glyphs_
    float width = 0;
    float blanks = 0;  // behind it
    float size = 1;    // of its largest letter
    bool endsLine = false, rightToLeft = false;
    bool isNeutral = true;  // only numbers and signs
  };
  struct Line {
    std::vector<Word> words;
    float width = 0;  // without the blanks at its end
    float room = 0;   // with them
    float size = 1;
  };

  float widthFor(float size, Vec2 box) const {
    constexpr float ROUNDING = 1e-4f;  // a box as wide as the text was measured holds it
    return style_.wrap && box.x > 0 ? box.x / size * (1 + ROUNDING) : INFINITY;
  }

  void add(const Word& word) {
    Line& line = lines_.back();
    line.size = line.words.empty() ? word.size : std::max(line.size, word.size);
    line.words.push_back(word);
    if (word.width > 0) line.width = line.room + word.width;
    line.room += word.width + word.blanks;
  }

  // A word that is longer than a line goes on in the next one.
  void breakWord(const Word& word, float width) {
    ++brokenWords_;
    Word part = word;
    part.count = 0;
    part.width = part.blanks = 0;
    for (size_t i = word.first; i < word.first + word.count; ++i) {
      const float advance = advances_[i];
      const bool starts = i == word.first || glyphs_[i].unit != glyphs_[i - 1].unit;
      if (starts && part.count && part.width + advance > width) {
        add(part);
        lines_.emplace_back();
        part.first = i;
        part.count = 0;
        part.width = 0;
      }
      ++part.count;
      part.width += advance;
    }
    part.blanks = word.blanks;
    add(part);
  }

  void place(Line& line, Vec2 origin, float size, std::vector<Glyph>& out) {
    for (size_t i = 0; i < line.words.size(); ++i) {
      size_t end = i;
      while (end < line.words.size() && line.words[end].rightToLeft) ++end;
      if (end > i + 1) turnRound(line.words, i, end);
      i = std::max(i, end);
    }
    float x = 0;
    for (const Word& word : line.words) {
      for (size_t i = word.first; i < word.first + word.count; ++i) {
        Glyph glyph = glyphs_[i];
        glyph.position = origin + (glyph.position + Vec2{x, 0}) * size;
        glyph.size *= size;
        out.push_back(glyph);
        x += advances_[i];
      }
      x += word.blanks;
    }
  }

  // Words of right-to-left scripts follow each other to the left; the blanks between them stay between them.
  static void turnRound(std::vector<Word>& words, size_t from, size_t to) {
    std::reverse(words.begin() + static_cast<long>(from), words.begin() + static_cast<long>(to));
    const float outer = words[from].blanks;
    for (size_t i = from; i + 1 < to; ++i) words[i].blanks = words[i + 1].blanks;
    words[to - 1].blanks = outer;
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
      word.first = glyphs_.size();
      word.size = 0;
      word.width = shape(at, blanks, word);
      word.count = glyphs_.size() - word.first;
      word.blanks = shape(blanks, end, word);
      glyphs_.resize(word.first + word.count);  // blanks take room and show nothing
      advances_.resize(glyphs_.size());
      word.endsLine = end < characters.size() && characters[end].code == '\n';
      if (word.endsLine) word.size = std::max(word.size, characters[end++].size);
      words_.push_back(word);
      at = end;
    }
    joinNeutral();
  }

  // Numbers and signs go along with the word before them, at the beginning with the first one behind.
  void joinNeutral() {
    const auto first = std::find_if(words_.begin(), words_.end(), [](const Word& each) { return !each.isNeutral; });
    bool rightToLeft = first != words_.end() && first->rightToLeft;
    for (Word& word : words_) {
      if (word.isNeutral) word.rightToLeft = rightToLeft;
      rightToLeft = word.rightToLeft;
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
        width += addPicture(first);
        ++from;
        continue;
      }
      Face* face = font_.faceFor(first.code, face_);
      size_t end = from + 1;
      while (end < to && !characters[end].picture && characters[end].size == first.size &&
             font_.faceFor(characters[end].code, face) == face) {
        ++end;
      }
      if (face) width += shapeRun(*face, from, end, word);
      from = end;
    }
    return width;
  }

  float addPicture(const RichText::Character& character) {
    const Vec2 full = character.picture->size();
    const float height = PICTURE_HEIGHT * character.size;
    const float width = full.y > 0 ? height * full.x / full.y : height;
    Glyph glyph;
    glyph.picture = character.picture;
    glyph.size = height;
    glyph.unit = character.unit;
    glyph.position = {0, (font_.capHeight() * character.size - height) / 2};
    glyphs_.push_back(glyph);
    advances_.push_back(width);
    return width;
  }

  // Numbers read to the right, also within scripts that read to the left.
  float shapeRun(Face& face, size_t from, size_t to, Word& word) {
    hb_buffer_t* all = bufferOf(from, to);
    if (hb_buffer_get_script(all) != HB_SCRIPT_INVALID) word.isNeutral = false;
    if (hb_buffer_get_direction(all) != HB_DIRECTION_RTL) return shapeBuffer(face, all, from);
    hb_buffer_destroy(all);
    word.rightToLeft = true;
    float width = 0;
    for (size_t start = to; start > from; to = start) {  // the last part stands leftmost
      const bool isNumber = isOfNumber(--start);
      while (start > from && isOfNumber(start - 1) == isNumber) --start;
      hb_buffer_t* part = bufferOf(start, to);
      hb_buffer_set_direction(part, isNumber ? HB_DIRECTION_LTR : HB_DIRECTION_RTL);
      width += shapeBuffer(face, part, start);
    }
    return width;
  }

  // A digit, or a mark between two.
  bool isOfNumber(size_t at) const {
    const auto isA = [this](size_t i, hb_unicode_general_category_t category) {
      return i < rich_.characters.size() &&
             hb_unicode_general_category(hb_unicode_funcs_get_default(), rich_.characters[i].code) == category;
    };
    constexpr auto DIGIT = HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER;
    if (isA(at, DIGIT)) return true;
    return at > 0 && isA(at, HB_UNICODE_GENERAL_CATEGORY_OTHER_PUNCTUATION) && isA(at - 1, DIGIT) && isA(at + 1, DIGIT);
  }

  // With the script and direction of its letters.
  hb_buffer_t* bufferOf(size_t from, size_t to) const {
    hb_buffer_t* buffer = hb_buffer_create();
    for (size_t i = from; i < to; ++i) {
      hb_buffer_add(buffer, rich_.characters[i].code, static_cast<unsigned>(i));
    }
    hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_buffer_guess_segment_properties(buffer);
    return buffer;
  }

  float shapeBuffer(Face& face, hb_buffer_t* buffer, size_t from) {
    hb_feature_t single{HB_TAG('l', 'i', 'g', 'a'), 0, 0, UINT_MAX};  // texts appear letter by letter
    hb_shape(face.shaper(), buffer, &single, 1);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    const float size = rich_.characters[from].size, scale = size / face.unitsPerEm();
    float width = 0;
    for (unsigned i = 0; i < count; ++i) {
      const RichText::Character& character = rich_.characters[infos[i].cluster];
      Glyph glyph;
      glyph.face = &face;
      glyph.glyph = infos[i].codepoint;
      glyph.color = character.color;
      glyph.unit = character.unit;
      glyph.size = size;
      glyph.position =
          Vec2{static_cast<float>(positions[i].x_offset), static_cast<float>(positions[i].y_offset)} * scale;
      const float advance = static_cast<float>(positions[i].x_advance) * scale;
      glyphs_.push_back(glyph);
      advances_.push_back(advance);
      width += advance;
    }
    hb_buffer_destroy(buffer);
    return width;
  }

  const TextStyle& style_;
  const Font& font_;
  RichText rich_;
  Face* face_ = nullptr;
  std::vector<Glyph> glyphs_;    // positions are offsets from where the pen is
  std::vector<float> advances_;  // of the pen, for each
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
