/*
 * Keeps the player's health, vest and armour, and turns aim input into facing and bone angles.
 * Full values are computed on request from the level's difficulty rules, the vest booster and the
 * current skin's armour upgrade, so the fractions follow those rules as they change. For aiming,
 * the input direction first settles the facing, then yields an aim angle and a weapon holder
 * angle, which UpdateAimAngles spreads over the bones. onEnable must have created the input and
 * Initialize must have set the character before any aiming.
 */
#include "game/player/PlayerStats.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/RejimManager.h"
#include "engine/core/Format.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/health/EnemyDifficultyConfigurator.h"
#include "game/framework/BoosterController.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/effects/ActorLightsController.h"
#include "game/levels/Level.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

// The bones are the one described field. Health, angles and the character are set while the game
// runs.
void describe(engine::Type<PlayerStats>& type) { type.field("playerBones", &PlayerStats::playerBones_); }
static engine::Registered<PlayerStats> registered;

PlayerStats::PlayerStats() = default;
PlayerStats::~PlayerStats() = default;

// Each enabling replaces the input object, so a reference taken from InputInformation() before
// that must not be kept.
void PlayerStats::onEnable() { inputInformation_ = std::make_unique<KTV::InputInformation>(playerSkinControllerInfo_); }

// To be called for each new character: the bones are looked up in its own skeleton, and the angles
// would otherwise go to the previous one. The player and its skeleton must exist.
void PlayerStats::Initialize(PlayerControllerBase* player) {
  player_ = player;
  ClampAimTargetDistanceByGround = true;
  playerBones_.Initialize(*player->SkeletonAnimation());
}

// --- health ---

namespace {

// What the level makes of the player's health and armour. Nothing outside the campaign, its arenas and its challenges.
const EnemyDifficultyConfigurator* levelRules() {
  const LevelController* levels = LevelController::Instance();
  const Level* level = levels ? levels->CurrentLevel() : nullptr;
  if (!level) return nullptr;
  // Those two are open whatever mode is chosen at home.
  const bool isChosenOnMap = level->LevelType() == LevelType::Arena || level->LevelType() == LevelType::Challenge;
  const auto mode = kvlib::GCore::get().getRejimManager().getCurrentRejim();
  const bool counts = isChosenOnMap || mode == kvlib::RejimManager::RejimiType::Campaign;
  // A null result means that no rule applies, and the multipliers below then fall back to 1.
  return counts ? level->EnemyDifficultyConfigurator() : nullptr;
}

float campaignMultiplier() {
  const EnemyDifficultyConfigurator* rules = levelRules();
  return rules ? rules->GetPlayerHealthMultiplierWithDifficulty(kvlib::GCore::get().getCampaignDifficulty()) : 1;
}
float armorMultiplier() {
  const EnemyDifficultyConfigurator* rules = levelRules();
  const auto difficulty = kvlib::GCore::get().getCampaignDifficulty();
  // Armour is scaled twice: a health multiplier of 0.8 and an armour multiplier of 0.5 leave 0.4
  // of the upgrade's points.
  return campaignMultiplier() * (rules ? rules->GetPlayerArmorMultiplierWithDifficulty(difficulty) : 1);
}

}  // namespace

float PlayerStats::DefaultHealth() { return DEFAULT_HEALTH * campaignMultiplier(); }

// Zero without the active booster, which is why the vest's fraction goes through part().
float PlayerStats::fullVest() const {
  const bool hasVest = boosterController_->IsBoosterActive(KTV::BoosterController::VEST);
  return hasVest ? boosterController_->VestBoosterValue() * campaignMultiplier() : 0;
}

float PlayerStats::fullArmor() const {
  // Needs a current skin with an armour upgrade, since the whole chain is dereferenced unchecked.
  CardUpgradeInfoBase& armor =
      *playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin()->ArmorUpgradeInfo();
  return armor.GetProperty(CardPropertyType::ArmorPoints).Value() * armorMultiplier();
}

void PlayerStats::ResetHealth() {
  CurrentHealth = DefaultHealth();
  CurrentVest = fullVest();
  CurrentAdditionalArmor = fullArmor();
  // Comes last, so that listeners get all three refilled values at once.
  TriggerOnPlayerHealthChanged();
}

