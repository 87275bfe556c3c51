/*
 * Holds the pose and the tracks of one figure, moves them on and draws the result. Both live in a
 * Figure that figure() makes at first use, and nearly every method goes through it. In a frame,
 * advance() moves the tracks and then the object, and draw() later combines each slot's bone with
 * figurePlace(). A Bone stores only the skeleton and an index, and reads or writes the current
 * pose through them.
 */
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/render/Material.h"
#include "engine/render/Picture.h"
#include "engine/skeleton/RootMotion.h"
#include "engine/skeleton/Skeletons.h"

namespace engine {

void describe(Type<Skeleton>& type) {
  type.base<Drawable>();
  type.field("rig", &Skeleton::rig_).required();
  type.field("skins", &Skeleton::skins_);
  type.field("flipped", &Skeleton::flipped_);
  type.field("color", &Skeleton::color_);
  type.field("material", &Skeleton::material_);
}
static Registered<Skeleton> registered;

struct Skeleton::Figure {
  explicit Figure(const Rig& rig) : pose(rig), tracks(pose) {}
  // Must stay declared before tracks: members are made in this order, and tracks is built on pose.
  Pose pose;
  Tracks tracks;
};

Skeleton::Skeleton() = default;
Skeleton::~Skeleton() = default;

// Const, with figure_ mutable, so that readers such as bounds() also work before onCreate(). The
// skins are put on here because a new pose does not know them.
Skeleton::Figure& Skeleton::figure() const {
  if (!figure_) {
    figure_ = std::make_unique<Figure>(rig());
    if (!skins_.empty()) figure_->pose.setSkins(skins_);
  }
  return *figure_;
}

Rig& Skeleton::rig() const { return rig_ ? *rig_ : Rig::bare(); }

void Skeleton::setRig(Rig* rig) {
  rig_ = rig;
  // Ends the references that tracks() and pose() gave out, along with all values set on them.
  // skins_ stays, and figure() applies it to the next pose.
  figure_.reset();
}

Tracks& Skeleton::tracks() { return figure().tracks; }
Pose& Skeleton::pose() { return figure().pose; }

Bone Skeleton::bone(std::string_view name) {
  Bone result;
  const auto& bones = rig().bones();
  const auto bone = std::find_if(bones.begin(), bones.end(), [name](const auto& each) { return each.name == name; });
  const auto& points = rig().points();
  const auto point = std::find(points.begin(), points.end(), name);
  if (bone == bones.end() && point == points.end()) return result;
  result.skeleton_ = this;
  // Points are numbered on from the bones: in a rig with 20 bones, the point at place 2 gets 20 +
  // 2 = 22. When a bone and a point share a name, the bone wins.
  result.index_ = static_cast<int>(bone - bones.begin());
  if (bone == bones.end()) result.index_ += static_cast<int>(point - points.begin());
  return result;
}

void Skeleton::setSkins(std::vector<std::string> names) {
  skins_ = std::move(names);
  figure().pose.setSkins(skins_);
}

const std::vector<std::string>& Skeleton::skins() const { return skins_; }

void Skeleton::wear(const std::string& name) {
  std::vector<std::string> names = skins_;
  // Taken out first, so that a skin already worn moves to the end, where it wins: wearing "a" over
  // {"a", "b"} gives {"b", "a"}.
  std::erase(names, name);
  names.push_back(name);
  setSkins(std::move(names));
}

void Skeleton::takeOff(const std::string& name) {
  std::vector<std::string> names = skins_;
  // std::erase returns how many it removed, so a skin that is not worn leaves the pose untouched.
  if (std::erase(names, name)) setSkins(std::move(names));
}

int Skeleton::slot(std::string_view name) const {
  const int slot = figure().pose.slot(name);
  if (slot < 0) base::Log::error("rig '" + rig().name() + "' has no slot '" + std::string(name) + "'");
  return slot;
}

void Skeleton::setPicture(std::string_view slot, std::string_view picture) {
  const int number = this->slot(slot);
  if (number < 0) return;
  const auto& pictures = rig().pictures();
  const auto found = std::find(pictures.begin(), pictures.end(), picture);
  // An empty name gets past this check and becomes -1 below, which stands for no picture.
  if (found == pictures.end() && !picture.empty()) {
    base::Log::error("rig '" + rig().name() + "' has no picture '" + std::string(picture) + "'");
    return;
  }
  pose().setPicture(number, picture.empty() ? -1 : static_cast<int>(found - pictures.begin()));
}

const std::string& Skeleton::picture(std::string_view slot) const {
  // Static, because the caller gets a reference that must outlive this call.
  static const std::string none;
  const int number = this->slot(slot);
  const int picture = number < 0 ? -1 : figure().pose.picture(number);
  return picture < 0 ? none : rig().pictures()[static_cast<size_t>(picture)];
}

void Skeleton::resetPicture(std::string_view slot) {
  const int number = this->slot(slot);
  if (number >= 0) pose().setPicture(number, rig().slots()[static_cast<size_t>(number)].picture);
}

Color Skeleton::slotTint(std::string_view slot) const {
  const int number = this->slot(slot);
  return number < 0 ? Color{} : figure().pose.tint(number);
}

void Skeleton::setSlotTint(std::string_view slot, Color tint) {
  const int number = this->slot(slot);
  if (number >= 0) pose().setTint(number, tint);
}

void Skeleton::resetSlots() { pose().resetSlots(); }
void Skeleton::resetPose() { pose().reset(); }
void Skeleton::refresh() { tracks().apply(); }

Affine Skeleton::figurePlace() const {
  Affine place = object().place();
  // In a canvas a bone at 0.5 figure units lies 50 units from the figure's origin. Only the x axis
  // takes the sign of the flip, which mirrors left to right.
  const float unit = isInCanvas() ? 100 : 1;  // a canvas counts in units of the pictures
  place.axisX = place.axisX * (flipped_ ? -unit : unit);
  place.axisY = place.axisY * unit;
  return place;
}

Rect Skeleton::bounds() const { return boundsOf(figurePlace(), figure().pose.bounds()); }

void Skeleton::draw(DrawList& list) {
  const Pose& pose = figure().pose;
  const Affine figure = figurePlace();
  list.style(material_);
  if (flash_.a > 0) list.flash(flash_);
  const int slots = static_cast<int>(rig().slots().size());
  for (int slot = 0; slot < slots; ++slot) {
    const Rig::Part* part = pose.part(slot);
    const Color tint = pose.tint(slot) * color_;
    // The tint already includes color_, so a figure whose color has alpha 0 draws no pictures at
    // all.
    if (!part || tint.a <= 0) continue;
    const Pose::Place& bone = pose.bone(rig().slots()[static_cast<size_t>(slot)].bone);
    // The bone's axes are directions and are only turned; its origin is a point and also takes the
    // figure's position.
    const Affine place{figure.turn(bone.x), figure.turn(bone.y), figure.axisZ, figure.apply(Vec3(bone.origin))};
    list.picture(*part->picture, place, part->rect, tint);
  }
  // Alpha 0 ends the flash, so that it does not carry over to what is drawn next.
  if (flash_.a > 0) list.flash({1, 1, 1, 0});
}

void Skeleton::advance(float seconds) {
  tracks().advance(seconds);
  // Comes after the tracks have advanced, since move() reads the travel of this step from them.
  if (RootMotion* mover = mover_.get()) mover->move();
}

void Skeleton::onCreate() { figure(); }

void Skeleton::onEnable() {
  Drawable::onEnable();
  tracks().setHeard(true);
  // From here on Skeletons::onPose() advances this figure in each frame, until onDisable() takes
  // it out.
  Skeletons::skeletons().emplace_back(this);
}

void Skeleton::onDisable() {
  tracks().setHeard(false);
  std::erase(Skeletons::skeletons(), base::Ref<Skeleton>(this));
  Drawable::onDisable();
}

// Bones.

const std::string& Bone::name() const {
  static const std::string none;
  if (!skeleton_) return none;
  const auto& bones = skeleton_->rig().bones();
  const auto index = static_cast<size_t>(index_);
  return index < bones.size() ? bones[index].name : skeleton_->rig().points()[index - bones.size()];
}

// Where the values of a bone begin; none for a point.
static Pose* poseOf(const base::Ref<Skeleton>& skeleton, int bone) {
  return skeleton && bone < static_cast<int>(skeleton->rig().bones().size()) ? &skeleton->pose() : nullptr;
}

float Bone::value(int which) const {
  const Pose* pose = poseOf(skeleton_, index_);
  // Values lie in one flat row, PER_BONE for each bone, so `which` is the offset within the bone's
  // own stretch.
  return pose ? pose->value(index_ * Rig::PER_BONE + which) : 0;
}

void Bone::setValue(int which, float value) const {
  if (Pose* pose = poseOf(skeleton_, index_)) pose->setValue(index_ * Rig::PER_BONE + which, value);
}

Pose::Place Bone::place() const {
  if (!skeleton_) return {};
  const Pose& pose = skeleton_->pose();
  const int bones = static_cast<int>(skeleton_->rig().bones().size());
  Pose::Place place = index_ < bones ? pose.bone(index_) : pose.point(index_ - bones);
  if (skeleton_->isFlipped()) {
    // The pose itself is never mirrored; a flip is applied on reading. An origin of (2, 1) comes
    // out as (-2, 1).
    for (Vec2* each : {&place.x, &place.y, &place.origin}) each->x = -each->x;
  }
  return place;
}

float Bone::figureAngle() const { return place().x.angle(); }

Vec2 Bone::worldPosition() const {
  if (!skeleton_) return {};
  const int bones = static_cast<int>(skeleton_->rig().bones().size());
  const Pose& pose = skeleton_->pose();
  // Takes the origin straight from the pose, because figurePlace() already mirrors; going through
  // place() would mirror it twice.
  return skeleton_->figurePlace().apply(index_ < bones ? pose.bone(index_).origin : pose.point(index_ - bones).origin);
}

float Bone::worldAngle() const {
  // The other way round from worldPosition(): place() has mirrored already, so the object's own
  // place is used instead of figurePlace().
  return skeleton_ ? skeleton_->object().place().turn(Vec3(place().x)).xy().angle() : 0;
}

float Bone::localAngle(float figureAngle) const {
  const Pose* pose = poseOf(skeleton_, index_);
  if (!pose) return 0;
  Vec2 way{std::cos(figureAngle / DEGREES), std::sin(figureAngle / DEGREES)};
  // Undoes the mirroring of place(), as the parent's axes below come unmirrored from the pose.
  if (skeleton_->isFlipped()) way.x = -way.x;
  const int parent = skeleton_->rig().bones()[static_cast<size_t>(index_)].parent;
  // A bone without a parent has the figure's own axes, so nothing needs converting.
  if (parent < 0) return way.angle();
  const Pose::Place& above = pose->bone(parent);
  // The determinant of the parent's axes, by which the inverse below divides. With a parent turned
  // by 90 degrees, x is (0, 1), y is (-1, 0) and the area is 1; asking for 120 then gives 120 - 90
  // = 30.
  const float area = above.x.x * above.y.y - above.x.y * above.y.x;
  // A parent scaled to nothing along an axis has no inverse.
  if (area == 0) return 0;
  // `way` in the parent's axes.
  return Vec2{(way.x * above.y.y - way.y * above.y.x) / area, (way.y * above.x.x - way.x * above.x.y) / area}.angle();
}

}  // namespace engine
