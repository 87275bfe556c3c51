/*
 * Declares classes and enums of the engine, of kvlib and of the game by name only, which is enough
 * for pointers, references and function signatures. Code that creates one of these objects, calls
 * its methods or holds it by value needs the header with the full definition. The standard headers
 * above the names come along for everybody who includes this one.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

// The names of the game's classes that others mention, so that headers need not include each other.
//
// Who owns what: assets live for the whole process, so plain pointers to them stay good. Scene objects and their
// components come and go: whoever keeps one beyond a call holds a base::Ref, or an engine::LifeRef to something pooled.

namespace engine {
// A name must be declared in the namespace where its class is defined; in another one it would be
// a different type that merely looks the same.
class Collider;
class Object;
class ParticleSystem;
class Skeleton;
}  // namespace engine

namespace kvlib {
// A scoped enum declared without a type is an int, so it can be passed and stored by value from
// here on. Its enumerators need the full definition, which must have the same underlying type.
enum class CampaignDifficulty;
enum class LevelType;
}  // namespace kvlib

namespace KTV {

using kvlib::CampaignDifficulty;
using kvlib::LevelType;

// game/framework
class ActorLightsController;
class AudioController;
class BoosterController;
class CameraController;
class CameraProfile;
class CameraShakeConfig;
class CameraStatistics;
class Dissolver;
class GameController;
class GlobalSettingsController;
class InputInformation;
class LevelController;
class PlayerSkinController;
// An asset that outlives scenes and leads to the component: PlayerSkinController enters itself in
// onCreate, and the asset keeps it as a base::Ref. SpawnControllerInfo works the same way.
class PlayerSkinControllerInfo;
class PoolsCreator;
class PoolExpander;
class SceneInfoController;
class SceneTransitionController;
class ScreenFader;
class SkeletonColorTweener;
class SlowMotionController;
class SpawnController;
class SpawnControllerInfo;
class SpriteFlasher;
class WorldLayer;
class WPMove;

// game/levels
enum class TutorialMessageType;
enum class TutorialPart;
class ArenaRewardsInfo;
class DefenseLevelController;
class DetachParticlePosition;
class DynamicPlayerBarriersInfo;
class EndlessLevelController;
class EnemyBodyPart;
class GameplayAccuracyStats;
class GameplayAimInputStats;
class GameplayEndlessWalkDistanceStats;
class GameplayKillStats;
class GameplayStatsBase;
class GroundInteractable;
class InteractablesInfo;
class Level;
class LevelObjectiveBase;
class RunningTutorialsInfo;
class SceneEnvironment;
class SceneEnvironmentInfo;
class SceneInfo;
class SpawnDatabase;
class TryLevelToCardLinker;
class TutorialController;
class TutorialControllerInfo;
class TutorialTouchInputBlocker;
class Wave;
class WavesCollection;
class WaveTriggersInfo;
// This line doesn't do for LevelController, which holds worlds by value and therefore includes the
// full header.
class World;

// game/player
enum class PlayerSkinType;
class BoosterBase;
class Bullet;
class CardPropertyGlobalMultipliersInfo;
class CardUpgradeInfoBase;
class DodgeReaction;
class EnemyDamageSourceVFXReactions;
class ExplosionBase;
class GearBase;
class IFriendly;
class Inventory;
class IPlayerDamageSource;
class LevelObstacle;
class MeleeHitDetectorPerHit;
class MeleeHitDetectorPerSecond;
class PlayerBones;
class PlayerControllerBase;
class PlayerMovementBoundsInfo;
// PlayerSkinController keeps a vector of these and needs the definition; its maps of pointers
// alone would not.
class PlayerSkin;
class PlayerStats;
class SpawnedFriendliesInfo;
class TrooperLoader;
class VehicleBase;
class WeaponBase;

// game/enemies
enum class EnemyAssetType;
enum class EnemyWeaponType;
class CommandSequenceExec;
class CurrentBodyPartHealth;
// Passed as a pointer through the callbacks for a lost level, so the code in between can hand it
// on without knowing the class.
class EnemyAsset;
class EnemyAssetLoader;
class EnemyAttachmentSettings;
class EnemyCommand;
class EnemyController;
class EnemyDamageConfig;
class EnemyDamageControl;
class EnemyDifficultyConfigurator;
class EnemyGroupSoundActivation;
class EnemyInteractableAnimations;
class EnemyRandomRegister;
class EnemyState;
class EnemyStateExternalData;
class EnemyVfxController;
class EnemyVisualComponent;
class EnemyVisualConfiguration;
class EnemyVisualDatabase;
class EnemyWeaponController;
class EnemyWeaponDynamicBehaviour;
class ExternalCommandsConfig;
class ExternalStates;
class IEnemyKillListener;
class SpawnedEnemiesInfo;
class WeakSpot;

// ui
enum class UIAssetType;
class CampaignDifficultyChangeMonitor;
class FingerTutorialData;
class UIAssetLoader;
class UICurrencyUpdaterData;
class UIDeepLinkController;
class UIFacebookRequestHelper;
class UIInstanceMain;
class UIInstancePermanent;
class UIInstancePlayerStatus;
class UIMessageController;
class UIMessageControllerAccess;
class UIPreGameStatusBarData;
class UIPreloaderScreen;
class ScreenBase;
class ScreenManagerBase;
class UserInfo;

}  // namespace KTV
