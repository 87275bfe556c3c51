#include "game/player/PlayerStats.h"

#include "GCore/core/GCore.h"
#include "GCore/core/RejimManager.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/health/EnemyDifficultyConfigurator.h"
#include "game/framework/ActorLightsController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/levels/Level.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/GearBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/WeaponBase.h"

namespace KTV {

void describe(engine::Type<PlayerStats>& type) {
  type.field("inventory", &PlayerStats::inventory_).onlyAsset().required();
  type.field("boosterController", &PlayerStats::boosterController_).onlyAsset();
  type.field("playerSkinControllerInfo", &PlayerStats::playerSkinControllerInfo_).onlyAsset();
}
static engine::Registered<PlayerStats> registered;

PlayerStats::PlayerStats() = default;
PlayerStats::~PlayerStats() = default;

void PlayerStats::onEnable() {
  instance_ = this;
  inputInformation_ = std::make_unique<KTV::InputInformation>(playerSkinControllerInfo_);
}
void PlayerStats::onDisable() { instance_ = nullptr; }

void PlayerStats::Initialize(PlayerControllerBase* player) {
  player_ = player;
  ClampAimTargetDistanceByGround = true;
}

// --- health ---

namespace {

// What the campaign's difficulty makes of the player's health. 1 outside the campaign.
float campaignMultiplier() {
  const LevelController* levels = LevelController::Instance();
  const Level* level = levels ? levels->CurrentLevel() : nullptr;
  if (!level || !level->EnemyDifficultyConfigurator()) return 1;
  kvlib::GCore& core = kvlib::GCore::get();
  if (core.getRejimManager().getCurrentRejim() != kvlib::RejimManager::RejimiType::Campaign) return 1;
  return level->EnemyDifficultyConfigurator()->GetPlayerHealthMultiplierWithDifficulty(core.getCampaignDifficulty());
}

}  // namespace

float PlayerStats::DefaultHealth() { return DEFAULT_HEALTH * campaignMultiplier(); }

float PlayerStats::fullVest() const {
  const bool hasVest = boosterController_->IsBoosterActive(KTV::BoosterController::VEST);
  return hasVest ? boosterController_->VestBoosterValue() * campaignMultiplier() : 0;
}

float PlayerStats::fullArmor() const {
  CardUpgradeInfoBase& armor =
      *playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin()->ArmorUpgradeInfo();
  return armor.GetProperty(CardPropertyType::ArmorPoints).Value() * campaignMultiplier();
}

void PlayerStats::ResetHealth() {
  CurrentHealth = DefaultHealth();
  CurrentVest = fullVest();
  CurrentAdditionalArmor = fullArmor();
  TriggerOnPlayerHealthChanged();
}

void PlayerStats::ResetAimAngles() { PlayerAimAngle = WeaponHolderAngle = 0; }

static float part(float value, float full) { return full == 0 ? 0 : value / full; }

float PlayerStats::CurrentHealthPercentage() const { return CurrentHealth / DefaultHealth(); }
float PlayerStats::CurrentVestPercentage() const { return part(CurrentVest, fullVest()); }
float PlayerStats::CurrentAdditionalArmorPercentage() const { return part(CurrentAdditionalArmor, fullArmor()); }

void PlayerStats::TriggerOnPlayerHealthChanged() {
  EventsController::TriggerOnPlayerHealthChanged({CurrentHealth, CurrentHealthPercentage(), CurrentVest,
                                                  CurrentVestPercentage(), CurrentAdditionalArmor,
                                                  CurrentAdditionalArmorPercentage()});
}

bool PlayerStats::IsAttacking() const {
  const WeaponBase* weapon = inventory_->CurrentWeapon();
  const GearBase* gear = inventory_->CurrentGear();
  return (weapon && weapon->IsAttacking()) || (gear && gear->IsAttacking());
}

// --- facing ---

bool PlayerStats::IsFacingInDirection(CharacterFaceDirection direction) const {
  return SkeletonAnimation()->isFlipped() == (direction == CharacterFaceDirection::Left);
}

void PlayerStats::SetFacingDirection(bool isFacingRight) {
  PlayerControllerBase& player = *Player();
  if (player.FlipIsLocked) return;
  isFacingRightPreviousUpdate_ = IsFacingInDirection(CharacterFaceDirection::Right);
  if (isFacingRightPreviousUpdate_ == isFacingRight) return;
  SkeletonAnimation()->setFlipped(!isFacingRight);
  if (player.ActorLightsController()) player.ActorLightsController()->RepositionLightsAccordingToFlip();
  if (player.FlipPivot()) player.FlipPivot()->setScale({isFacingRight ? 1.0f : -1.0f, 1, 1});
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
engine::RoutineHandle PlayerStats::StartCoroutine(engine::Routine routine) {
  return Player()->start(std::move(routine));
}
void PlayerStats::StopCoroutine(engine::RoutineHandle routine) { Player()->stop(routine); }

}  // namespace KTV
