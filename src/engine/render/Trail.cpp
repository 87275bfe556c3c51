/*
 * Notes where the object is late in the frame and draws those places as one band. onLateFrame()
 * drops places that are too old from the front of the queue and adds the new one at the back;
 * bounds() and draw() only read the queue. Positions are kept in world coordinates, so the band
 * stays put while the object moves on.
 */
#include "engine/render/Trail.h"

#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/render/Ribbon.h"

namespace engine {

void describe(Type<Trail>& type) {
  type.base<Drawable>();
  type.field("time", &Trail::time_);
  type.field("picture", &Trail::picture_);
  type.field("material", &Trail::material_);
  type.field("blend", &Trail::blend_);
  type.field("startColor", &Trail::startColor_);
  type.field("endColor", &Trail::endColor_);
  type.field("startWidth", &Trail::startWidth_);
  type.field("endWidth", &Trail::endWidth_);
  type.order(1000);  // after whatever moves the object late in the frame
}
static Registered<Trail> registered;

void Trail::onEnable() {
  Drawable::onEnable();
  // Otherwise a band could reach from where the object was switched off to where it appears now.
  clear();
}

void Trail::onLateFrame() {
  const double now = Time::now();
  while (!places_.empty() && now - places_.front().moment > time_) places_.pop_front();
  const Vec2 position = object().worldPosition().xy();
  // An object at rest adds nothing, so its band shortens to one place, which is renewed when it
  // expires.
  if (places_.empty() || places_.back().position != position) places_.push_back({position, now});
}

Rect Trail::bounds() const {
  if (places_.empty()) return {};
  const float width = std::max(startWidth_, endWidth_);
  Rect result = Rect::around(places_.front().position, {width, width});
  for (const Place& place : places_) result = result.united(Rect::around(place.position, {width, width}));
  return result;
}

void Trail::draw(DrawList& list) {
  std::vector<Ribbon::Point> band;
  const double now = Time::now();
  for (auto place = places_.rbegin(); place != places_.rend(); ++place) {
    // With a time of 0.3, a place 0.15 s old has the age 0.5, halfway between both widths and
    // colours. The lower limit keeps a time of 0 from dividing by zero.
    const float age = clamp01(static_cast<float>(now - place->moment) / std::max(time_, 0.001f));
    band.push_back({place->position, lerp(startWidth_, endWidth_, age), lerp(startColor_, endColor_, age)});
  }
  list.style(material_, blend_);
  Ribbon{picture_}.draw(list, band);
}

}  // namespace engine
