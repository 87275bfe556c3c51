/*
 * Plays one achievement toast: ask for the picture, wait for it at most ten seconds, slide in,
 * stay, slide out. The routine and the picture callback meet in loading_: it names the toast still
 * waiting, and clearing it ends the wait early.
 */
#include "ui/framework/widgets/ToastAchievements.h"

#include "NativeComm/components/GameLibRecords.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace KTV {

using NativeComm::components::gamelib::Achievement;

constexpr float LONGEST_LOADING = 10;  // seconds

void describe(engine::Type<ToastAchievements>& type) {
  using T = ToastAchievements;
  type.field("image", &T::image_).required();
  type.field("title", &T::title_).required();
  type.field("interpolationCurve", &T::interpolationCurve_).required();
}
static engine::Registered<ToastAchievements> registered;

void ToastAchievements::onCreate() {
  engine::UiRect& rect = engine::UiRect::of(object());
  // One own height and 10 more above the place in the layout: a height of 80 hides it 90 higher.
  // Read here, before a slide moves the object.
  above_ = rect.anchoredPosition() + engine::Vec2{0, rect.sizeDelta().y + Y_OFFSET};
}

// The picture may take a while; without it the title speaks for itself.
engine::Routine ToastAchievements::ShowToastRoutine(Toast toast) {
  loading_ = nullptr;
  const auto* achievement = std::any_cast<std::shared_ptr<Achievement>>(&toast->obj);
  if (achievement && *achievement) {
    // Set before the request, because a callback that came at once would have its reset
    // overwritten, and the wait would last to the deadline.
    loading_ = toast;
    (*achievement)->loadImage([self = base::Ref(this), toast](NativeComm::Text bytes) {
      // The answer may come when this component is gone or a later toast is on. Then it is
      // dropped, so a picture does not end up beside another title.
      if (self && self->loading_ == toast) self->OnPictureLoaded(bytes);
    });
    title_->setText((*achievement)->name.value_or(""));
  }
  const double deadline = engine::Time::now() + LONGEST_LOADING;
  while (loading_ && engine::Time::now() < deadline) co_await engine::nextFrame();

  const engine::Vec2 shown{0, -END_Y_OFFSET};
  co_await engine::finished(start(Slide(above_, shown)));
  co_await engine::seconds(toast->duration);
  co_await engine::finished(start(Slide(shown, above_)));
}

void ToastAchievements::OnPictureLoaded(const std::optional<std::string>& bytes) {
  // Cleared before the bytes are looked at, so that a failed download ends the wait too.
  loading_ = nullptr;
  std::unique_ptr<engine::OwnPicture> picture = bytes ? SpriteUtils::GetSpriteFromBytes(*bytes) : nullptr;
  if (!picture) return;
  image_->setPicture(picture->picture());
  // Replaces the old picture only after the image has let go of it.
  picture_ = std::move(picture);
}

engine::Routine ToastAchievements::Slide(engine::Vec2 from, engine::Vec2 to) {
  engine::UiRect& rect = engine::UiRect::of(object());
  for (float time = 0; time < MOVEMENT_DURATION; time += engine::Time::delta()) {
    rect.setAnchoredPosition(from + (to - from) * engine::clamp01(interpolationCurve_.at(time / MOVEMENT_DURATION)));
    co_await engine::nextFrame();
  }
  rect.setAnchoredPosition(to);
}

}  // namespace KTV
