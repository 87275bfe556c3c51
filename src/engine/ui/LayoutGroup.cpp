/*
 * Places the children of an object in a line or in a grid. items() picks the children that take
 * part, and both measuring and arranging start from it, so they agree on the count. arrange()
 * handles one axis at a time: a line shares out its room along its own axis and aligns items
 * across it, while a grid gives every item the same cell. Enabled groups are counted in their
 * rectangle, which is how Layout finds them and knows to go on to the children.
 */
#include "engine/ui/LayoutGroup.h"

#include <algorithm>

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/ui/LayoutElement.h"

namespace engine {

void describe(Enum<Align>& names) { nameAsInCode(names); }
void describe(Type<LayoutGroup>& type) {
  type.field("padding", &LayoutGroup::padding_);
  type.field("align", &LayoutGroup::align_);
}
void describe(Type<LineLayout>& type) {
  type.base<LayoutGroup>();
  type.field("spacing", &LineLayout::spacing_);
}
void describe(Type<HorizontalLayout>& type) { type.base<LineLayout>(); }
void describe(Type<VerticalLayout>& type) { type.base<LineLayout>(); }
void describe(Enum<GridLayout::Limit>& names) { nameAsInCode(names); }
void describe(Type<GridLayout>& type) {
  type.base<LayoutGroup>();
  type.field("cell", &GridLayout::cell_);
  type.field("spacing", &GridLayout::spacing_);
  type.field("limit", &GridLayout::limit_);
  type.field("count", &GridLayout::count_);
  type.field("downFirst", &GridLayout::downFirst_);
}
static Registered<HorizontalLayout> horizontal;
static Registered<VerticalLayout> vertical;
static Registered<GridLayout> grid;

// A single number serves all four sides; otherwise a list of exactly four gives left, top, right
// and bottom.
void ContentValue<Padding>::read(Padding& out, const Content& in, Linker&) {
  if (in.value.isNumber()) {
    out.left = out.top = out.right = out.bottom = static_cast<float>(in.number());
    return;
  }
  const auto& list = in.list(4, 4);
  float* sides[] = {&out.left, &out.top, &out.right, &out.bottom};
  for (size_t i = 0; i < 4; ++i) *sides[i] = static_cast<float>(in.of(list[i]).number());
}

void LayoutGroup::changed() { Layout::changed(rect()); }

void LayoutGroup::onEnable() {
  UiElement::onEnable();
  ++rect().parts.groups;
  changed();
}

void LayoutGroup::onDisable() {
  UiElement::onDisable();
  // Called while this group still counts, because changed() ignores a rectangle that has neither
  // groups nor fitters.
  changed();
  --rect().parts.groups;
}

std::vector<UiRect*> LayoutGroup::items() const {
  std::vector<UiRect*> result;
  for (const auto& child : object().children()) {
    // Asks for the child's own switch, whatever the state of the objects above it.
    if (!child->isActiveSelf() || child->isDestroyed()) continue;
    UiRect* item = UiRect::find(*child);
    if (!item) continue;
    const auto* element = child->get<LayoutElement>();
    if (!element || !element->isEnabled() || !element->isIgnored()) result.push_back(item);
  }
  return result;
}

// The covered edges of the rectangle add to the padding, so items keep clear of them.
Padding LayoutGroup::padding() const {
  const Edges& covered = rect().covered();
  return {padding_.left + covered.low.x, padding_.top + covered.high.y, padding_.right + covered.high.x,
          padding_.bottom + covered.low.y};
}

// Turns the place in a grid of three by three into 0, 0.5 or 1 per axis: value 5 has column 2 and
// row 1, hence 1 across and 0.5 down.
float LayoutGroup::alignment(Axis axis) const {
  const int place = static_cast<int>(align_);
  return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

void LineLayout::setSpacing(float spacing) {
  if (spacing_ == spacing) return;
  spacing_ = spacing;
  changed();
}

// An item that the group does not size counts with the size it has, whichever wish is asked for.
float LineLayout::wish(const UiRect& item, Axis axis, Wish wish) {
  if (item.isSizedByGroup(axis)) return wish(item, axis);
  return axis == Axis::Horizontal ? item.width() : item.height();
}

// Adds up sizes along the line and takes the largest across it. Items of 100, 50 and 80 with
// spacing 10 need 230 + 20 = 250 along and 100 across, plus padding.
float LineLayout::total(Axis axis, Wish which) const {
  const std::vector<UiRect*> all = items();
  float result = 0;
  for (const UiRect* item : all) {
    const float size = wish(*item, axis, which);
    result = axis == axis_ ? result + size : std::max(result, size);
  }
  if (axis == axis_ && all.size() > 1) result += spacing_ * static_cast<float>(all.size() - 1);
  return result + padding().along(axis);
}

void LineLayout::arrange(Axis axis) {
  const std::vector<UiRect*> all = items();
  if (axis == axis_) {
    arrangeAlong(all);
  } else {
    arrangeAcross(all, axis);
  }
}

void LineLayout::arrangeAlong(const std::vector<UiRect*>& items) {
  const float room = axis_ == Axis::Horizontal ? rect().width() : rect().height();
  const float preferred = total(axis_, &Layout::preferredSize), least = total(axis_, &Layout::minSize);
  const float spare = room - preferred;
  // How far items go from their preferred to their least size: with room 300, preferred 400 and
  // least 200, it is 100 / 200 = 0.5. Padding and spacing are in both totals and cancel out.
  const float shrink = spare < 0 && preferred > least ? clamp01(-spare / (preferred - least)) : 0;
  const auto flexible = [this](const UiRect& item) {
    return item.isSizedByGroup(axis_) ? Layout::flexibleSize(item, axis_) : 0;
  };
  float shares = 0;
  for (const UiRect* item : items) shares += flexible(*item);

  float at = padding().start(axis_);
  // Only a line whose items neither grow nor shrink is moved as a whole. Negative spare room makes
  // it stick out, on both sides when centred.
  if (shares <= 0 && shrink <= 0) at += spare * alignment(axis_);
  for (UiRect* item : items) {
    float size = wish(*item, axis_, &Layout::preferredSize);
    if (shrink > 0) size = lerp(size, wish(*item, axis_, &Layout::minSize), shrink);
    // 90 spare units with shares of 1 and 2 become 30 and 60.
    if (shares > 0 && spare > 0) size += spare * flexible(*item) / shares;
    item->arrange(axis_, at, size);
    at += size + spacing_;
  }
}

void LineLayout::arrangeAcross(const std::vector<UiRect*>& items, Axis axis) {
  const float room = (axis == Axis::Horizontal ? rect().width() : rect().height()) - padding().along(axis);
  for (UiRect* item : items) {
    // Items sized by the group fill the room but stay no smaller than their least size, even if
    // they then stick out.
    const float size = item->isSizedByGroup(axis) ? std::max(room, Layout::minSize(*item, axis))
                                                  : wish(*item, axis, &Layout::preferredSize);
    item->arrange(axis, padding().start(axis) + (room - size) * alignment(axis), size);
  }
}

void GridLayout::setCell(Vec2 size) {
  cell_ = size;
  changed();
}

void GridLayout::setSpacing(Vec2 spacing) {
  spacing_ = spacing;
  changed();
}

int GridLayout::columns(int items) const {
  const int count = std::max(1, count_);
  if (limit_ == Limit::Columns) return count;
  // Rounded up: 7 items in 3 rows need (7 + 2) / 3 = 3 columns.
  if (limit_ == Limit::Rows) return (items + count - 1) / count;
  // The last column needs no spacing after it, so one is added to the room: 320 units with cells
  // of 100 and spacing 10 give 330 / 110 = 3. The small addition below keeps a rounding error from
  // losing a column.
  const float room = rect().width() - padding().along(Axis::Horizontal) + spacing_.x;
  return std::max(1, static_cast<int>(room / std::max(cell_.x + spacing_.x, 1.0f) + 0.001f));
}

int GridLayout::rows(int items) const {
  const int across = std::max(1, columns(items));
  return (items + across - 1) / across;
}

float GridLayout::preferredSize(Axis axis) const {
  const int count = static_cast<int>(items().size());
  const bool wide = axis == Axis::Horizontal;
  int cells = wide ? columns(count) : rows(count);
  // Fewer items than columns ask only for the width they fill.
  if (wide && limit_ != Limit::Rows) cells = std::min(cells, count);
  const float cell = wide ? cell_.x : cell_.y, space = wide ? spacing_.x : spacing_.y;
  // Three cells of 100 with spacing 10 take 3 * 110 - 10 = 320. Without cells the result would be
  // minus one spacing, hence the 0.
  return padding().along(axis) + std::max(0.0f, static_cast<float>(cells) * (cell + space) - space);
}

void GridLayout::arrange(Axis axis) {
  const std::vector<UiRect*> all = items();
  const int count = static_cast<int>(all.size());
  const int across = std::max(1, columns(count)), down = std::max(1, rows(count));
  const bool wide = axis == Axis::Horizontal;
  const float step = wide ? cell_.x + spacing_.x : cell_.y + spacing_.y;
  const float spare = (wide ? rect().width() : rect().height()) - preferredSize(axis);
  const float start = padding().start(axis) + spare * alignment(axis);
  // Lets an incomplete last row follow the alignment: 7 items, 3 across and 3 down, leave 2 places
  // empty, and centred the row moves by 2 * 0.5 = 1 step.
  const int missing = wide && !downFirst_ && down > 1 ? across * down - count : 0;  // in the last row
  for (int i = 0; i < count; ++i) {
    // With 3 down, item 4 stands in column 1, row 1 when columns fill first.
    const int column = downFirst_ ? i / down : i % across, row = downFirst_ ? i % down : i / across;
    const float shift = row == down - 1 ? static_cast<float>(missing) * alignment(axis) : 0;
    all[static_cast<size_t>(i)]->arrange(axis, start + step * (static_cast<float>(wide ? column : row) + shift),
                                         wide ? cell_.x : cell_.y);
  }
}

}  // namespace engine
