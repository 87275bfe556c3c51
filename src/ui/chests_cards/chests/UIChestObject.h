#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Routine.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;
class UIDoubleParticleSystem;

// The one animated chest of all menus, out of UIChestSpawner's pool. Dressed by an Initalize(), moved by the others;
// every call back comes once, also when nobody sees the chest.
class UIChestObject : public engine::Component, public ISpawnable {
 public:
  static constexpr int NORMAL_ANIM_LAYER = 0, LIGHT_ANIM_LAYER = 1, CARD_ANIM_LAYER = 2, OVERALL_ANIM_LAYER = 3;
  static constexpr float BOUNCE_STEP = 1.0f / 15;
  struct EventTimes {
    float start = 0, end = 0;  // seconds into the animation, between which it travels
  };
  struct RarityToSkin {
    kvlib::Rarity rarity = kvlib::Rarity::Common;
    std::string skin;
  };

  void Initalize(kvlib::Chest* chest);             // none changes nothing
  void Initalize(kvlib::ChestOpenResult* result);  // the same
  void Initalize(kvlib::Rarity rarity, int tier);
  void InitStoreTimes();
  static const char* RarityToString(kvlib::Rarity rarity);  // the term of its name

  void PlayIdleAnimaiton();
  void ResetToIdleAnimation() { PlayIdleAnimaiton(); }
  void PlayShakeAnimation(Action completeCB);
  void PlayDropDownAnimation(Action completeCb);
  void PlayChestDropAnimation(Action completeCb);
  void PlayJumpAnimation(Action cb, const std::string& sound);
  void PlayStaticAnimation();
  void PlayDespawnAnimation(Action completeCB);
  void PlayOpenCardAnimation();
  void PlayOpenNewCardAnimation();
  void PlayOpenLidAnimation(Action cb);
  void PlaySmokeParticleSystem();
  // Jumps to a place in the scene. Then it idles, or waits in the air.
  void PlayJumpAnimationWithEndPos(const std::string& animationName, engine::Vec3 endPoint, bool appendIdleAnimation,
                                   bool appendJumpTop, Action onAnimComplete);
  void ApplyBounceAnimation(Action onCompleteCB);

  engine::Canvas* Canvas() const { return canvas_; }
  engine::Skeleton& SkeletonGraphic() const { return *skeletonGraphic_; }
  KTV::TweenButton* TweenButton() const { return tweenButton_; }
  engine::Object* ClickArea() const { return clickArea_; }
  engine::Bone CardBone() const;      // where a card leaves the chest
  engine::Vec3 CardPosition() const;  // the same in the scene
  float CardAlpha() const;
  const EventTimes& JumpAnimationEventTimes() const { return Times(jumpAnimationName_); }
  const EventTimes& JumpAndOpenAnimationEventTimes() const { return Times(jumpAndOpenAnimationName_); }
  const EventTimes& JumpUpAnimationEventTimes() const { return Times(jumpUpAnimationName_); }
  const EventTimes& OpenCardAnimationEventTimes() const { return Times(openCardAnimationName_); }
  const EventTimes& OpenNewCardAnimationEventTimes() const { return Times(openNewCardAnimationName_); }

  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override;

 private:
  friend void describe(engine::Type<UIChestObject>& type);
  void Dress(const std::string& skin, int tier);  // 0: no badge
  const std::string& SkinOf(kvlib::Rarity rarity) const;
  float Length(const std::string& animation) const;
  void CallAfter(const std::string& animation, Action done);
  void PlayThenIdle(const std::string& animation, Action completeCB);
  void PlayCard(const std::string& animation);
  const EventTimes& Times(const std::string& animation) const { return eventTimes_.at(animation); }
  engine::Routine Travel(base::Ref<engine::TrackEntry> entry, EventTimes window, engine::Vec3 endPoint);
  void OnSkeletonEvent(engine::TrackEntry& entry, const std::string& event);

  engine::Canvas* canvas_ = nullptr;
  KTV::TweenButton* tweenButton_ = nullptr;
  engine::Skeleton* skeletonGraphic_ = nullptr;
  engine::Only<AudioControllerBase> ac_;
  std::string startEventName_ = "start", endEventName_ = "end", smokeEventName_ = "smoke";
  std::string idleAnimationName_ = "idle", despawnAnimationName_ = "despawn", idleOpenAnimationName_ = "idle_open",
              idleJumpWaitAnimation_ = "jump_top", shakeAnimName_ = "shake", openLidAnimationName_ = "lid";
  std::string jumpAnimationName_ = "jump", jumpAndOpenAnimationName_ = "jump_open", jumpUpAnimationName_ = "jump_up",
              openCardAnimationName_ = "open_card", openNewCardAnimationName_ = "open_new_card";
  std::string jumpDownAnimationName_ = "jump_down", dropDownAnimationName_ = "drop_down";
  std::vector<RarityToSkin> rarityToSkinList_;
  std::string starSkin_, xpSkin_, medalsSkin_, eventsSkin_, rankUpSkin_;
  std::string alphaSlot_ = "card", cardBone_ = "card", tierSlot_ = "tier";
  UIDoubleParticleSystem* doublePS_ = nullptr;
  std::string tier1Attachment_ = "tier1", tier2Attachment_ = "tier2", tier3Attachment_ = "tier3",
              tier4Attachment_ = "tier4";
  engine::CanvasGroup* instantCanvasGroup_ = nullptr;
  std::string chestJumpSound_, jumpStartEvent_ = "takeoff";
  engine::Object* clickArea_ = nullptr;
  engine::Color bounceAnimateColor_;

  std::map<std::string, EventTimes> eventTimes_;
  engine::Tween arrival_;  // of the jump under way
  engine::RoutineHandle travel_;
};
void describe(engine::Type<UIChestObject::RarityToSkin>& type);

}  // namespace KTV
