/*
 * Animates the hand of a hint in an endless loop of press, slide, hold and release.
 * PlayTutorialAnimation picks the settings for the kind of hint, resets hand, container and extra
 * image, and starts the first loop; the end of each loop starts the next until
 * StopTutorialAnimation. The active state of the object doubles as the mark that it is playing.
 * FingerTestAnimation runs the same loop with a bare hand.
 */
#include "ui/level/TutorialFingerAnimation.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/level/FingerAnimationData.h"

namespace KTV {

void describe(engine::Enum<FingerTutorialAnimationType>& names) { engine::nameAsInCode(names); }
void describe(engine::Enum<FingerPosition>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<TutorialFingerData>& type) {
  type.field("fingerAnimType", &TutorialFingerData::fingerAnimType).required();
  type.field("animData", &TutorialFingerData::animData).required();
  type.field("fingerPosition", &TutorialFingerData::fingerPosition);
}
void describe(engine::Type<TutorialFingerAnimation>& type) {
  using T = TutorialFingerAnimation;
  type.field("uiRect", &T::uiRect_).fromOwnObject();
  type.field("tutorialFingerData", &T::tutorialFingerData_);
  type.field("handImage", &T::handImage_).required();
  type.field("imageContainer", &T::imageContainer_).required();
  type.field("descText", &T::descText_).required();
  type.field("leftPosX", &T::leftPosX_);
  type.field("leftRotZ", &T::leftRotZ_);
  type.field("rightPosX", &T::rightPosX_);
  type.field("rightRotZ", &T::rightRotZ_);
}
void describe(engine::Type<AimTutorialFingerAnimation>& type) { type.base<TutorialFingerAnimation>(); }
void describe(engine::Type<FingerTestAnimation>& type) {
  type.field("handImage", &FingerTestAnimation::handImage_).fromChildren().required();
  type.field("animData", &FingerTestAnimation::animData_).required();
}
static engine::Registered<TutorialFingerAnimation> registered;
static engine::Registered<AimTutorialFingerAnimation> registeredAim;
static engine::Registered<FingerTestAnimation> registeredTest;

namespace {

// In seconds, and added before every loop of the aiming hint, not just the first.
constexpr float AIM_LOOP_DELAY = 1;

engine::Tween slide(engine::UiRect& rect, engine::Vec2 to, float duration) {
  return engine::tween(rect, &engine::UiRect::anchoredPosition, &engine::UiRect::setAnchoredPosition, to, duration)
      .ease(engine::Ease::OutSine);
}

// Press, slide, hold and release; what moves along may be none.
engine::Sequence handLoop(engine::Image& hand, engine::UiRect* container, engine::Image* extra, float delay,
                          const FingerAnimationData& data, float lastFade) {
  // All times count from the start of the sequence. With no delay and the default settings the
  // press is at 0, the slide at 1 and the release at 1 + 0.4 + 1 = 2.4, so the loop ends at 2.8.
  const float middle = delay + data.midAnimDelay;
  const float end = middle + data.animationDuration + data.endAnimationDelay;
  const float duration = data.animationDuration, fade = data.fadeAnimDuration;
  // Asked once for each loop: a target that moves during the slide is not followed, but the next
  // loop aims afresh.
  const engine::Vec2 target = data.GetEndAnchorPos();
  engine::Sequence loop = engine::sequence();
  if (extra) loop.insert(delay, engine::tweenAlpha(*extra, data.endFadeValue, fade));
  // Steps inserted at the same time run together, so the hand grows while it fades in. The second
  // scaling has the same goal as the first and holds the size during the slide.
  loop.insert(delay, engine::tweenAlpha(hand, data.endFadeValue, fade))
      .insert(delay, engine::tweenScale(hand.object(), data.endScaleFactor, duration).ease(engine::Ease::OutBack))
      .insert(middle, engine::tweenScale(hand.object(), data.endScaleFactor, duration))
      .insert(middle, slide(engine::UiRect::of(hand.object()), target, duration));
  // The container takes the same path in the same time, which keeps the extra image under the
  // finger.
  if (container) loop.insert(middle, slide(*container, target, duration));
  // Undoes the press in size and alpha but not in position; the hand stays at the target until the
  // next reset.
  loop.insert(end, engine::tweenScale(hand.object(), data.initScaleFactor, duration))
      .insert(end, engine::tweenAlpha(hand, lastFade, fade));
  if (extra) loop.insert(end, engine::tweenAlpha(*extra, data.initFadeValue, fade));
  return loop;
}

void resetHand(engine::Image& hand, const FingerAnimationData& data) {
  engine::UiRect::of(hand.object()).setAnchoredPosition(data.initAnchorPos);
  hand.object().setScale(data.initScaleFactor);
  hand.setAlpha(data.initFadeValue);
}

}  // namespace

void TutorialFingerAnimation::PlayTutorialAnimation(FingerTutorialAnimationType type) {
  // Repeated calls while the hand is playing change nothing, not even for another type; stop it
  // first.
  if (object().isActiveSelf()) return;
  // The same type again keeps its settings and its extra image.
  if (type != animationType_) choose(type);
  // A type without an entry in the list leaves the hand inactive.
  if (!animData_) return;
  object().setActive(true);
  showCaption();
  resetStartValues(*animData_);
  startLoop(0);
}

void TutorialFingerAnimation::choose(FingerTutorialAnimationType type) {
  animationType_ = type;
  // Cleared first, so that a type without an entry does not keep the settings of the one before.
  animData_ = nullptr;
  FingerPosition side = FingerPosition::LEFT;
  for (const TutorialFingerData& each : tutorialFingerData_) {  // the last one counts
    if (each.fingerAnimType != type) continue;
    animData_ = each.animData;
    side = each.fingerPosition;
  }
  const bool isLeft = side == FingerPosition::LEFT;
  engine::Object& hand = handImage_->object();
  // Only x depends on the side; y stays as it is.
  hand.setPosition({isLeft ? leftPosX_ : rightPosX_, hand.position().y});
  hand.setAngle(isLeft ? leftRotZ_ : rightRotZ_);
  // The member is emptied as the old image goes back to the pool, so the early return below leaves
  // no pointer to it.
  if (engine::Image* old = std::exchange(spawnedImage_, nullptr)) PoolManager::Despawn(old->object());
  if (!animData_ || !animData_->spawnImage) return;
  spawnedImage_ = &PoolManager::Spawn(*animData_->spawnImage, &imageContainer_->object());
  spawnedImage_->setAlpha(0);
  // Stays inactive until resetStartValues switches it on for the first loop.
  spawnedImage_->object().setActive(false);
}

// A stick is only aimed once the player has looked.
void TutorialFingerAnimation::startLoop(float initialDelay) {
  // For aiming, both delays add up: with a loop delay of 1 the next press comes 1 + 1 = 2 seconds
  // after the last loop ended. Other hints wait only for the delay built into the loop.
  if (animationType_ != FingerTutorialAnimationType::AIM_ANIM) return AnimateHandTap(initialDelay);
  delayTween_ = engine::callAfter(AIM_LOOP_DELAY, [this, initialDelay] { AnimateHandTap(initialDelay); });
  delayTween_.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
}

// Runs once for each play, so the caption fades in a single time and stays while the hand loops.
// It needs animData_ to be set.
void TutorialFingerAnimation::showCaption() {
  descText_->object().setActive(animData_->hasDescText);
  if (!animData_->hasDescText) return;
  descText_->setText(animData_->descText);
  descText_->setAlpha(0);
  engine::tweenAlpha(*descText_, 1, animData_->fadeAnimDuration).unscaled(TimeController::DevIgnoreUITimeScale);
}

void TutorialFingerAnimation::resetStartValues(const FingerAnimationData& data) {
  if (spawnedImage_) {
    spawnedImage_->object().setActive(true);
    spawnedImage_->setAlpha(data.initFadeValue);
  }
  imageContainer_->setAnchoredPosition(data.initAnchorPos);
  resetHand(*handImage_, data);
}

void TutorialFingerAnimation::AnimateWithAnimData(float initalDealy, const FingerAnimationData& data) {
  // The last loop left hand and container at the target, so each one has to begin from the start
  // values again.
  resetStartValues(data);
  animation_ = handLoop(*handImage_, imageContainer_, spawnedImage_, initalDealy, data, data.initFadeValue);
  animation_.owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, delay = data.loopAnimationDelay] { startLoop(delay); });
}

void TutorialFingerAnimation::StopTutorialAnimation() {
  // A pending pause would otherwise start a new loop after the stop.
  delayTween_.kill();
  // Rewound before it is killed, while there is still a sequence to take back to its start.
  animation_.rewind();
  animation_.kill();
  descText_->object().setActive(false);
  // Also what allows PlayTutorialAnimation to run again.
  object().setActive(false);
}

void FingerTestAnimation::onStart() { animate(0); }

// Moves neither container nor extra image, always fades the hand out to 0 and does not ask for
// unscaled time. The first loop has no delay; later ones take it from the settings.
void FingerTestAnimation::animate(float initialDelay) {
  resetHand(*handImage_, *animData_);
  handLoop(*handImage_, nullptr, nullptr, initialDelay, *animData_, 0).owner(*this).onComplete([this] {
    animate(animData_->loopAnimationDelay);
  });
}

}  // namespace KTV
