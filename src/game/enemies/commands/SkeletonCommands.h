/*
 * Declares the commands that change an enemy's animation tracks, visibility, sorting layer, colour
 * and dissolving. Their fields are settings that describe() binds to names in the content, and the
 * defaults here stand for those that the content leaves out. Commands that override just
 * ExecuteInternal do their work in one call. The flashing and dissolving ones also override
 * OnUpdate and Dispose and keep their progress in a ByEnemy map, apart from the settings, which
 * stay the same for every enemy.
 */
#pragma once

#include "engine/core/Content.h"
#include "engine/core/Math.h"
#include "game/enemies/minds/ByEnemy.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/framework/effects/Dissolver.h"

namespace KTV {

// What happens to an enemy's tracks and to how its figure is shown.

enum class CancelTrackCommandType { Cancel_Chosen = 0, Cancel_All_But_Chosen = 1 };
void describe(engine::Enum<CancelTrackCommandType>& names);

// Fades a track out.
class CancelTrackCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<CancelTrackCommand>& type);
  // The track to fade out, or with Cancel_All_But_Chosen the one to keep.
  int trackId_ = 0;
  CancelTrackCommandType type_ = CancelTrackCommandType::Cancel_Chosen;
  bool useDefaultMixDuration_ = true;
  float mixDuration_ = 0.2f;
};

enum class ClearTrackCommandType { Clear_Chosen = 0, Clear_All = 1 };
void describe(engine::Enum<ClearTrackCommandType>& names);

// Ends a track at once.
class ClearTrackCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<ClearTrackCommand>& type);
  // Read for Clear_Chosen alone.
  int trackId_ = 0;
  ClearTrackCommandType type_ = ClearTrackCommandType::Clear_Chosen;
};

// Sets the speed of one track. It keeps no record of the earlier scale and overrides no Dispose,
// so a state that needs the old speed back must set it with another command.
class SetTrackTimeScaleCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SetTrackTimeScaleCommand>& type);
  int trackId_ = 0;
  float timeScale_ = 0;
};

// Leaves out two occurrences of an animation's event, drawn by chance, for the state in which the enemy is.
class BlockAnimationEventCounter : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<BlockAnimationEventCounter>& type);
  std::string eventName_;
  // Each pair is a range without its upper end, from which one occurrence is drawn: 2 and 5 give
  // 2, 3 or 4. A new draw is made each time the command runs.
  int fromInclusive01_ = 0, toExclusive01_ = 0;
  int fromInclusive02_ = 0, toExclusive02_ = 0;
};

// Shows or hides the figure.
class SkeletonObjectActivationCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SkeletonObjectActivationCommand>& type);
  bool activate_ = false;
};

// Moves the enemy's renderer to the named sorting layer. The earlier layer isn't remembered here.
class ChangeSkeletonMeshSortingLayerCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<ChangeSkeletonMeshSortingLayerCommand>& type);
  std::string sortingLayerName_;
};

// Gives the enemy a new base colour, which this command doesn't take back when the state ends.
class SetColorTintCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SetColorTintCommand>& type);
  engine::Color tint_;
};

// The progress of one enemy's flashing. Both clocks run in the unit of deltaTime and must start at
// zero.
struct FlashObjectCommandData {
  float flashInterval = 0;  // since it last changed
  float flashTime = 0;      // since it began
};

// Makes the figure flicker. It stays as it was last.
class FlashObjectCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<FlashObjectCommand>& type);
  float flashTime_ = 0.35f;
  // The time between two changes of visibility, so a full blink, off and on, takes at least twice
  // as long.
  float flashInterval_ = 0.02f;
  ByEnemy<FlashObjectCommandData> dataByEnemy_;
};

// Starts the dissolving of the figure and stays busy until the time that the effect reported has
// run out.
class DissolveCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<DissolveCommand>& type);
  DissolveSpeed speedType_ = DissolveSpeed::Normal;
  // Holds an entry just while the enemy's dissolving is being waited for; OnUpdate takes a missing
  // one as finished.
  ByEnemy<float> remainingTimeByController_;
};

}  // namespace KTV
