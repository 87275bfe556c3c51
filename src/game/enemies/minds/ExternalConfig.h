#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Checked.h"
#include "game/enemies/minds/EnemyCommand.h"

namespace KTV {

class EnemyAttachmentSettings;
class EnemyInteractableAnimations;

// Says what stands in for a shared asset with one kind of enemy: pairs at equal places of two lists.
template <class T>
class ExternalConfig : public engine::Asset, public engine::Checked {
 public:
  T* GetTarget(const T* source) const {  // may be none
    auto it = targetBySource_.find(source);
    return it == targetBySource_.end() ? nullptr : it->second;
  }
  void onLinked() override {
    targetBySource_.clear();
    if (source_.size() != target_.size()) return;
    for (size_t i = 0; i < source_.size(); ++i) {
      if (source_[i] && target_[i]) targetBySource_.emplace(source_[i], target_[i]);
    }
  }
  std::string fault() const override {
    return source_.size() == target_.size() ? "" : "'source' and 'target' differ in length";
  }

 protected:
  std::vector<T*> source_, target_;

 private:
  std::unordered_map<const T*, T*> targetBySource_;
};

class ExternalStates : public ExternalConfig<EnemyState> {
  friend void describe(engine::Type<ExternalStates>& type);
};

class ExternalCommandsConfig : public ExternalConfig<EnemyCommand> {
  friend void describe(engine::Type<ExternalCommandsConfig>& type);
};

// Values by name for one kind of enemy.
template <class T>
class ExternalValues : public engine::Asset, public engine::Checked {
 public:
  T GetValue(const std::string& key) const {  // 0 or empty when there is none
    auto it = valuesByKey_.find(key);
    return it == valuesByKey_.end() ? T() : it->second;
  }
  void onLinked() override {
    valuesByKey_.clear();
    if (keys_.size() != values_.size()) return;
    for (size_t i = 0; i < keys_.size(); ++i) valuesByKey_.emplace(keys_[i], values_[i]);
  }
  std::string fault() const override {
    return keys_.size() == values_.size() ? "" : "'keys' and 'values' differ in length";
  }

 protected:
  std::vector<std::string> keys_;
  std::vector<T> values_;

 private:
  std::unordered_map<std::string, T> valuesByKey_;
};

class ExternalFloatValues : public ExternalValues<float> {
  friend void describe(engine::Type<ExternalFloatValues>& type);
};

class ExternalStringValues : public ExternalValues<std::string> {
  friend void describe(engine::Type<ExternalStringValues>& type);
};

class ExternalAnimationCurveValues : public ExternalValues<engine::Curve> {
  friend void describe(engine::Type<ExternalAnimationCurveValues>& type);
};

// Stands in shared states for what each kind of enemy does its own way; one that has nothing for it does nothing.
class ExternalCommand : public EnemyCommand {
 public:
  bool IsInstantaneous(EnemyController* enemy) const override;
  bool Execute(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  bool CanBlockState(EnemyController* enemy, const EnemyState& state) const override;
  bool UnblockOnAnimationEnd(EnemyController* enemy, engine::TrackEntry& trackEntry) const override;
  bool UnblockOnAnimationComplete(EnemyController* enemy, engine::TrackEntry& trackEntry) const override;
  bool IsEligibleForUnblockOnAnimation(EnemyController* enemy, engine::TrackEntry& trackEntry) const override;
  bool AllowTemporaryUnblockOnAnimationComplete(EnemyController* enemy, engine::TrackEntry& trackEntry) const override;
  void Dispose(EnemyController* enemy) override;

 private:
  EnemyCommand* target(EnemyController* enemy) const;  // may be none
};

// What an enemy shows in one of its states.
struct EnemyStateData {
  KTV::EnemyState* EnemyState() const { return state; }
  EnemyInteractableAnimations* InteractableAnimations() const { return interactableAnimations; }  // may be none
  EnemyAttachmentSettings* Attachments() const { return attachments; }                            // may be none

  KTV::EnemyState* state = nullptr;
  EnemyInteractableAnimations* interactableAnimations = nullptr;
  EnemyAttachmentSettings* attachments = nullptr;
};
void describe(engine::Type<EnemyStateData>& type);

class EnemyStateExternalData : public engine::Asset {
 public:
  const EnemyStateData* GetData(const EnemyState* state) const;  // may be none

 private:
  friend void describe(engine::Type<EnemyStateExternalData>& type);
  std::vector<EnemyStateData> data_;
};

}  // namespace KTV
