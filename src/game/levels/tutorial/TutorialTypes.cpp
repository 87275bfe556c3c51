#include "game/levels/tutorial/TutorialTypes.h"

#include "GCore/core/GCore.h"
#include "engine/core/EnumNames.h"

namespace KTV {

void describe(engine::Enum<TutorialMessageType>& names) { engine::nameAsInCode(names); }

// Beside the milestones, which end far below.
static int stepOf(TutorialMessageType message) { return 2000 + static_cast<int>(message); }
bool IsUnderstood(TutorialMessageType message) { return kvlib::GCore::get().hasCompletedTutorial(stepOf(message)); }
void SetUnderstood(TutorialMessageType message) { kvlib::GCore::get().completeTutorial(stepOf(message)); }

void describe(engine::Enum<TutorialPart>& names) {
  using T = TutorialPart;
  names.value("None", T::None).value("ControlsEnd", T::ControlsEnd).value("ControlsMove", T::ControlsMove);
  names.value("ControlsAim", T::ControlsAim).value("ControlsAutoAim", T::ControlsAutoAim);
  names.value("ControlsGear", T::ControlsGear).value("PlayFirstLevel", T::PlayFirstLevel);
  names.value("OpenChest", T::OpenChest).value("PlaySecondLevel", T::PlaySecondLevel).value("EquipM16", T::EquipM16);
  names.value("StartLvl3", T::StartLvl3).value("OpenChestLvl3", T::OpenChestLvl3).value("StartLvl4", T::StartLvl4);
  names.value("OpenChestLvl4", T::OpenChestLvl4).value("UpgradeCardLvl5", T::UpgradeCardLvl5);
  names.value("StartLvl5", T::StartLvl5).value("OpenTimeline", T::OpenTimeline).value("StartLvl6", T::StartLvl6);
  names.value("OpenChestLvl6", T::OpenChestLvl6).value("StartLvl7", T::StartLvl7);
  names.value("EqiupDroneBstrLvl7", T::EqiupDroneBstrLvl7).value("UpgradeGranade", T::UpgradeGranade);
  names.value("startLvl9", T::startLvl9).value("openChestLvl9", T::openChestLvl9);
  names.value("EquipAllBoosters", T::EquipAllBoosters).value("EquipSpeedBooster", T::EquipSpeedBooster);
  names.value("EquipVestBooster", T::EquipVestBooster).value("OpenModes", T::OpenModes);
  names.value("ModesChooseOnlineMode", T::ModesChooseOnlineMode).value("ModesFailStart", T::ModesFailStart);
  names.value("ModesChooseCampaign", T::ModesChooseCampaign).value("ModesAfterTryMode", T::ModesAfterTryMode);
  names.value("EquipDroneBooster", T::EquipDroneBooster).value("EquipTurretBooster", T::EquipTurretBooster);
  names.value("PlayFirstChallange", T::PlayFirstChallange).value("PlayArenaChallange", T::PlayArenaChallange);
  names.value("UpgradeCard", T::UpgradeCard);
}

bool IsDone(TutorialPart part) { return kvlib::GCore::get().hasCompletedTutorial(static_cast<int>(part)); }
void Complete(TutorialPart part) { kvlib::GCore::get().completeTutorial(static_cast<int>(part)); }

}  // namespace KTV
