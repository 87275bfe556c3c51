#include "ui/chests_cards/chests/UIChestObject.h"

#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/levels/CoreEnums.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/UIDoubleParticleSystem.h"

namespace KTV {

using kvlib::Rarity;

void describe(engine::Type<UIChestObject::RarityToSkin>& type) {
  type.field("rarity", &UIChestObject::RarityToSkin::rarity);
  type.field("skin", &UIChestObject::RarityToSkin::skin);
}

void describe(engine::Type<UIChestObject>& type) {
  using T = UIChestObject;
  type.field("canvas", &T::canvas_).fromOwnObject();
  type.field("tweenButton", &T::tweenButton_).fromChildren().required();
  type.field("skeletonGraphic", &T::skeletonGraphic_).fromChildren().required();
  type.field("rarityToSkinList", &T::rarityToSkinList_).required();
  type.field("starSkin", &T::starSkin_);
  type.field("xpSkin", &T::xpSkin_);
  type.field("medalsSkin", &T::medalsSkin_);
  type.field("eventsSkin", &T::eventsSkin_);
  type.field("rankUpSkin", &T::rankUpSkin_);
  type.field("doublePS", &T::doublePS_).fromChildren();
  type.field("instantCanvasGroup", &T::instantCanvasGroup_);
  type.field("chestJumpSound", &T::chestJumpSound_);
  type.field("clickArea", &T::clickArea_).required();
  type.field("bounceAnimateColor", &T::bounceAnimateColor_);
}
static engine::Registered<UIChestObject> registered;

void UIChestObject::onCreate() {
  InitStoreTimes();
  skeletonGraphic_->tracks().event.add(base::method<&UIChestObject::OnSkeletonEvent>(this));
}

// Of the animations in which something travels, whatever the figure is made of.
void UIChestObject::InitStoreTimes() {
  for (const std::string& name : {jumpAnimationName_, jumpAndOpenAnimationName_, jumpUpAnimationName_,
                                  openCardAnimationName_, openNewCardAnimationName_}) {
    const engine::Animation* animation = skeletonGraphic_->rig().animation(name);
    const EventTimes times{animation ? animation->eventTime(startEventName_) : -1,
                           animation ? animation->eventTime(endEventName_) : -1};
    if (times.start < 0 || times.end < 0) {
      throw std::invalid_argument("Animation [" + name + "] MUST have START and END events!");
    }
    eventTimes_[name] = times;
  }
}

void UIChestObject::OnSpawn() {
  if (canvas_) canvas_->setOwnOrder(false);
  skeletonGraphic_->tracks().clear();
  skeletonGraphic_->resetPose();
  skeletonGraphic_->resetSlots();
  skeletonGraphic_->setColor(engine::Color());
  if (doublePS_) doublePS_->object().setActive(false);
}

void UIChestObject::OnDespawn() {
  arrival_.kill();  // whoever gets it next has it where he put it
  stop(travel_);
  tweenButton_->setInteractable(true);
  clickArea_->setActive(true);
  if (doublePS_) doublePS_->object().setActive(false);
}

// --- looks ---

void UIChestObject::Initalize(kvlib::Chest* chest) {
  if (!chest) return;
  if (chest->isStarChest()) return Dress(starSkin_, 0);
  if (chest->isXPChest()) return Dress(xpSkin_, 0);
  if (chest->isMedalsChest()) return Dress(medalsSkin_, 0);
  if (chest->isEventChest()) return Dress(eventsSkin_, 0);
  if (chest->isRankUpChest()) return Dress(rankUpSkin_, 0);
  Initalize(chest->getRarity(), chest->getTier());
}

void UIChestObject::Initalize(kvlib::ChestOpenResult* result) {
  if (!result) return;
  if (result->isXPChest) return Dress(xpSkin_, 0);
  if (result->isMedalsChest) return Dress(eventsSkin_, 0);  // of a finished mission
  if (result->isEventChest) return Dress(medalsSkin_, 0);   // of the medals timeline
  Initalize(result->chestRarity, result->chestTier);
}

void UIChestObject::Initalize(Rarity rarity, int tier) { Dress(SkinOf(rarity), tier); }

const std::string& UIChestObject::SkinOf(Rarity rarity) const {
  for (auto it = rarityToSkinList_.rbegin(); it != rarityToSkinList_.rend(); ++it) {
    if (it->rarity == rarity) return it->skin;
  }
  throw std::runtime_error(std::string("No Skin For Rarity ") + kvlib::nameOf(rarity));
}

void UIChestObject::Dress(const std::string& skin, int tier) {
  if (instantCanvasGroup_) instantCanvasGroup_->object().setActive(false);
  skeletonGraphic_->setSkin(skin);
  const std::string badges[] = {tier1Attachment_, tier2Attachment_, tier3Attachment_, tier4Attachment_};
  skeletonGraphic_->setPicture(tierSlot_, tier >= 1 && tier <= 4 ? badges[tier - 1] : std::string());
}

const char* UIChestObject::RarityToString(Rarity rarity) {
  constexpr const char* TERMS[] = {"chest/common", "chest/rare", "chest/epic", "chest/legendary", ""};
  return TERMS[static_cast<size_t>(rarity)];
}

engine::Bone UIChestObject::CardBone() const { return skeletonGraphic_->bone(cardBone_); }
engine::Vec3 UIChestObject::CardPosition() const { return engine::Vec3(CardBone().worldPosition()); }

float UIChestObject::CardAlpha() const { return skeletonGraphic_->slotTint(alphaSlot_).a; }

// --- movements ---

float UIChestObject::Length(const std::string& animation) const {
  const engine::Animation* found = skeletonGraphic_->rig().animation(animation);
  return found ? found->length() : 0;
}

// By the clock and not by the animation, which others may replace.
void UIChestObject::CallAfter(const std::string& animation, Action done) {
  if (done) engine::callAfter(Length(animation), std::move(done)).owner(*this);
}

void UIChestObject::PlayThenIdle(const std::string& animation, Action completeCB) {
  skeletonGraphic_->tracks().set(NORMAL_ANIM_LAYER, animation, false);
  skeletonGraphic_->tracks().queue(NORMAL_ANIM_LAYER, idleAnimationName_, true);
  CallAfter(animation, std::move(completeCB));
}

void UIChestObject::PlayIdleAnimaiton() { skeletonGraphic_->tracks().set(NORMAL_ANIM_LAYER, idleAnimationName_, true); }

void UIChestObject::PlayShakeAnimation(Action completeCB) {
  if (ac_) ac_->PlayUISound(chestJumpSound_);
  PlayThenIdle(shakeAnimName_, std::move(completeCB));
}

void UIChestObject::PlayDropDownAnimation(Action completeCb) {
  PlayThenIdle(dropDownAnimationName_, std::move(completeCb));
}
void UIChestObject::PlayChestDropAnimation(Action completeCb) {
  PlayThenIdle(jumpDownAnimationName_, std::move(completeCb));
}

void UIChestObject::PlayJumpAnimation(Action cb, const std::string& sound) {
  if (ac_ && !sound.empty()) ac_->PlayUISound(sound);
  PlayThenIdle(jumpAnimationName_, std::move(cb));
}

void UIChestObject::PlayStaticAnimation() { skeletonGraphic_->tracks().set(NORMAL_ANIM_LAYER, "static", false); }

void UIChestObject::PlayDespawnAnimation(Action completeCB) {
  skeletonGraphic_->tracks().set(NORMAL_ANIM_LAYER, despawnAnimationName_, false);
  skeletonGraphic_->tracks().queueEmpty(NORMAL_ANIM_LAYER, 0);
  CallAfter(despawnAnimationName_, std::move(completeCB));
}

void UIChestObject::PlayOpenCardAnimation() { PlayCard(openCardAnimationName_); }
void UIChestObject::PlayOpenNewCardAnimation() { PlayCard(openNewCardAnimationName_); }

void UIChestObject::PlayCard(const std::string& animation) {
  skeletonGraphic_->tracks().set(OVERALL_ANIM_LAYER, openLidAnimationName_, false);
  skeletonGraphic_->tracks().set(CARD_ANIM_LAYER, animation, false);
  CallAfter(animation, [this] { PlayIdleAnimaiton(); });
}

void UIChestObject::PlayOpenLidAnimation(Action cb) {
  skeletonGraphic_->tracks().set(NORMAL_ANIM_LAYER, idleOpenAnimationName_, true);
  CallAfter(idleOpenAnimationName_, [this, cb = std::move(cb)] {
    if (cb) TimeController::ExecuteDelayedAction(this, cb);
  });
}

void UIChestObject::OnSkeletonEvent(engine::TrackEntry& entry, const std::string& event) {
  if (event == smokeEventName_ && entry.name() == dropDownAnimationName_) PlaySmokeParticleSystem();
}

void UIChestObject::PlaySmokeParticleSystem() {
  if (!doublePS_) return;
  doublePS_->object().setActive(true);
  doublePS_->Stop();
  doublePS_->Play();
}

void UIChestObject::PlayJumpAnimationWithEndPos(const std::string& animationName, engine::Vec3 endPoint,
                                                bool appendIdleAnimation, bool appendJumpTop, Action onAnimComplete) {
  arrival_.complete();  // of an earlier jump
  engine::Tracks& tracks = skeletonGraphic_->tracks();
  engine::TrackEntry& entry = tracks.set(NORMAL_ANIM_LAYER, animationName, false);
  if (appendIdleAnimation) {
    tracks.queue(NORMAL_ANIM_LAYER, idleAnimationName_, true);
  } else if (appendJumpTop) {
    tracks.queue(NORMAL_ANIM_LAYER, idleJumpWaitAnimation_, true);
  } else {
    tracks.queueEmpty(NORMAL_ANIM_LAYER, 0);
  }
  const bool isUp = animationName == jumpUpAnimationName_;
  travel_ = start(Travel(&entry, isUp ? JumpUpAnimationEventTimes() : JumpAnimationEventTimes(), endPoint));
  arrival_ = engine::callAfter(Length(animationName), [this, endPoint, onAnimComplete = std::move(onAnimComplete)] {
               stop(travel_);
               object().setWorldPosition(endPoint);
               if (onAnimComplete) onAnimComplete();
             }).owner(*this);
}

engine::Routine UIChestObject::Travel(base::Ref<engine::TrackEntry> entry, EventTimes window, engine::Vec3 endPoint) {
  const engine::Vec3 from = object().worldPosition();
  float progress = 0;
  while (progress < 1 && entry) {
    progress = engine::clamp01((entry->animationTime() - window.start) / (window.end - window.start));
    if (progress > 0) object().setWorldPosition(from + (endPoint - from) * progress);
    co_await engine::nextFrame();
  }
}

void UIChestObject::ApplyBounceAnimation(Action onCompleteCB) {
  engine::Object& graphic = skeletonGraphic_->object();
  const float scale = graphic.scale().x;
  const engine::Sequence bounce = engine::sequence();
  for (const float factor : {1.12f, 0.86f, 1.0f}) {
    bounce.append(engine::tweenScale(graphic, scale * factor, BOUNCE_STEP));
  }
  const engine::Color colors[] = {engine::Color(), bounceAnimateColor_, engine::Color()};
  for (size_t i = 0; i < std::size(colors); ++i) {
    bounce.insert(static_cast<float>(i) * BOUNCE_STEP, engine::tweenColor(*skeletonGraphic_, colors[i], BOUNCE_STEP));
  }
  bounce.owner(*this).onComplete(std::move(onCompleteCB));
}

}  // namespace KTV
