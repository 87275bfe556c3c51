/*
 * Takes a reward from the world map to the screen that shows it. DoOpen translates the map
 * position to the main canvas and picks a flight by the kind of reward: a chest from the spawner,
 * or a picture of gold or crystals from the pool. Both flights call Start, which opens the screen
 * and removes the map's own object, and then Land, which moves the newcomer to the target and
 * makes it a child there.
 */
#include "ui/framework/OpenMapRewardScreenBroker.h"

#include "GCore/core/LevelCompletedMapReward.h"
#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Ui.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/home/map/MapReward.h"

namespace KTV {

constexpr float CHEST_SCALE = 0.41f, CURRENCY_SCALE = 0.24f, FADE_DURATION = 0.1f;

void describe(engine::Type<OpenMapRewardScreenBroker>& type) {
  using T = OpenMapRewardScreenBroker;
  type.field("crystalsMapReward", &T::crystalsMapReward_);
  type.field("goldMapReward", &T::goldMapReward_);
}
static engine::Registered<OpenMapRewardScreenBroker> registered;

void OpenMapRewardScreenBroker::Initalize(engine::Camera* mapCamera) { mCamera_ = mapCamera; }

void OpenMapRewardScreenBroker::DoOpen(ScreenAnimated* fromScreen) {
  fromScreen_ = fromScreen;
  const MapReward::Reward reward = Obj()->GCoreMapReward();
  const engine::UiRect& canvas = engine::UiRect::of(screenManager_->MainCanvas()->object());
  // The reward is seen through the map's camera, so its world position means nothing on the
  // canvas. It is turned into a point of the canvas rect first and into a world position of the
  // canvas after that.
  const engine::Vec2 place = engine::Ui::toRect(canvas, Obj()->object().worldPosition().xy(), *mCamera_);
  const engine::Vec3 start = canvas.object().toWorld(engine::Vec3(place));
  using Type = kvlib::LevelCompletedMapReward::RewardType;
  switch (reward->rewardType) {
    case Type::Chest:
      return FlyChest(reward, start);
    case Type::Gold:
      return FlyCurrency(reward, *goldMapReward_, start);
    case Type::Crystals:
      return FlyCurrency(reward, *crystalsMapReward_, start);
    case Type::Booster:
      break;
  }
}

void OpenMapRewardScreenBroker::FlyChest(const Reward& reward, engine::Vec3 from) {
  // Spawned under the target, but Start moves it to the main canvas at once, so that it can fly.
  UIChestObject& chest = *uiChestSpawner_->Spawn(*objTargetParent_, CHEST_SCALE);
  chest.Initalize(reward->getChestOpenResult().get());
  Start(chest.object(), from, UIMapRewardScreenData(reward, &chest));
  // The figure grows, not the chest's object; a currency picture is scaled as a whole.
  Land(chest.object(), engine::tweenScale(chest.SkeletonGraphic().object(), UIChestSpawner::SCALE_NORMAL, Duration()));
}

void OpenMapRewardScreenBroker::FlyCurrency(const Reward& reward, const MapCurrencyRewardAnim& original,
                                            engine::Vec3 from) {
  MapCurrencyRewardAnim& picture = PoolManager::Spawn(original, &screenManager_->MainCanvas()->object());
  picture.object().setScale(CURRENCY_SCALE);
  // Invisible until Start has put it in its place; the fade in begins only afterwards.
  picture.CanvasGroup().setAlpha(0);
  Start(picture.object(), from, UIMapRewardScreenData(reward, &picture));
  // Runs beside tween_ and not as part of it, as it is much shorter than a usual flight.
  engine::tweenAlpha(picture.CanvasGroup(), 1, FADE_DURATION);
  Land(picture.object(), engine::tweenScale(picture.object(), 1, Duration()));
}

float OpenMapRewardScreenBroker::Duration() const {
  // The flight in is timed by the opened screen's hide duration, so a change to that value changes
  // this flight as well.
  return openScreen_->ScreenTweenAnimationInfo()->HideDurationPerItem();
}

void OpenMapRewardScreenBroker::Start(engine::Object& what, engine::Vec3 from, std::any data) {
  what.setParent(&screenManager_->MainCanvas()->object());
  what.setWorldPosition(from);
  screenManager_->OpenScreen(openScreen_.get(), std::move(data), true);
  // The map's object goes last: its position and its reward were read from it before.
  PoolManager::Despawn(Obj()->object());
}

void OpenMapRewardScreenBroker::Land(engine::Object& what, engine::Tween growth) {
  // Read after Start has opened the screen, so it is the target's place from then on.
  const engine::Vec3 end = objTargetParent_->object().worldPosition();
  tween_ = engine::sequence()
               .insert(0, engine::tweenWorldPosition(what, end, Duration()).ease(engine::Ease::OutCubic))
               .insert(0, growth.ease(engine::Ease::OutCubic))
               .onComplete([what = engine::LifeRef(&what), this] {
                 // The flying object may be back in its pool or the target gone by the time the
                 // tween ends.
                 if (what && objTargetParent_) what->setParent(&objTargetParent_->object());
               });
}

}  // namespace KTV
