#pragma once

#include <deque>

#include "engine/render/Drawable.h"
#include "engine/render/Material.h"
#include "engine/render/Picture.h"

namespace engine {

// What a moving object leaves behind: it starts at the object and fades where the object was a moment ago.
class Trail : public Drawable {
 public:
  float time() const { return time_; }  // seconds until a place is forgotten
  void setTime(float seconds) { time_ = seconds; }
  void clear() { places_.clear(); }

  Rect bounds() const override;
  void draw(DrawList& list) override;
  void onEnable() override;  // clears
  void onLateFrame() override;

 private:
  friend void describe(Type<Trail>& type);
  struct Place {
    Vec2 position;
    double moment;
  };
  float time_ = 0.3f;
  Picture* picture_ = nullptr;  // stretched over the whole
  Material* material_ = nullptr;
  Blend blend_ = Blend::Normal;
  Color startColor_, endColor_{1, 1, 1, 0};
  float startWidth_ = 0.1f, endWidth_ = 0;
  std::deque<Place> places_;  // oldest first
};

}  // namespace engine
