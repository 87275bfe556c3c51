#pragma once

#include "engine/render/Picture.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

// A picture, or a plain area of its colour when it has none. In short: `picture: 'ui/panel'`.
class Image : public Graphic, public ILayoutElement {
 public:
  enum class Kind : uint8_t {
    Auto,    // Sliced when the picture has borders, Simple otherwise
    Simple,  // stretched whole
    Sliced,  // corners keep their size, edges and middle stretch
    Tiled,   // repeated at its own size
    Filled,  // only a part of it shows
  };
  // Where it grows to. The round ones start at the top.
  enum class Fill : uint8_t { Right, Left, Up, Down, Clockwise, CounterClockwise };

  Picture* picture() const { return picture_; }
  void setPicture(Picture* picture);
  Kind kind() const { return kind_; }
  void setKind(Kind kind) { kind_ = kind; }
  Fill fill() const { return fill_; }
  void setFill(Fill fill) { fill_ = fill; }
  float fillAmount() const { return fillAmount_; }
  void setFillAmount(float amount) { fillAmount_ = clamp01(amount); }
  void setNativeSize();  // that of the picture

  void draw(DrawList& list) override;

  float minSize(Axis) const override { return 0; }
  float preferredSize(Axis axis) const override;

 private:
  friend void describe(Type<Image>& type);
  friend class RectReader;
  bool hasBorders() const;
  void drawPart(DrawList& list, const Affine& place, const Rect& area, const Rect& part, Color color) const;
  void drawTiles(DrawList& list, const Affine& place, const Rect& area, Color color) const;
  void drawFilled(DrawList& list, const Affine& place, const Rect& area, Color color) const;
  void drawPie(DrawList& list, const Affine& place, const Rect& area, Color color) const;

  Picture* picture_ = nullptr;
  Kind kind_ = Kind::Auto;
  Fill fill_ = Fill::Right;
  float fillAmount_ = 1;
  float pieceScale_ = 1;  // of the borders and tiles: 1.5 for the one main button of a screen
  bool keepAspect_ = false;
};

}  // namespace engine