void PlayerStats::ResetAimAngles() { PlayerAimAngle = WeaponHolderAngle = 0; }

// A full value of zero means there is no such protection. It counts as 0, where 0 / 0 would give
// NaN.
static float part(float value, float full) { return full == 0 ? 0 : value / full; }

float PlayerStats::CurrentHealthPercentage() const { return CurrentHealth / DefaultHealth(); }
float PlayerStats::CurrentVestPercentage() const { return part(CurrentVest, fullVest()); }
float PlayerStats::CurrentAdditionalArmorPercentage() const { return part(CurrentAdditionalArmor, fullArmor()); }

void PlayerStats::TriggerOnPlayerHealthChanged() {
  // The values go by position, an amount and then its fraction for health, vest and armour, in the
  // order of PlayerHealthInfo's fields.
  EventsController::TriggerOnPlayerHealthChanged({CurrentHealth, CurrentHealthPercentage(), CurrentVest,
                                                  CurrentVestPercentage(), CurrentAdditionalArmor,
                                                  CurrentAdditionalArmorPercentage()});
}

bool PlayerStats::IsAttacking() const {
  const WeaponBase* weapon = Inventory()->CurrentWeapon();
  const GearBase* gear = Inventory()->CurrentGear();
  // Either hand may be empty, which counts as not attacking.
  return (weapon && weapon->IsAttacking()) || (gear && gear->IsAttacking());
}

// --- facing ---

bool PlayerStats::IsFacingInDirection(CharacterFaceDirection direction) const {
  // A flipped skeleton looks left. Comparing the two booleans covers both directions: unflipped
  // and asked for Right is false == false, hence true.
  return SkeletonAnimation()->isFlipped() == (direction == CharacterFaceDirection::Left);
}

void PlayerStats::SetFacingDirection(bool isFacingRight) {
  PlayerControllerBase& player = *Player();
  // A locked flip leaves the remembered facing untouched too.
  if (player.FlipIsLocked) return;
  // Remembered even when nothing turns. After a turn it differs from the current facing until the
  // next unlocked call.
  isFacingRightPreviousUpdate_ = IsFacingInDirection(CharacterFaceDirection::Right);
  if (isFacingRightPreviousUpdate_ == isFacingRight) return;
  SkeletonAnimation()->setFlipped(!isFacingRight);
  if (player.ActorLightsController()) player.ActorLightsController()->RepositionLightsAccordingToFlip();
  if (player.FlipPivot()) player.FlipPivot()->setScale({isFacingRight ? 1.0f : -1.0f, 1, 1});
}

// --- aim ---

namespace {

// Degrees, counter-clockwise positive; 0 when either has no direction.
float signedAngle(engine::Vec2 from, engine::Vec2 to) {
  const float lengths = from.length() * to.length();
  if (lengths < 1e-15f) return 0;
  // Rounding can push the cosine slightly past 1, for which acos returns NaN, hence the clamp.
  const float angle = std::acos(std::clamp(dot(from, to) / lengths, -1.0f, 1.0f)) * engine::DEGREES;
  // The sign comes from the cross product. Exactly opposite vectors have a cross product of zero
  // and give +180.
  return from.x * to.y - from.y * to.x >= 0 ? angle : -angle;
}

engine::Vec3 normalized(engine::Vec3 v) {
  const float length = v.length();
  // A vector too short to have a direction becomes zero instead of being divided by almost
  // nothing.
  return length > 1e-5f ? v / length : engine::Vec3();
}

}  // namespace

engine::Vec2 PlayerStats::aimDirection(bool usePreviousFrameInput, float offsetDirectionAngle) const {
  // The previous frame's direction is returned as it was, without the offset angle.
  if (usePreviousFrameInput) return inputInformation_->PreviousAimDirection();
  const Vec2 direction = inputInformation_->AimDirection();
  return offsetDirectionAngle == 0 ? direction : (engine::Quat::aroundZ(offsetDirectionAngle) * Vec3(direction)).xy();
}

