#include "ui/home/levels/PageTurn.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<PageTurn>& type) {
  type.field("offsetX", &PageTurn::offsetX);
  type.field("duration", &PageTurn::duration);
  type.field("delay", &PageTurn::delay);
}

void PageTurn::Place(engine::CanvasGroup& page, float x, float alpha, bool isShown) {
  engine::UiRect::of(page.object()).setAnchoredPosition({x, 0});
  page.setAlpha(alpha);
  page.object().setActive(isShown);
}

void PageTurn::Play(engine::CanvasGroup& from, engine::CanvasGroup& to, bool onwards, Action completeCB) const {
  const float side = onwards ? offsetX : -offsetX;
  Place(to, side, 0, true);
  const engine::Sequence sequence = engine::sequence();
  const auto slide = [&](engine::CanvasGroup& page, float x, float alpha) {
    engine::UiRect& rect = engine::UiRect::of(page.object());
    const auto move = [&rect](float at) { rect.setAnchoredX(at); };
    sequence.insert(delay, engine::tween<float>(
                               rect, [&rect] { return rect.anchoredPosition().x; }, move, x, duration));
    sequence.insert(delay, engine::tweenAlpha(page, alpha, duration));
  };
  slide(from, -side, 0);
  slide(to, 0, 1);
  if (!onwards) sequence.ease(engine::Ease::OutSine);
  sequence.unscaled(TimeController::DevIgnoreUITimeScale).owner(to);
  sequence.onComplete([&from, completeCB = std::move(completeCB)] {
    from.object().setActive(false);
    if (completeCB) completeCB();
  });
}

}  // namespace KTV
