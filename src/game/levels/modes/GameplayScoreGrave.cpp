/*
 * Shows one friend's score as a gravestone that rises, reveals its text and picture, and later
 * sinks again. Initalize fills it and leaves it below ground, Show and Hide run the motion, and
 * OnDespawn prepares it for reuse from the pool. Show needs an Initalize before it, which picks
 * the stone variant. Both motions share motion_, so each first kills the one still running.
 */
#include "game/levels/modes/GameplayScoreGrave.h"

#include "GCore/core/FBScore.h"
#include "engine/core/Type.h"
#include "engine/render/Sprite.h"
#include "engine/render/text/WorldText.h"
#include "game/framework/helpers/RandomUtils.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

void describe(engine::Type<GameplayScoreGraveVariant>& type) {
  type.field("spriteRenderer", &GameplayScoreGraveVariant::spriteRenderer_).fromOwnObject().required();
}
void describe(engine::Type<GameplayScoreGrave>& type) {
  using T = GameplayScoreGrave;
  type.field("scoreText", &T::scoreText_).required();
  type.field("positionText", &T::positionText_).required();
  type.field("avatarImage", &T::avatarImage_).required();
  type.field("glow", &T::glow_).required();
  type.field("defaultAvatarSprite", &T::defaultAvatarSprite_).required();
  type.field("graveContainer", &T::graveContainer_).required();
  type.field("graveVariants", &T::graveVariants_).fromChildren().required();
}
static engine::Registered<GameplayScoreGrave> registered;
static engine::Registered<GameplayScoreGraveVariant> registeredVariant;

namespace {

constexpr float STEP = 0.3f;  // seconds: each of the two halves of its rise and of its fall
constexpr float RISEN_Y = -0.7f;
constexpr float MIN_SCALE = 0.6f, MAX_SCALE = 0.7f, MAX_TILT = 3;

}  // namespace

void GameplayScoreGrave::OnSpawn() {
  for (GameplayScoreGraveVariant* variant : graveVariants_)
    variant->object().setActive(variant == currentGraveVariant_);
}

void GameplayScoreGrave::OnDespawn() {
  motion_.kill();
  // Initalize reads the glow's alpha as its target and then sets it to 0, so it is restored here;
  // otherwise the next use would read 0 and the glow would stay dark.
  if (initAlpha_ > 0) glow_->setAlpha(initAlpha_);
  if (currentGraveVariant_) std::exchange(currentGraveVariant_, nullptr)->object().setActive(false);
}

void GameplayScoreGrave::Initalize(const kvlib::FBScore& score, const AvatarsByKey* avatars) {
  shown_ = false;
  positionText_->setText(UIInstanceMain::ConvertNumberTOK(score.rank));
  scoreText_->setText(engine::format(
      UIInstanceMain::isMetric ? "{0:N0}<size=0.40>m</size>" : "{0:N0}<size=0.40>ft</size>", score.score));
  avatar_ = nullptr;
  // Without a picture, a key or a known avatar the default sprite is shown.
  if (avatars && score.getPic() && score.getPicCacheKey()) {
    const auto found = avatars->find(*score.getPicCacheKey());
    if (found != avatars->end()) avatar_ = found->second;
  }
  avatarImage_->setPicture(avatar_ ? avatar_.get() : defaultAvatarSprite_);
  setContentAlpha(0);
  initAlpha_ = glow_->alpha();
  glow_->setAlpha(0);

  currentGraveVariant_ = RandomUtils::GetRandomElement(graveVariants_);
  engine::Object& stone = currentGraveVariant_->object();
  const float scale = base::sharedRandom().range(MIN_SCALE, MAX_SCALE);
  stone.setScale({scale, scale, 1});
  stone.setAngle(base::sharedRandom().range(-MAX_TILT, MAX_TILT));
  // The stone starts its own height below zero: a sprite 2 high begins at -2 and rises to -0.7.
  // The world position goes into setPosition, hence the grave must still be at the origin.
  const engine::Vec3 place = graveContainer_->worldPosition();
  graveContainer_->setPosition({place.x, -currentGraveVariant_->SpriteRenderer()->size().y, place.z});
}

void GameplayScoreGrave::Show() {
  currentGraveVariant_->object().setActive(true);
  glow_->object().setActive(true);
  motion_.kill();
  motion_ = engine::sequence();
  motion_.owner(*this);
  // Glow and stone move from 0 to 0.3 s, then text and picture fade in until 0.6 s. OutBack
  // carries the stone a little past its target before it settles.
  motion_.insert(0, engine::tweenAlpha(*glow_, initAlpha_, STEP))
      .insert(0, engine::tweenY(*graveContainer_, RISEN_Y, STEP).ease(engine::Ease::OutBack))
      .callAt(STEP, [this] { shown_ = true; })
      .insert(STEP, fadeContent(1));
}

void GameplayScoreGrave::Hide(std::function<void(engine::Object&)> hidden) {
  shown_ = false;
  motion_.kill();
  // Never initialised, it has nothing to sink, so the callback runs at once.
  if (!currentGraveVariant_) return hidden(object());
  const float depth = -currentGraveVariant_->SpriteRenderer()->size().y;
  motion_ = engine::sequence().append(fadeContent(0)).append(engine::tweenY(*graveContainer_, depth, STEP));
  motion_.owner(*this);
  // The callback comes last, as it may hand the object back to the pool.
  motion_.onComplete([this, hidden = std::move(hidden)] {
    glow_->object().setActive(false);
    hidden(object());
  });
}

engine::Tween GameplayScoreGrave::fadeContent(float alpha) {
  return engine::tween<float>(
      *this, [this] { return contentAlpha_; }, [this](float value) { setContentAlpha(value); }, alpha, STEP);
}

void GameplayScoreGrave::setContentAlpha(float alpha) {
  // Kept because the tween in fadeContent reads its current value from here.
  contentAlpha_ = alpha;
  scoreText_->setColor(scoreText_->color().withAlpha(alpha));
  positionText_->setColor(positionText_->color().withAlpha(alpha));
  avatarImage_->setAlpha(alpha);
}

}  // namespace KTV
