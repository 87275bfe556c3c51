#include "game/player/AutomaticPlayer.h"

#include "engine/core/Assets.h"
#include "engine/core/Layers.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageConfig.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/levels/GameplayStats.h"
#include "game/levels/InteractablesInfo.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/player/DodgeReaction.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "game/player/shots/GasTank.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/level/FingerTutorialData.h"

namespace KTV {

using engine::Assets;
using engine::Vec2;

namespace {

constexpr float THROW_FROM = 3, THROW_TO = 9;
constexpr float EARSHOT = 12;
constexpr float WALKER = 60;  // health
constexpr float CROWD = 3;    // walkers that are worth a grenade
constexpr float TOO_NEAR = 2.2f;
constexpr float UNDERFOOT = 1.6f;
constexpr float LOYALTY = 1;
constexpr float EVASION = 0.7f;  // seconds
constexpr float BLOWS = 1.3f;    // seconds from one blow of a crowd to the next

float xOf(const EnemyAsset& enemy) { return enemy.object().worldPosition().x; }
engine::Input& pad() { return *engine::Input::get(); }

// Who comes has to be well on the screen before a person aims at him. What an ultra-wide one shows beyond that is out
// of reach: nobody stands there and waits for it.
bool isSeen(const EnemyAsset& enemy) {
  constexpr float WELL = 0.5f;
  const CameraStatistics& camera = *Assets::only<CameraStatistics>();
  const float rim = WELL + camera.ExtraHalfWidth();
  return xOf(enemy) > camera.LeftBoundX() + rim && xOf(enemy) < camera.RightBoundX() - rim;
}

const WeakSpot* openSpot(const EnemyController& enemy) {
  const std::vector<EnemyBodyPart*>* parts = enemy.GetEnemyBodyPartsByType(InteractableType::EnemyWeakSpotBody);
  if (!parts) return nullptr;
  for (const EnemyBodyPart* part : *parts) {
    if (part->WeakSpot() && part->WeakSpot()->IsActive()) return part->WeakSpot();
  }
  return nullptr;
}

bool rides() {
  const PlayerSkin* skin = Assets::only<PlayerSkinControllerInfo>()->PlayerSkinController()->CurrentPlayerSkin();
  return skin && skin->PlayerSkinType() == PlayerSkinType::PickupTruck;
}

// The middle of what opens in its armour, or of something soft, if there is anything.
std::optional<Vec2> weakPlace(const EnemyAsset& enemy) {
  const EnemyController* controller = enemy.AttachedEnemyController();
  if (!controller) return enemy.object().worldPosition().xy() + Vec2(0, 0.3f);
  if (const WeakSpot* spot = openSpot(*controller)) return spot->WeakSpotCollider()->bounds().centre();
  const EnemyBodyPart* part = nullptr;
  for (int i = 0; i < 4 && (!part || controller->IsArmored(part->InteractableType())); ++i) {
    part = controller->GetRandomEnemyBodyPart();
  }
  const engine::Collider* collider = part ? part->GetRandomEnabledCollider() : nullptr;
  return collider ? std::optional(collider->bounds().centre()) : std::nullopt;
}

// A tank beside him that waits for a shot.
std::optional<Vec2> tankBeside(const EnemyAsset& enemy) {
  constexpr float BESIDE = 1.6f;
  for (const auto& [collider, target] : Assets::only<InteractablesInfo>()->ByPlayerShootablesByCollider) {
    const auto* tank = dynamic_cast<const GasTank*>(target.get());
    if (!tank || !tank->IsAlive() || std::abs(tank->object().worldPosition().x - xOf(enemy)) > BESIDE) continue;
    return tank->object().worldPosition().xy() + Vec2(0, 0.4f);
  }
  return std::nullopt;
}

}  // namespace

void AutomaticPlayer::begin() {
  fight_ = {};
  health_ = PlayerStats::Instance()->CurrentHealth;
  time_ = nextShotDecision_ = nextBlow_ = 0;
  evadesFrom_ = evadesUntil_ = -1;
  target_ = nullptr;
  ticks_ = firingTicks_ = lonelyTicks_ = 0;
  heldKeys_.clear();
  aimFinger_ = moveFinger_ = false;
  nextTap_ = 0;
}

void AutomaticPlayer::act() {
  if (ticks_++ > 0) noteHealth();
  if (const WeaponBase* weapon = PlayerStats::Instance()->Inventory()->CurrentWeapon()) {
    firingTicks_ += weapon->IsAttacking();
    fight_.accuracy = Assets::only<GameplayAccuracyStats>()->GetAccuracy(const_cast<WeaponBase*>(weapon)->getId());
  }
  fight_.seconds = LevelController::Instance()->CurrentLevel()->CurrentDuration();
  fight_.kills = Assets::only<GameplayKillStats>()->GetAllKillsCount();
  look();
  lonelyTicks_ += !target_;
  aim();
  move();
  useGear();
  time_ += TICK;
}

AutomaticPlayer::Fight AutomaticPlayer::end() {
  noteHealth();
  letGo();
  fight_.isWon = Assets::only<GameController>()->GameState() != GameState::GameOverLost;
  fight_.health = std::max(health_, 0.0f) / PlayerStats::DefaultHealth();
  fight_.firing = static_cast<float>(firingTicks_) / static_cast<float>(std::max(ticks_, 1));
  fight_.lonely = static_cast<float>(lonelyTicks_) / static_cast<float>(std::max(ticks_, 1));
  return fight_;
}

void AutomaticPlayer::noteHealth() {
  const float health = PlayerStats::Instance()->CurrentHealth;
  if (health < health_) {
    const SpawnedEnemiesInfo& enemies = *Assets::only<SpawnedEnemiesInfo>();
    const EnemyAsset* attacker = enemies.GetClosestAttackingEnemy(x_, false);
    if (!attacker) attacker = enemies.GetClosestEnemy(x_, false);
    fight_.killer = attacker ? attacker->EnemyAssetType() : EnemyAssetType::NONE;
    fight_.lostHealthTo[fight_.killer] += health_ - health;
  }
  if (Assets::only<GameController>()->GameState() == GameState::Gameplay || health <= 0) health_ = health;
}

void AutomaticPlayer::look() {
  x_ = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  const std::vector<EnemyAsset*>& enemies = Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies();
  EnemyAsset* nearest = nullptr;
  float least = 0;
  for (EnemyAsset* enemy : enemies) {
    if (!isSeen(*enemy) || !enemy->IsAlive() || !enemy->HasUsableColliders()) continue;
    // In a throng he stays with the one that he shoots at.
    const float away = std::abs(xOf(*enemy) - x_) - (enemy == target_ ? LOYALTY : 0);
    if (nearest && away >= least) continue;
    nearest = enemy;
    least = away;
  }
  if (nearest != target_) targetSince_ = time_;
  target_ = nearest;
  weight_ = 0;
  if (!target_) return;
  const bool isRight = xOf(*target_) > x_;
  for (const EnemyAsset* enemy : enemies) {
    const float away = std::abs(xOf(*enemy) - x_);
    if (away > THROW_TO || !enemy->IsAlive() || !enemy->HasUsableColliders()) continue;
    const bool isInFront = (xOf(*enemy) > x_) == isRight;
    const EnemyController* controller = enemy->AttachedEnemyController();
    if (isInFront && away > THROW_FROM && controller) {
      weight_ += std::max(1.0f, controller->DamageConfig()->TotalHealth() / WALKER);
    }
  }
}

void AutomaticPlayer::press(const std::string& key, bool down) {
  if (down ? heldKeys_.insert(key).second : heldKeys_.erase(key) > 0) pad().key(key, down);
}

void AutomaticPlayer::aim() {
  if (skill_.fire == Skill::Fire::HoldsKey) return press("f", true);
  if (skill_.fire == Skill::Fire::Taps) {
    if (aimFinger_) {
      pad().touchUp(11);
      aimFinger_ = false;
    } else if (time_ >= nextTap_ && target_) {
      pad().touchDown(11, aimPixel);
      aimFinger_ = true;
      nextTap_ = time_ + skill_.tapInterval - 0.01f;
    }
    return;
  }
  const bool sees = target_ && time_ - targetSince_ >= skill_.reaction;
  const WeaponBase* weapon = PlayerStats::Instance()->Inventory()->CurrentWeapon();
  std::optional<Vec2> place = sees && weapon ? tankBeside(*target_) : std::nullopt;
  if (sees && weapon && !place) place = weakPlace(*target_);
  if (sees && weapon && skill_.heads > 0 && target_->AttachedEnemyController() && happens(skill_.heads) &&
      !openSpot(*target_->AttachedEnemyController())) {
    const std::vector<EnemyBodyPart*>* parts =
        target_->AttachedEnemyController()->GetEnemyBodyPartsByType(InteractableType::EnemyHead);
    if (parts && !target_->AttachedEnemyController()->IsArmored(InteractableType::EnemyHead)) {
      for (const EnemyBodyPart* part : *parts) {
        if (const engine::Collider* collider = part->GetRandomEnabledCollider()) place = collider->bounds().centre();
      }
    }
  }
  if (!place) {  // the truck doesn't start before its gunner has shot
    const bool isAsked = rides() && Assets::only<RunningTutorialsInfo>()->RunningTutorialsCount() > 0;
    for (const char* axis : {"rightx", "righttrigger"}) pad().gamepadAxis(axis, isAsked ? 1 : 0);
    pad().gamepadAxis("righty", 0);
    return;
  }
  if (time_ >= nextShotDecision_) {
    nextShotDecision_ = time_ + 0.3f;
    aimsWell_ = fight_.accuracy <= 100 * skill_.aim;  // some weapons and some enemies forgive more than others
  }
  Vec2 way = *place - weapon->WeaponAimPoint();
  if (!aimsWell_) {  // the higher, the more of those shots hit somebody else
    const float excess = std::max(0.0f, static_cast<float>(fight_.accuracy) / 100 - skill_.aim);
    way.y += std::max(1.3f, way.length() * 0.2f) * (1 + 5 * excess);
  }
  way = way.normalized();
  pad().gamepadAxis("rightx", way.x);
  pad().gamepadAxis("righty", way.y);
  pad().gamepadAxis("righttrigger", skill_.fire == Skill::Fire::Never ? 0 : 1);
}

// Goes on when nobody is left. Who strikes at him makes him give way, if he sees it in time.
void AutomaticPlayer::move() {
  const SpawnedEnemiesInfo& enemies = *Assets::only<SpawnedEnemiesInfo>();
  float distance = 0;
  bool isMelee = false;
  const AttackingEnemySide side = enemies.GetAttackingEnemySide(x_, distance, isMelee);
  const bool isThreatened =
      skill_.feet == Skill::Feet::Evades && side != AttackingEnemySide::None && (distance < TOO_NEAR * 2 || !isMelee);
  if (isThreatened && time_ >= nextBlow_) {
    nextBlow_ = time_ + BLOWS;
    if (happens(skill_.evasion)) {
      evadesFrom_ = time_ + skill_.reaction;
      evadesUntil_ = evadesFrom_ + EVASION;
      evadesTo_ = 0;
    }
  }
  // Off what moves under his feet he goes until he has left it.
  const bool isOnTheMove = time_ >= evadesFrom_ && time_ < evadesUntil_;
  if (isOnTheMove && isThreatened && !isMelee && distance < UNDERFOOT) evadesUntil_ = time_ + 2 * TICK;
  float direction = 0;
  bool rolls = false;
  if (rides()) return drive();
  if (skill_.feet == Skill::Feet::Stands) return;
  if (skill_.feet == Skill::Feet::FollowsArrow) {
    return steer(LevelController::Instance()->CurrentLevel()->IsWaitingForTrigger(), false);
  }
  if (skill_.feet == Skill::Feet::Steps) {  // one to the left, one to the right, every few seconds
    const bool isOpen = LevelController::Instance()->CurrentLevel()->IsWaitingForTrigger();
    const float beat = std::fmod(time_, 8.0f);
    return steer(isOpen ? 1 : beat < 0.5f ? -1 : beat >= 4 && beat < 4.5f ? 1 : 0, false);
  }
  if (isOnTheMove) {
    if (evadesTo_ == 0) {
      evadesTo_ = side == AttackingEnemySide::Left ? 1 : -1;
      const auto& bounds = *Assets::only<PlayerMovementBoundsInfo>();
      const float room = evadesTo_ > 0 ? bounds.GetDistanceToOuterRightBlockingPositionX(x_)
                                       : bounds.GetDistanceToOuterLeftBlockingPositionX(x_);
      if (room < 2) evadesTo_ = -evadesTo_;  // past them
    }
    direction = evadesTo_;
    const DodgeReaction* dodge = PlayerStats::Instance()->Inventory()->Dodge();
    rolls = dodge && dodge->IsReady();
  } else if (!target_ && LevelController::Instance()->CurrentLevel()->IsWaitingForTrigger()) {
    direction = 1;
  } else if (!target_ && time_ >= targetSince_ + 1) {  // half of somebody shows at the edge
    const EnemyAsset* near = enemies.GetClosestEnemy(x_, true);
    if (near && std::abs(xOf(*near) - x_) < EARSHOT) direction = xOf(*near) > x_ ? 1 : -1;
  }
  steer(direction, rolls);
}

// The truck goes by itself, once he has shown that he can jump. He jumps over what lies or rolls before it, if he sees
// it in time.
void AutomaticPlayer::drive() {
  constexpr float BONNET = 2.4f, AHEAD = 2.2f;
  std::array<engine::RayHit, 1> found;
  const uint32_t weapons = engine::Layers::mask({"EnemyWeapon"});
  const bool isBlocked = engine::Physics::castRay({x_ + BONNET, 0.3f}, {1, 0}, AHEAD, weapons, found) > 0;
  const bool jumps = skill_.feet == Skill::Feet::Evades && isBlocked && time_ >= nextBlow_;
  if (jumps) nextBlow_ = time_ + BLOWS;
  const bool isAsked =
      Assets::only<FingerTutorialData>()->IsStarted(FingerTutorialData::TutorialHelperPart::TH_PART_JUMP);
  const bool presses = isAsked || (jumps && happens(std::sqrt(skill_.evasion)));  // it is easier to see than a blow
  if (skill_.fire == Skill::Fire::HoldsKey) return press("w", presses);
  pad().gamepadButton("a", presses);
}

void AutomaticPlayer::steer(float direction, bool rolls) {
  switch (skill_.fire) {
    case Skill::Fire::HoldsKey:
      press("a", direction < 0);
      press("d", direction > 0);
      press("left shift", rolls);
      return;
    case Skill::Fire::Taps: {
      if (direction == 0) {
        if (moveFinger_) pad().touchUp(10);
        moveFinger_ = false;
        return;
      }
      const Vec2 place = movePixel + Vec2(direction * moveRadius * 0.9f, 0);
      if (!moveFinger_) pad().touchDown(10, movePixel);
      if (!moveFinger_ || moveFingerWay_ != direction) pad().touchMove(10, place);
      moveFinger_ = true;
      moveFingerWay_ = direction;
      return;
    }
    default:
      pad().gamepadAxis("leftx", direction);
      pad().gamepadButton("b", rolls);
  }
}

void AutomaticPlayer::useGear() {
  if (skill_.gear == Skill::Gear::Never) return;
  const Inventory& inventory = *PlayerStats::Instance()->Inventory();
  const bool isWorthIt =
      target_ && time_ - targetSince_ >= skill_.reaction && (skill_.gear == Skill::Gear::Always || weight_ >= CROWD);
  const GearBase* gear = inventory.CurrentGear();
  const GearBase* ultimate = inventory.CurrentUltimate();
  const bool throws = isWorthIt && gear && gear->IsReady();
  if (skill_.fire == Skill::Fire::HoldsKey) {
    press("e", throws);
    press("q", isWorthIt && !throws && ultimate && ultimate->IsReady());
    return;
  }
  if (skill_.fire == Skill::Fire::Taps) return;
  pad().gamepadButton("rightshoulder", throws);
  pad().gamepadButton("leftshoulder", isWorthIt && !throws && ultimate && ultimate->IsReady());
}

void AutomaticPlayer::letGo() {
  for (const std::string& key : std::set(heldKeys_)) press(key, false);
  if (aimFinger_) pad().touchUp(11);
  if (moveFinger_) pad().touchUp(10);
  aimFinger_ = moveFinger_ = false;
  for (const char* axis : {"leftx", "rightx", "righty", "righttrigger"}) pad().gamepadAxis(axis, 0);
  for (const char* button : {"a", "b", "rightshoulder", "leftshoulder"}) pad().gamepadButton(button, false);
}

}  // namespace KTV
