#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

// Pops while a number counts or a bar fills: once, or with two sounds in turn until it is stopped.
class UIOpenChestSummarySoundPanel : public engine::Component {
 public:
  void StartPlayingSound();
  void StopPlayingSound();  // the pop that sounds ends by itself

  void onDisable() override;

 private:
  friend void describe(engine::Type<UIOpenChestSummarySoundPanel>& type);
  engine::Routine Alternate();

  engine::Only<AudioController> audioController_;
  std::string firstPopSound_, secondPopSound_;
  bool changing_ = false;
  bool soundPlaying_ = false;
  engine::RoutineHandle loop_;
};

}  // namespace KTV