void PlayerStats::UpdateAimDirection(WeaponBase& weapon, bool updateSkeleton, bool usePreviousFrameInput,
                                     float offsetDirectionAngle) {
  // Done before the weapon's aim point and the fire points are read, as those positions depend on
  // the pose.
  if (updateSkeleton) SkeletonAnimation()->refresh();
  const Vec2 direction = aimDirection(usePreviousFrameInput, offsetDirectionAngle);
  float distance =
      usePreviousFrameInput ? inputInformation_->PreviousAimTargetDistance() : inputInformation_->AimTargetDistance();
  const Vec2 aimPoint = weapon.WeaponAimPoint();
  const float targetY = aimPoint.y + direction.y * distance;
  // Shortens a downward aim so that it ends on the ground at y = 0. From y = 2 with direction.y =
  // -0.5 and distance 10 the target is at -3, so the distance becomes 10 * 2 / 5 = 4 and the
  // target lands on 0.
  if (ClampAimTargetDistanceByGround && targetY < 0 && direction.y < 0) distance *= aimPoint.y / (aimPoint.y - targetY);

  // A purely vertical aim keeps the present facing. This must precede the angles, which are
  // measured from the side faced.
  if (direction.x != 0) SetFacingDirection(direction.x > 0);
  const bool isFacingRight = IsFacingInDirection(CharacterFaceDirection::Right);
  // Measured from straight ahead and negated on the left so that up stays positive: facing left,
  // (-0.6, 0.8) gives about 53 degrees. If a locked flip keeps the character turned away from the
  // target, the angle exceeds 90.
  const float aimAngle = isFacingRight ? signedAngle({1, 0}, direction) : -signedAngle({-1, 0}, direction);

  // The weapon turns about a point behind it until its own line meets the target.
  const Vec3 front = GetForwardAttackPosition(0), back = GetBackAttackPosition(0);
  // Two units behind the rear point on the line of fire: with the front at x = 5 and the rear at
  // 4, the pivot is at 2.
  const Vec3 pivot = back + 2 * normalized(back - front);
  const Vec3 toTarget = normalized(Vec3(aimPoint + direction * distance) - pivot);
  // The correction from the aim direction to the line from pivot to target. Aiming along (1, 0)
  // with the pivot at (0, 0) and the target at (10, 1) gives about 5.7 degrees. It is zero when
  // the pivot already lies on the aim line.
  const float holderAngle = signedAngle(direction, toTarget.xy());
  UpdateAimAngles(weapon.WeaponAngleData, aimAngle, isFacingRight ? holderAngle : -holderAngle);
}

// For callers that bring their own angles: the input decides nothing but the facing here, and the
// angles are passed on unchanged.
void PlayerStats::UpdateAimDirection(const WeaponAngleData& data, bool updateSkeleton, bool usePreviousFrameInput,
                                     float offsetDirectionAngle, float playerAimAngle, float weaponHolderAngle) {
  if (updateSkeleton) SkeletonAnimation()->refresh();
  const float x = aimDirection(usePreviousFrameInput, offsetDirectionAngle).x;
  if (x != 0) SetFacingDirection(x > 0);
  UpdateAimAngles(data, playerAimAngle, weaponHolderAngle);
}

void PlayerStats::UpdateAimAngles(const WeaponAngleData& data, float playerAimAngle, float weaponHolderAngle) {
  // Stored before any mirroring for the turret, so it can exceed 90.
  PlayerAimAngle = playerAimAngle;
  if (const engine::Bone turret = playerBones_.TurretBone()) {
    const bool looksBack = std::abs(playerAimAngle) > 90;
    // Set on both branches, so that the mirroring is undone once the aim returns to the front.
    turret.setScale({looksBack ? -1.0f : 1.0f, 1});
    if (looksBack) {  // what turns on it is mirrored
      // Measures the angle from the mirrored side and keeps its sign: 120 becomes 60, and -120
      // becomes -60.
      playerAimAngle = std::copysign(180.0f, playerAimAngle) - playerAimAngle;
      weaponHolderAngle = -weaponHolderAngle;
    }
  }
  // Each bone takes its own share of the aim: at 40 degrees a weaponAngle of 0.5 turns the weapon
  // bones by 20.
  for (const engine::Bone& bone : playerBones_.WeaponBones()) bone.setAngle(playerAimAngle * data.weaponAngle);
  playerBones_.TorsoBone().setAngle(playerAimAngle * data.torsoAngle);
  playerBones_.ShoulderBone().setAngle(playerAimAngle * data.shoulderAngle);
  playerBones_.NeckBone().setAngle(playerAimAngle * data.neckAngle);
  // Without a holder bone, WeaponHolderAngle keeps its earlier value.
  if (!playerBones_.WeaponHolderBone()) return;
  // Unlike PlayerAimAngle, this is stored after the mirroring and so equals what the bone gets.
  WeaponHolderAngle = weaponHolderAngle;
  playerBones_.WeaponHolderBone().setAngle(weaponHolderAngle);
}

