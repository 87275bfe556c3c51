#include "ui/home/entry/VehiclesComponent.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "engine/core/Type.h"
#include "game/framework/BoosterController.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"

namespace KTV {

void describe(engine::Type<VehiclesComponent>& type) {
  type.field("vehicleTankTile", &VehiclesComponent::vehicleTankTile_).required();
  type.field("vehicleMechTile", &VehiclesComponent::vehicleMechTile_).required();
}
static engine::Registered<VehiclesComponent> registered;

void VehiclesComponent::InitializeVehiclesInfo() {
  kvlib::Inventory& inventory = kvlib::GCore::get().getInventory();
  vehicleTankTile_->Initialize(*inventory.getCardById(BoosterController::TANK), false, 0);
  vehicleMechTile_->Initialize(*inventory.getCardById(BoosterController::MECH), false, 0);
}

}  // namespace KTV
