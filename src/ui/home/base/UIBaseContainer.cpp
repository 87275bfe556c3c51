#include "ui/home/base/UIBaseContainer.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"

namespace KTV {

constexpr float DURATION = 0.3f, BACK_AT = 0.61f, GROWN = 1.3f;

void describe(engine::Type<BaseLevelObjects>& type) {
  using T = BaseLevelObjects;
  type.field("level", &T::level);
  type.field("greenObjects", &T::greenObjects);
  type.field("redObjects", &T::redObjects);
  type.field("blueObjects", &T::blueObjects);
  type.field("textDescriptions", &T::textDescriptions);
}

void describe(engine::Type<UIBaseContainer>& type) {
  using T = UIBaseContainer;
  type.field("greenColor", &T::greenColor_);
  type.field("redColor", &T::redColor_);
  type.field("blueColor", &T::blueColor_);
  type.field("levelObjects", &T::levelObjects_);
}
static engine::Registered<UIBaseContainer> registered;

void UIBaseContainer::InitalizeWithLevel(int level, bool animated, Action completeCB) {
  CancelUpgradeAnimation();
  if (animated) upgradeSeq_ = engine::sequence();
  const auto paint = [&](const std::vector<engine::Image*>& images, engine::Color color) {
    for (engine::Image* image : images) {
      if (animated) {
        upgradeSeq_.insert(0, engine::tweenColor(*image, color, DURATION));
      } else {
        image->setColor(color);
      }
    }
  };
  for (const BaseLevelObjects& each : levelObjects_) {
    for (engine::Label* text : each.textDescriptions) text->object().setActive(false);
  }
  for (const BaseLevelObjects& each : levelObjects_) {
    if (each.level != level) continue;
    objects_ = &each;
    paint(each.greenObjects, greenColor_);
    paint(each.redObjects, redColor_);
    paint(each.blueObjects, blueColor_);
    for (engine::Label* text : each.textDescriptions) {
      text->object().setActive(true);
      text->setAlpha(animated ? 0 : 1);
      if (animated) upgradeSeq_.insert(0, engine::tweenAlpha(*text, 1, DURATION));
    }
  }
  if (!animated) return;
  upgradeSeq_.onComplete([completeCB = std::move(completeCB)] {
    if (completeCB) completeCB();
  });
  upgradeSeq_.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this);
}

void UIBaseContainer::UpgradeLevel(Action completeCB) {
  CancelUpgradeAnimation();
  upgradeSeq_ = engine::sequence();
  if (objects_) {
    for (engine::Image* image : objects_->redObjects) {
      upgradeSeq_.insert(0, engine::tweenScale(image->object(), GROWN, DURATION));
      upgradeSeq_.insert(0, engine::tweenColor(*image, greenColor_, DURATION));
      upgradeSeq_.insert(BACK_AT, engine::tweenScale(image->object(), 1, DURATION));
    }
    for (engine::Label* text : objects_->textDescriptions) {
      upgradeSeq_.insert(0, engine::tweenAlpha(*text, 0, DURATION));
    }
  }
  upgradeSeq_.onComplete([completeCB = std::move(completeCB)] {
    if (completeCB) completeCB();
  });
  upgradeSeq_.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this);
}

}  // namespace KTV