// --- where it attacks from ---

engine::Vec3 PlayerStats::GetForwardAttackPosition(int index) const {
  // The index must name an existing fire point. A negative one turns into a huge size_t and is out
  // of range as well.
  return playerBones_.FirePointBones().at(static_cast<size_t>(index)).worldPosition();
}
engine::Vec3 PlayerStats::GetBackAttackPosition(int index) const {
  return playerBones_.FirePointBackBones().at(static_cast<size_t>(index)).worldPosition();
}
engine::Quat PlayerStats::GetAttackRotation() const {
  // The first rear fire point sets the rotation, whichever index the positions are asked for.
  return engine::Quat::aroundZ(playerBones_.FirePointBackBones().at(0).worldAngle());
}
engine::Vec3 PlayerStats::GetAttackDirection() const { return GetAttackRotation() * Vec3(1, 0); }
engine::Vec3 PlayerStats::GetAttackLocalScale() const {
  // Mirrors y rather than x: an attack to the left is already turned around by its rotation, which
  // would leave it upside down.
  return {1, IsFacingInDirection(CharacterFaceDirection::Right) ? 1.0f : -1.0f, 1};
}
engine::Vec3 PlayerStats::GetBoneAimPosition() const { return playerBones_.AimPointBone().worldPosition(); }
engine::Vec3 PlayerStats::GetHandNearAttackPosition() const { return playerBones_.HandNearBone().worldPosition(); }
engine::Quat PlayerStats::GetHandNearAttackRotation() const {
  return engine::Quat::aroundZ(playerBones_.HandNearBone().worldAngle());
}

engine::Object* PlayerStats::GetReloadBoneTransform(ReloadBoneTransformType type) const {
  switch (type) {
    case ReloadBoneTransformType::None:
      return nullptr;
    case ReloadBoneTransformType::Exhaust:
      return Player()->ExhaustTransform();
    case ReloadBoneTransformType::Exhaust2:
      return Player()->ExhaustTransform2();
    case ReloadBoneTransformType::FlamethrowerValve:
      return Player()->FlamethrowerValveTransform();
    case ReloadBoneTransformType::MinigunCartridgeBelt:
      return Player()->MinigunCartridgeBeltTransform();
  }
  // Reached by a number cast to the enum that matches none of the cases above.
  throw std::invalid_argument(engine::format("Unknown {0}: {1}", "ReloadBoneTransformType", static_cast<int>(type)));
}

// --- the character ---

PlayerControllerBase* PlayerStats::Player() const { return static_cast<PlayerControllerBase*>(player_.get()); }
engine::Object* PlayerStats::PlayerTransform() const { return &Player()->object(); }
engine::Skeleton* PlayerStats::SkeletonAnimation() const { return Player()->SkeletonAnimation(); }
KTV::Dissolver* PlayerStats::Dissolver() const { return Player()->Dissolver(); }
engine::Object* PlayerStats::FollowMessageTransform() const { return Player()->FollowMessageTransform(); }
engine::Object* PlayerStats::FirePointTransform() const { return Player()->FirePointTransform(); }
int PlayerStats::WeaponAnimationLayer() const { return Player()->WeaponAnimationLayer(); }
int PlayerStats::GearAnimationLayer() const { return Player()->GearAnimationLayer(); }
bool PlayerStats::IsPlayerActiveSelf() const { return PlayerTransform()->isActiveSelf(); }
void PlayerStats::SetIsPlayerActiveSelf(bool active) { PlayerTransform()->setActive(active); }
// Routines run on the character's controller, not on this asset. Starting and stopping both go to
// whichever character is set at the time of the call.
engine::RoutineHandle PlayerStats::StartCoroutine(engine::Routine routine) {
  return Player()->start(std::move(routine));
}
void PlayerStats::StopCoroutine(engine::RoutineHandle routine) { Player()->stop(routine); }

}  // namespace KTV
