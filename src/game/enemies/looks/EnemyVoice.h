#pragma once

#include <map>
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace engine {
class TrackEntry;
}

namespace KTV {

// What is heard of an enemy by itself: sounds that belong to its animations, and a groan now and then as long as it
// lives.
class EnemyVoice : public engine::Component {
 public:
  void onCreate() override;
  void onEnable() override;
  void onFrame() override;

 private:
  friend void describe(engine::Type<EnemyVoice>& type);
  void onAnimation(engine::TrackEntry& entry);
  void onEvent(engine::TrackEntry& entry, const std::string& event);
  void play(const std::string& occasion);

  engine::Only<AudioController> audioController_;
  EnemyController* enemyController_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  std::map<std::string, std::string> sounds_;  // by the animation or the event in one
  std::string groan_;
  engine::Vec2 groanPause_{3, 9};  // seconds, at least and at most
  float untilGroan_ = 0;
};

}  // namespace KTV
