/*
 * Plays skeleton animations on enemies, and for two of the commands moves a bone or the whole
 * enemy in time with them. AnimationCommand starts the animation and hands its track entry to
 * OnTrackEntryInitialized, where the derived commands turn event times into a tween sequence. What
 * runs is kept by enemy, so that one command object can serve several at once. An entry goes when
 * its sequence completes or when Dispose is called, whichever comes first.
 */
#include "game/enemies/commands/AnimationCommand.h"

#include <cmath>

#include "base/Log.h"
#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/minds/EnemyRandomRegister.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/player/IFriendly.h"

namespace KTV {

void describe(engine::Type<AnimationCommand>& type) {
  type.base<EnemyCommand>();
  type.field("animation", &AnimationCommand::animation_);
  type.field("forceUpdateImmediately", &AnimationCommand::forceUpdateImmediately_);
}
static engine::Registered<AnimationCommand> registeredAnimation;

void describe(engine::Type<RandomAnimationCommand>& type) {
  type.base<EnemyCommand>();
  type.field("enemyRandomRegister", &RandomAnimationCommand::enemyRandomRegister_);
  type.field("animations", &RandomAnimationCommand::animations_).required();
}
static engine::Registered<RandomAnimationCommand> registeredRandomAnimation;

void describe(engine::Type<RotateBoneWithAnimationCommand>& type) {
  type.base<AnimationCommand>();
  type.field("boneName", &RotateBoneWithAnimationCommand::boneName_).required();
  type.field("startRotationEventName", &RotateBoneWithAnimationCommand::startRotationEventName_);
  type.field("fireEventName", &RotateBoneWithAnimationCommand::fireEventName_);
  type.field("endRotationEventName", &RotateBoneWithAnimationCommand::endRotationEventName_);
  type.field("boneInheritOffset", &RotateBoneWithAnimationCommand::boneInheritOffset_);
}
static engine::Registered<RotateBoneWithAnimationCommand> registeredRotateBone;

void describe(engine::Type<MoveToPlayerAndBackAnimSyncCommand>& type) {
  type.base<AnimationCommand>();
  type.field("attackEventName", &MoveToPlayerAndBackAnimSyncCommand::attackEventName_);
  type.field("stingEventName", &MoveToPlayerAndBackAnimSyncCommand::stingEventName_);
  type.field("retreatEventName", &MoveToPlayerAndBackAnimSyncCommand::retreatEventName_);
  type.field("retreatRadiusFrom", &MoveToPlayerAndBackAnimSyncCommand::retreatRadiusFrom_);
  type.field("retreatRadiusTo", &MoveToPlayerAndBackAnimSyncCommand::retreatRadiusTo_);
  type.field("retreatAngleFrom", &MoveToPlayerAndBackAnimSyncCommand::retreatAngleFrom_);
  type.field("retreatAngleTo", &MoveToPlayerAndBackAnimSyncCommand::retreatAngleTo_);
}
static engine::Registered<MoveToPlayerAndBackAnimSyncCommand> registeredMoveToPlayerAndBack;

namespace {

// The index picks the one animation of the sequence whose end counts, matched by name. An index
// past the end matches nothing, and neither does a negative one, which the cast makes huge.
bool waitsFor(const EnemyAnimationData& animation, const engine::TrackEntry& trackEntry) {
  const auto& sequence = animation.AnimationSequence();
  const size_t index = static_cast<size_t>(animation.SequenceUnblockAnimationIdx());
  return index < sequence.size() && sequence[index].Name() == trackEntry.name();
}

// Moments of an animation in the time of this enemy; empty when an event is missing or out of order.
std::vector<float> momentsOf(const EnemyController& enemy, const engine::TrackEntry& trackEntry,
                             std::initializer_list<std::string> events) {
  std::vector<float> moments;
  for (const std::string& event : events) {
    const float time = SkeletonExtensions::KTV_GetAnimationEventTime(trackEntry, event);
    // A time below 0 stands for a missing event. Both sides of the comparison are in the enemy's
    // own time; equal times pass, but 0.2, 0.5, 0.4 fails at the third.
    if (time < 0 || (!moments.empty() && SkeletonExtensions::KTV_TimeScaleAdjusted(enemy, time) < moments.back())) {
      base::Log::error("animation '" + trackEntry.name() + "': event '" + event + "' is missing or comes too early");
      // All or nothing: callers test only for empty and then read every moment by index.
      return {};
    }
    moments.push_back(SkeletonExtensions::KTV_TimeScaleAdjusted(enemy, time));
  }
  return moments;
}

}  // namespace

void AnimationCommand::ExecuteInternal(EnemyController* enemy) {
  engine::TrackEntry* trackEntry = enemy->VisualComponent()->PlayAnimation(animation_);
  // Without a track entry there is nothing to time by, so the derived commands set up no tween.
  if (trackEntry) OnTrackEntryInitialized(*enemy, *trackEntry);
  if (forceUpdateImmediately_) enemy->SkeletonAnimation()->refresh();
}

bool AnimationCommand::IsEligibleForUnblockOnAnimation(EnemyController*, engine::TrackEntry& trackEntry) const {
  return waitsFor(animation_, trackEntry);
}

void RandomAnimationCommand::ExecuteInternal(EnemyController* enemy) {
  // A negative index means that no choice is registered yet; the one drawn below is then
  // registered, so that later runs repeat it.
  int index = enemyRandomRegister_ ? enemyRandomRegister_->GetRegisteredRandomAnimationId(*enemy, *this) : -1;
  if (index < 0) {
    index = base::sharedRandom().range(0, static_cast<int>(animations_.size()));
    if (enemyRandomRegister_) enemyRandomRegister_->RegisterAnimationId(*enemy, *this, index);
  }
  // Only IsEligibleForUnblockOnAnimation reads this index, to know which animation's end to wait
  // for.
  if (!IsInstantaneous(enemy)) animationByEnemy_[enemy] = index;
  enemy->VisualComponent()->PlayAnimation(animations_.at(static_cast<size_t>(index)));
}

bool RandomAnimationCommand::IsEligibleForUnblockOnAnimation(EnemyController* enemy,
                                                             engine::TrackEntry& trackEntry) const {
  const int* index = animationByEnemy_.find(enemy);
  return index && waitsFor(animations_[static_cast<size_t>(*index)], trackEntry);
}

void RandomAnimationCommand::Dispose(EnemyController* enemy) {
  animationByEnemy_.erase(enemy);
  EnemyCommand::Dispose(enemy);
}

// Turns the bone towards the head from the first event to the second, and back from the second to
// the third. If the bone, the target or an event is missing, the animation plays without it.
void RotateBoneWithAnimationCommand::OnTrackEntryInitialized(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  engine::Skeleton& figure = *enemy.SkeletonAnimation();
  const engine::Bone bone = figure.bone(boneName_);
  const IFriendly* friendly = enemy.CurrentFriendlyTarget();
  const std::vector<float> at =
      momentsOf(enemy, trackEntry, {startRotationEventName_, fireEventName_, endRotationEventName_});
  if (!bone || !friendly || at.empty()) return;

  const engine::Vec2 way = friendly->PlayerHeadCentre()->worldPosition().xy() - bone.worldPosition();
  // The angle from straight up has no sign, so a target level with the bone gives 90 on either
  // side; with an offset of 47 the bone turns to 137. A target right on the bone has no direction
  // and counts as 0.
  const float fromStraightUp = way.length() > 1e-5f ? std::abs(engine::angleBetween(90, way.angle())) : 0;
  const float start = bone.angle(), target = fromStraightUp + boneInheritOffset_;
  const auto turn = [&](float from, float to, float duration) {
    // Each turn starts from the angle given here, not from the one that the bone has when the turn
    // begins.
    return engine::tween<float>(
               figure, [from] { return from; }, [bone](float angle) { bone.setAngle(angle); }, to, duration)
        .ease(engine::Ease::OutSine);
  };
  engine::Sequence aim = engine::sequence();
  aim.insert(at[0], turn(start, target, at[1] - at[0]));
  aim.insert(at[1], turn(target, start, at[2] - at[1]));
  aim.owner(enemy).onComplete([this, who = &enemy] { tweenByEnemy_.erase(who); });
  tweenByEnemy_[&enemy] = aim;
}

void RotateBoneWithAnimationCommand::Dispose(EnemyController* enemy) {
  if (const engine::Tween* running = tweenByEnemy_.find(enemy)) {
    // The handle is copied because erasing the entry ends the life of what the pointer refers to.
    // The entry goes before complete(), so that the completion callback finds nothing left to
    // remove.
    const engine::Tween aim = *running;
    tweenByEnemy_.erase(enemy);
    aim.complete();  // the bone ends where it began
  }
  AnimationCommand::Dispose(enemy);
}

void MoveToPlayerAndBackAnimSyncCommand::OnTrackEntryInitialized(EnemyController& enemy,
                                                                 engine::TrackEntry& trackEntry) {
  const IFriendly* friendly = enemy.CurrentFriendlyTarget();
  // An attack event that is missing or at time 0 means no lunge, and leaves before momentsOf could
  // log an error.
  if (SkeletonExtensions::KTV_GetAnimationEventTime(trackEntry, attackEventName_) <= 0) return;
  if (!friendly || !friendly->IsAlive()) return;
  const std::vector<float> at = momentsOf(enemy, trackEntry, {attackEventName_, stingEventName_, retreatEventName_});
  if (at.empty()) return;

  const engine::Vec3 head = friendly->PlayerHeadCentre()->worldPosition();
  float angle = base::sharedRandom().range(retreatAngleFrom_, retreatAngleTo_) / engine::DEGREES;
  // Sends the enemy back to the side it came from. From the left, with 30 degrees and a radius of
  // 6, it ends 3 to the left of the head and about 5.2 above it.
  if (enemy.object().worldPosition().x < head.x) angle = -angle;
  const float radius = base::sharedRandom().range(retreatRadiusFrom_, retreatRadiusTo_);
  // Adjusted like the event times, so that they can be subtracted. With events at 0.3, 0.6 and 0.8
  // and an end at 1.4, the flight in takes 0.3, the pause 0.2 and the retreat 0.6.
  const float end = SkeletonExtensions::KTV_TimeScaleAdjusted(enemy, trackEntry.animation().length());
  const auto fly = [&](engine::Vec3 to, float duration) {
    return engine::tweenWorldPosition(enemy.object(), to, duration).ease(engine::Ease::OutSine);
  };
  engine::Sequence lunge = engine::sequence();
  lunge.insert(at[0], fly({head.x, head.y}, at[1] - at[0]));
  lunge.insert(at[2], fly(head + engine::Vec3{std::sin(angle) * radius, std::cos(angle) * radius}, end - at[2]));
  lunge.owner(enemy).onComplete([this, who = &enemy] { dataByEnemy_.erase(who); });
  dataByEnemy_[&enemy] = lunge;
}

void MoveToPlayerAndBackAnimSyncCommand::Dispose(EnemyController* enemy) {
  // Killed, not completed as the bone's turn is, so that the enemy is not put at the end of its
  // retreat.
  if (const engine::Tween* lunge = dataByEnemy_.find(enemy)) lunge->kill();
  dataByEnemy_.erase(enemy);
  AnimationCommand::Dispose(enemy);
}

}  // namespace KTV
