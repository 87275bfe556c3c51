#pragma once

#include "engine/core/Content.h"

namespace KTV {

// What the tutor can say in a level. Texts and balloons stand with the in-level messages.
enum class TutorialMessageType {
  None = 0,
  Move,
  AimShoot,
  AimShootComplete,
  TapShoot,
  TapShootComplete,
  UseGear,
  TutorialComplete,
  MoveComplete,
  CarEnterMessage,
  CarFireCompleteMessage,
  BearTrapShoot,
  BearTrapShootComplete,
  GasTankShoot,
  GasTankShootComplete,
  MolotovShoot,
  MolotovShootComplete,
  MechUseGear,
  MechUseGearComplete,
  FirstEncounter,
  FatFirstEncounter,
  BoosterSpeed,
  BoosterVest,
  BoosterDrone,
  CarJump,
  TapShootRapidly,
  UseUltimate,
  BoosterTurret,
  CrawlerEncounter,
  ThrowerEncounter,
  RunnerEncounter,
  FlyingEncounter,
  SpiderEncounter,
  ArmedEncounter,
  MothEncounter,
  KaboomEncounter,
  SmithEncounter,
  ButcherEncounter,
  TallEncounter,
  BuriedEncounter,
  HangingEncounter,
  RollingEncounter,
  ScarecrowEncounter,
  TrainEncounter,
  SpitterEncounter,
  BladesEncounter,
  ScreamerEncounter,
  TakeBoosters,
};
void describe(engine::Enum<TutorialMessageType>& names);

// Whether the player has understood what the tutor says with it. The game core keeps that, so the numbers stay.
bool IsUnderstood(TutorialMessageType message);
void SetUnderstood(TutorialMessageType message);

// The milestones that the game core keeps.
enum class TutorialPart {
  None = -1000,
  ControlsEnd = 0,
  ControlsMove = 12,
  ControlsAim = 25,
  ControlsAutoAim = 50,
  ControlsGear = 75,
  PlayFirstLevel = 100,
  OpenChest = 200,
  PlaySecondLevel = 300,
  EquipM16 = 400,
  StartLvl3 = 401,
  OpenChestLvl3 = 405,
  StartLvl4 = 410,
  OpenChestLvl4 = 415,
  UpgradeCardLvl5 = 417,
  StartLvl5 = 420,
  OpenTimeline = 427,
  StartLvl6 = 430,
  OpenChestLvl6 = 435,
  StartLvl7 = 440,
  EqiupDroneBstrLvl7 = 450,
  UpgradeGranade = 457,
  startLvl9 = 460,
  openChestLvl9 = 465,
  EquipAllBoosters = 470,
  EquipSpeedBooster = 500,
  EquipVestBooster = 600,
  OpenModes = 650,
  ModesChooseOnlineMode = 655,
  ModesFailStart = 665,
  ModesChooseCampaign = 670,
  ModesAfterTryMode = 675,
  EquipDroneBooster = 700,
  EquipTurretBooster = 800,
  PlayFirstChallange = 900,
  PlayArenaChallange = 1000,
  UpgradeCard = 1100,
};
void describe(engine::Enum<TutorialPart>& names);

bool IsDone(TutorialPart part);
void Complete(TutorialPart part);  // does nothing for one that is done

}  // namespace KTV
