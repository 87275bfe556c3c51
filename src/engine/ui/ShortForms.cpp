// What screens are written in: `rect:`, `picture:`, `icon:`, `text:`, `textSize:`, `note:` and
// `click:`.

#include <cmath>
#include <limits>

#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/render/PictureForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"

namespace engine {

namespace {

// One direction of a rectangle the way content speaks of it.
struct Span {
  // For filling spans low and high are positions relative to the two edges, counted rightwards or
  // upwards, so a right side 10 inside its edge is -10.
  bool fills;          // reaches from a distance to one edge to a distance to the other
  float low, high;     // those
  float edge, offset;  // otherwise: from this edge (0, 1) or the middle to the rectangle's own
  float length;        // not a number: nobody has said it yet
};

// Marks a size as not given yet. It equals nothing, not even itself, so it has to be tested with
// std::isnan.
constexpr float OPEN = std::numeric_limits<float>::quiet_NaN();

// One axis of a Values, by reference: write() changes the Values it was made from, which must
// outlive it. read() and write() are inverses for a fixed span and for one anchored from 0 to 1,
// as long as the pivot stays the same.
struct Parts {
  float &anchorMin, &anchorMax, &pivot, &position, &size;
  Parts(UiRect::Values& v, Axis axis)
      : anchorMin(axis == Axis::Horizontal ? v.anchorMin.x : v.anchorMin.y),
        anchorMax(axis == Axis::Horizontal ? v.anchorMax.x : v.anchorMax.y),
        pivot(axis == Axis::Horizontal ? v.pivot.x : v.pivot.y),
        position(axis == Axis::Horizontal ? v.position.x : v.position.y),
        size(axis == Axis::Horizontal ? v.size.x : v.size.y) {}

  Span read() const {
    // With pivot 0.5, position 0 and size -20 this gives low 10 and high -10: ten inside at both
    // ends.
    if (anchorMin != anchorMax) return {true, position - pivot * size, position + (1 - pivot) * size, 0.5f, 0, OPEN};
    const float known = std::isnan(size) ? 0 : size;
    // The offset is that of the point which lies on the rectangle as far along as the anchor lies
    // on the parent. With anchor 1, pivot 0.5, size 100 and position -60 it is -60 + 50 = -10: the
    // right side ends 10 before the parent's. An open size counts as 0 here, so that the offset
    // stays a number.
    return {false, 0, 0, anchorMin, position + (anchorMin - pivot) * known, size};
  }
  void write(const Span& span) {
    if (span.fills) {
      anchorMin = 0;
      anchorMax = 1;
      size = span.high - span.low;
      position = span.low + pivot * size;
    } else {
      anchorMin = anchorMax = span.edge;
      size = span.length;
      position = span.offset + (pivot - span.edge) * (std::isnan(size) ? 0 : size);
    }
  }
};

// Takes the first field that matches, be it the key or the list: `size: [200, 80]` answers for
// width with index 0 and for height with index 1. Empty when neither is there, which differs from
// a given 0.
std::optional<float> number(const Content& in, const char* key, const char* list = nullptr, size_t index = 0) {
  for (const auto& entry : in.fields()) {
    if (entry.key == key) return static_cast<float>(in.of(entry).number());
    if (list && entry.key == list) return static_cast<float>(in.of(in.of(entry).list(2, 2)[index]).number());
  }
  return {};
}

// Lays what the content says over the span as it is, so that unmentioned parts stay. This is how a
// portrait block can change a single side of what landscape gave.
void readSpan(Span& span, const Content& in, Axis axis) {
  const bool wide = axis == Axis::Horizontal;
  const auto low = number(in, wide ? "left" : "bottom"), high = number(in, wide ? "right" : "top");
  const auto middle = number(in, wide ? "x" : "y");
  const auto length = number(in, wide ? "width" : "height", "size", wide ? 0 : 1);
  if (middle && (low || high)) in.fail(wide ? "x and an edge say two things" : "y and an edge say two things");
  if (low && high) {
    if (length) in.fail("both edges say how large it is already");
    span = {true, *low, *high, 0.5f, 0, OPEN};
    return;
  }
  // A filling span without a new length goes on filling. One edge moves that side alone; x or y
  // sets both distances, which shifts the rectangle and keeps its length.
  if (span.fills && !length) {
    if (low || middle) span.low = low ? *low : *middle;
    if (high || middle) span.high = high ? *high : *middle;
    return;
  }
  // A length ends the filling. Without an edge beside it the rectangle then stands in the middle.
  if (span.fills) span = {false, 0, 0, 0.5f, 0, OPEN};
  if (length) span.length = *length;
  if (low || high || middle) {
    span.edge = low ? 0.0f : high ? 1.0f : 0.5f;
    span.offset = low ? *low : high ? *high : *middle;
  }
}

void readValues(UiRect::Values& values, const Content& in) {
  // Both spans are read with the old pivot and written with the new one, so that a changed pivot
  // leaves the rectangle in its place. With edge 0.5, offset 0, size 100 and pivot going from 0.5
  // to 0, the position becomes -50.
  Span spans[] = {Parts(values, Axis::Horizontal).read(), Parts(values, Axis::Vertical).read()};
  for (const auto& entry : in.fields()) {
    if (entry.key != "pivot") continue;
    Linker none(nullptr);
    ContentValue<Vec2>::read(values.pivot, in.of(entry), none);
  }
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    // Relies on Horizontal being 0 and Vertical 1, the order in which the spans were put in.
    Span& span = spans[static_cast<size_t>(axis)];
    readSpan(span, in, axis);
    Parts(values, axis).write(span);
  }
}

void checkKeys(const Content& in, std::vector<std::string> known) {
  for (const auto& entry : in.fields()) {
    if (std::find(known.begin(), known.end(), entry.key) == known.end()) {
      in.of(entry).failUnknown("a rect has no '" + entry.key + "'", entry.key, known);
    }
  }
}

bool isInInterface(const Object& object) {
  for (const Object* each = &object; each; each = each->parent()) {
    if (UiRect::find(*each)) return true;
  }
  return false;
}

}  // namespace

