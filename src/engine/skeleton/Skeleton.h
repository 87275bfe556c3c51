#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Event.h"
#include "engine/render/Drawable.h"
#include "engine/skeleton/Pose.h"
#include "engine/skeleton/Rig.h"
#include "engine/skeleton/Tracks.h"

namespace engine {

class Material;
class RootMotion;
class Skeleton;

// A bone of one figure, or a named point of a picture that it wears ('muzzle'), which moves with that picture and can
// only be read. Reads as none once the figure is gone; calls then do nothing.
//
// Local values are relative to the parent bone, in world units and degrees, counter-clockwise. A value that no playing
// animation writes stays as it is set.
class Bone {
 public:
  Bone() = default;
  explicit operator bool() const { return static_cast<bool>(skeleton_); }
  const std::string& name() const;

  Vec2 position() const { return {value(Rig::X), value(Rig::Y)}; }
  void setPosition(Vec2 position) const { setValue(Rig::X, position.x), setValue(Rig::Y, position.y); }
  void setX(float x) const { setValue(Rig::X, x); }
  void setY(float y) const { setValue(Rig::Y, y); }
  float angle() const { return value(Rig::ANGLE); }
  void setAngle(float degrees) const { setValue(Rig::ANGLE, degrees); }
  Vec2 scale() const { return {value(Rig::SCALE_X), value(Rig::SCALE_Y)}; }
  void setScale(Vec2 scale) const { setValue(Rig::SCALE_X, scale.x), setValue(Rig::SCALE_Y, scale.y); }

  // Relative to the skeleton's object; a flipped figure's are mirrored.
  Pose::Place place() const;
  float figureAngle() const;  // where its x axis points, in (-180, 180]
  // In the scene.
  Vec2 worldPosition() const;
  float worldAngle() const;
  // The local angle with which the x axis would point there, given as figureAngle() has it.
  float localAngle(float figureAngle) const;

 private:
  friend class Skeleton;
  float value(int which) const;
  void setValue(int which, float value) const;
  base::Ref<Skeleton> skeleton_;
  int index_ = 0;  // bones first, then points
};

// An animated figure, in the world or inside a canvas, where a unit of its pictures is one of the canvas.
//
//   skeleton->tracks().set(0, "walk");
//   Bone aim = skeleton->bone("aim_torso");
//
// In each frame its time moves on and its pose is taken after the frame hooks; its object is moved by a RootMotion;
// `posed` is raised; then the tracks' callbacks arrive. Bones that are written later in the frame show as written.
class Skeleton : public Drawable {
 public:
  Skeleton();
  ~Skeleton() override;

  Rig& rig() const;       // also of a template
  void setRig(Rig* rig);  // starts anew; not from its own callbacks
  Tracks& tracks();
  Pose& pose();

  Bone bone(std::string_view name);  // or a point; none when the rig has neither
  base::Event<> posed;

  // Clothes, by the names of the rig's skins; the last one that has a picture wins. 'default' is the bare figure.
  void setSkin(const std::string& name) { setSkins({name}); }
  void setSkins(std::vector<std::string> names);
  void wear(const std::string& name);  // over the others
  void takeOff(const std::string& name);
  const std::vector<std::string>& skins() const;

  // Slots by name; a name that the rig lacks is logged. An empty picture name empties the slot.
  void setPicture(std::string_view slot, std::string_view picture);
  const std::string& picture(std::string_view slot) const;
  void resetPicture(std::string_view slot);  // as the rig has it
  Color slotTint(std::string_view slot) const;
  void setSlotTint(std::string_view slot, Color tint);

  void resetSlots();  // pictures and tints as the rig has them
  void resetPose();   // bones too
  void refresh();     // shows at once what the tracks were set to; time stands still and nothing is sent

  bool isFlipped() const { return flipped_; }  // mirrored left to right
  void setFlipped(bool flipped) { flipped_ = flipped; }
  Color color() const { return color_; }  // multiplies all its pictures
  void setColor(Color color) { color_ = color; }
  Color flash() const { return flash_; }  // lies over all its pictures; its alpha says how much
  void setFlash(Color flash) { flash_ = flash; }
  Material* material() const { return material_; }
  void setMaterial(Material* material) { material_ = material; }  // none: the plain one

  // From the figure's units to the scene, mirroring included.
  Affine figurePlace() const;

  Rect bounds() const override;
  void draw(DrawList& list) override;
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Bone;
  friend class RootMotion;
  friend class Skeletons;
  friend void describe(Type<Skeleton>& type);
  struct Figure;  // pose and tracks
  Figure& figure() const;
  void advance(float seconds);
  int slot(std::string_view name) const;

  Rig* rig_ = nullptr;
  std::vector<std::string> skins_;
  bool flipped_ = false;
  Color color_, flash_{1, 1, 1, 0};
  Material* material_ = nullptr;
  mutable std::unique_ptr<Figure> figure_;
  base::Ref<RootMotion> mover_;
};

}  // namespace engine
