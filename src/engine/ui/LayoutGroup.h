#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/UiElement.h"

namespace engine {

// Room between an area's edge and what lies in it. In content one number for all sides or [left, top, right, bottom].
struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;
  float along(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
  float start(Axis axis) const { return axis == Axis::Horizontal ? left : top; }
};
template <>
struct ContentValue<Padding> : detail::PlainValue<Padding> {
  static void read(Padding& out, const Content& in, Linker& linker);
};

enum class Align : uint8_t { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
void describe(Enum<Align>& align);

// Sets out the active children of its object, in their order.
class LayoutGroup : public UiElement, public ILayoutElement, public ILayoutController {
 public:
  Padding padding() const;  // and what a notch covers
  Align align() const { return align_; }

  bool arrangesChildren() const override { return true; }
  void onEnable() override;
  void onDisable() override;

 protected:
  friend void describe(Type<LayoutGroup>& type);
  std::vector<UiRect*> items() const;
  float alignment(Axis axis) const;  // 0: left or top, 1: right or bottom
  void changed();

  Padding padding_;
  Align align_ = Align::Center;
};

// A row or a column. A child that fills its parent (it was given no size) gets the room that it asks for, a share of
// what is left if it's flexible, and the group's whole room across; one with a size of its own keeps it.
class LineLayout : public LayoutGroup {
 public:
  float spacing() const { return spacing_; }
  void setSpacing(float spacing);

  float minSize(Axis axis) const override { return total(axis, &Layout::minSize); }
  float preferredSize(Axis axis) const override { return total(axis, &Layout::preferredSize); }
  void setLayoutHorizontal() override { arrange(Axis::Horizontal); }
  void setLayoutVertical() override { arrange(Axis::Vertical); }

 protected:
  explicit LineLayout(Axis axis) : axis_(axis) {}
  friend void describe(Type<LineLayout>& type);

 private:
  using Wish = float (*)(const UiRect&, Axis);
  static float wish(const UiRect& item, Axis axis, Wish wish);
  float total(Axis axis, Wish wish) const;
  void arrange(Axis axis);
  void arrangeAlong(const std::vector<UiRect*>& items);
  void arrangeAcross(const std::vector<UiRect*>& items, Axis axis);

  Axis axis_;
  float spacing_ = 24;
};

class HorizontalLayout : public LineLayout {
 public:
  HorizontalLayout() : LineLayout(Axis::Horizontal) {}
};

class VerticalLayout : public LineLayout {
 public:
  VerticalLayout() : LineLayout(Axis::Vertical) {}
};

// Cells of one size.
class GridLayout : public LayoutGroup {
 public:
  enum class Limit : uint8_t { None, Columns, Rows };  // None: as many columns as fit

  Vec2 cell() const { return cell_; }
  void setCell(Vec2 size);
  Vec2 spacing() const { return spacing_; }
  void setSpacing(Vec2 spacing);

  float minSize(Axis axis) const override { return preferredSize(axis); }
  float preferredSize(Axis axis) const override;
  void setLayoutHorizontal() override { arrange(Axis::Horizontal); }
  void setLayoutVertical() override { arrange(Axis::Vertical); }

 private:
  friend void describe(Type<GridLayout>& type);
  int columns(int items) const;
  int rows(int items) const;
  void arrange(Axis axis);

  Vec2 cell_{288, 384};
  Vec2 spacing_{24, 24};
  Limit limit_ = Limit::None;
  int count_ = 1;
  bool downFirst_ = false;  // fills a column before it begins the next one
};

}  // namespace engine