class RectReader {
 public:
  static UiRect& rectOf(Object& object) {
    if (UiRect* known = UiRect::find(object)) return *known;
    auto& rect = object.add<UiRect>();
    // The open size stays until close() finds one, unless content gives it first.
    rect.landscape_ = {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, {OPEN, OPEN}};
    return rect;
  }

  static void read(Object& object, const Content& in, Linker&) {
    std::vector<std::string> keys{"left", "right", "top", "bottom", "x", "y", "size", "width", "height", "pivot"};
    UiRect& rect = rectOf(object);
    const Content* portrait = nullptr;
    // Keeps the portrait Content alive for as long as the pointer above refers to it.
    std::optional<Content> found;
    for (const auto& entry : in.fields()) {
      if (entry.key == "portrait") portrait = &found.emplace(in.of(entry));
    }
    // Checked before 'portrait' joins the list, so that a portrait block can't hold another one.
    if (portrait) checkKeys(*portrait, keys);
    keys.push_back("portrait");
    checkKeys(in, keys);

    readValues(rect.landscape_, in);
    // Fields outside the portrait block hold for both orientations, so a portrait that is there
    // already takes them too, before its own block goes on top.
    if (rect.hasPortrait_) readValues(rect.portrait_, in);
    if (!portrait) return;
    if (!rect.hasPortrait_) rect.portrait_ = rect.landscape_;
    rect.hasPortrait_ = true;
    readValues(rect.portrait_, *portrait);
  }

  static bool show(Object& object, Picture* picture) {
    // False means that the object was left as it was.
    if (!isInInterface(object)) return false;
    rectOf(object);
    Image* image = object.get<Image>();
    (image ? *image : object.add<Image>()).picture_ = picture;
    return true;
  }

  // On something made from a template that has a place for it.
  static void readIcon(Object& object, const Content& in, Linker& linker) {
    Object* icon = object.find("Icon");
    Image* image = icon ? icon->get<Image>() : nullptr;
    // The image is used right below, so this relies on fail() not returning.
    if (!image) in.fail("'" + object.name() + "' has no 'Icon' with an Image below it");
    ContentValue<Picture*>::read(image->picture_, in, linker);
    // An icon without a picture is hidden; a later form that names one shows it again.
    icon->setActive(image->picture_ != nullptr);
  }

  static void readNote(Object& object, const Content& in, Linker& linker) {
    Object* note = object.find("Note");
    if (!note) in.fail("'" + object.name() + "' has no 'Note' below it");
    readText(*note, in, linker);
    note->setActive(true);
  }

  static void readText(Object& object, const Content& in, Linker& linker) {
    Label& label = labelOf(object);
    // Read through the described field, so that the short form takes whatever the field itself
    // takes.
    typeOf<Label>().field("text")->read(label.type().self(label), in, linker);
  }

  static void readTextSize(Object& object, const Content& in, Linker&) {
    Label& label = labelOf(object);
    label.style_.size = label.style_.mostSize = static_cast<float>(in.number());
  }

  static Label& labelOf(Object& object) {  // its own, or that of the button or window that it is
    // Comes before a Label can be added, so that a rectangle made here starts with an open size.
    rectOf(object);
    Label* label = object.getInChildren<Label>();
    return label ? *label : object.add<Label>();
  }

  static void readClick(Object& object, const Content& in, Linker& linker) {
    rectOf(object);
    Button* button = object.get<Button>();
    if (!button) button = &object.add<Button>();
    button->type().field("click")->read(button->type().self(*button), in, linker);
  }

  // Sizes that nobody gave: the picture's own, unless it is one that stretches; otherwise as far as the parent reaches.
  static void close(UiRect& rect, UiRect::Values& values) {
    // A picture with borders counts as none here, which makes its image fill the parent.
    const Image* image = rect.object().get<Image>();
    const Picture* picture = image && !image->hasBorders() ? image->picture() : nullptr;
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
      Parts parts(values, axis);
      Span span = parts.read();
      if (span.fills || !std::isnan(span.length)) continue;
      if (picture) {
        span.length = axis == Axis::Horizontal ? picture->size().x : picture->size().y;
      } else {
        // The side that was given keeps its offset and the other goes to the parent's edge: `left:
        // 20` becomes 20 and 0, `right: -20` becomes 0 and -20. From the middle both take the
        // offset, so the rectangle is as large as the parent and shifted.
        span = {true, span.edge < 1 ? span.offset : 0, span.edge > 0 ? span.offset : 0, 0.5f, 0, OPEN};
      }
      parts.write(span);
    }
  }
};

// Has to come before the rectangle is measured: an open size would run through measured() into
// size_, and as it doesn't equal itself, update() would find a change each time.
void UiRect::onConfigure() {
  RectReader::close(*this, landscape_);
  if (hasPortrait_) RectReader::close(*this, portrait_);
}

// The value doesn't matter; initialising it registers the forms without a call from elsewhere.
static const bool known = [] {
  Template::addShortForm("rect", RectReader::read);
  Template::addShortForm("icon", RectReader::readIcon);
  Template::addShortForm("text", RectReader::readText);
  Template::addShortForm("textSize", RectReader::readTextSize);
  Template::addShortForm("note", RectReader::readNote);
  Template::addShortForm("click", RectReader::readClick);
  PictureForm::add(RectReader::show);
  return true;
}();

}  // namespace engine
