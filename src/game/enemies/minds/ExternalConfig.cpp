/*
 * Registers the tables that tell what stands in for a shared state, command or named value with
 * one kind of enemy, and forwards calls on a shared command to the enemy's own. Content fills the
 * described lists; onLinked in the header then builds the lookup from them, so a lookup before
 * that finds nothing. ExternalCommand adds no fields: each call asks the enemy for the target
 * again and passes on the same arguments. Without an enemy or a target, each call falls back to a
 * fixed answer.
 */
#include "game/enemies/minds/ExternalConfig.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyAttachmentSettings.h"
#include "game/enemies/looks/EnemyInteractableAnimations.h"
#include "game/enemies/minds/EnemyState.h"

namespace KTV {

// The lists are protected in the template base, so this friend has to name them through the
// derived class to be let in.
void describe(engine::Type<ExternalStates>& type) {
  type.field("source", &ExternalStates::source_).required();
  // Place i of one list belongs to place i of the other: with sources A, B and targets X, Y, B
  // leads to Y. A pair with a null on either side is skipped, and of a repeated source the first
  // pair stays.
  type.field("target", &ExternalStates::target_).required();
}
void describe(engine::Type<ExternalCommandsConfig>& type) {
  type.field("source", &ExternalCommandsConfig::source_).required();
  type.field("target", &ExternalCommandsConfig::target_).required();
}
static engine::Registered<ExternalStates> registeredStates;
static engine::Registered<ExternalCommandsConfig> registeredCommands;

void describe(engine::Type<ExternalFloatValues>& type) {
  type.field("keys", &ExternalFloatValues::keys_).required();
  // A key that is missing here reads as 0, so a reader can't tell it from a stored 0. Of a
  // repeated key the first value stays.
  type.field("values", &ExternalFloatValues::values_).required();
}
void describe(engine::Type<ExternalStringValues>& type) {
  type.field("keys", &ExternalStringValues::keys_).required();
  type.field("values", &ExternalStringValues::values_).required();
}
void describe(engine::Type<ExternalAnimationCurveValues>& type) {
  type.field("keys", &ExternalAnimationCurveValues::keys_).required();
  type.field("values", &ExternalAnimationCurveValues::values_).required();
}
static engine::Registered<ExternalFloatValues> registeredFloats;
static engine::Registered<ExternalStringValues> registeredStrings;
static engine::Registered<ExternalAnimationCurveValues> registeredCurves;

// --- ExternalCommand ---

void describe(engine::Type<ExternalCommand>& type) { type.base<EnemyCommand>(); }
static engine::Registered<ExternalCommand> registeredCommand;

// The command itself is the key, so two of these assets can lead one enemy to different targets.
EnemyCommand* ExternalCommand::target(EnemyController* enemy) const {
  return enemy ? enemy->GetExternalEnemyCommand(*this) : nullptr;
}

bool ExternalCommand::Execute(EnemyController* enemy) {
  if (!isAllowed(enemy)) return false;
  EnemyCommand* command = target(enemy);
  return command && command->Execute(enemy);
}

bool ExternalCommand::IsInstantaneous(EnemyController* enemy) const {
  const EnemyCommand* command = target(enemy);
  return !command || command->IsInstantaneous(enemy);
}

bool ExternalCommand::OnUpdate(EnemyController* enemy, float deltaTime) {
  EnemyCommand* command = target(enemy);
  return command && command->OnUpdate(enemy, deltaTime);
}

bool ExternalCommand::CanBlockState(EnemyController* enemy, const EnemyState& state) const {
  const EnemyCommand* command = target(enemy);
  return command && command->CanBlockState(enemy, state);
}

bool ExternalCommand::UnblockOnAnimationEnd(EnemyController* enemy, engine::TrackEntry& trackEntry) const {
  const EnemyCommand* command = target(enemy);
  return command && command->UnblockOnAnimationEnd(enemy, trackEntry);
}

bool ExternalCommand::UnblockOnAnimationComplete(EnemyController* enemy, engine::TrackEntry& trackEntry) const {
  const EnemyCommand* command = target(enemy);
  return command && command->UnblockOnAnimationComplete(enemy, trackEntry);
}

bool ExternalCommand::IsEligibleForUnblockOnAnimation(EnemyController* enemy, engine::TrackEntry& trackEntry) const {
  const EnemyCommand* command = target(enemy);
  return command && command->IsEligibleForUnblockOnAnimation(enemy, trackEntry);
}

bool ExternalCommand::AllowTemporaryUnblockOnAnimationComplete(EnemyController* enemy,
                                                               engine::TrackEntry& trackEntry) const {
  const EnemyCommand* command = target(enemy);
  return command && command->AllowTemporaryUnblockOnAnimationComplete(enemy, trackEntry);
}

// Looks the target up anew, so the enemy must give the same one from Execute to here, or another
// command than the one started is disposed of.
void ExternalCommand::Dispose(EnemyController* enemy) {
  if (EnemyCommand* command = target(enemy)) command->Dispose(enemy);
}

// --- EnemyStateExternalData ---

void describe(engine::Type<EnemyStateData>& type) {
  type.field("state", &EnemyStateData::state).required();
  type.field("interactableAnimations", &EnemyStateData::interactableAnimations);
  type.field("attachments", &EnemyStateData::attachments);
}
void describe(engine::Type<EnemyStateExternalData>& type) {
  type.field("data", &EnemyStateExternalData::data_).required();
}
static engine::Registered<EnemyStateExternalData> registeredData;

// The first entry for the state counts. A null state gives none, even if an entry has a null state
// too. The result points into the list and holds only while that stays unchanged.
const EnemyStateData* EnemyStateExternalData::GetData(const KTV::EnemyState* state) const {
  auto it = std::find_if(data_.begin(), data_.end(), [&](const EnemyStateData& each) { return each.state == state; });
  return it == data_.end() || !state ? nullptr : &*it;
}

}  // namespace KTV
