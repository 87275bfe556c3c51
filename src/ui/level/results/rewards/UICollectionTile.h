#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;

// Where things of one kind lie on the home screen. It comes up when a new one flies there, and takes it in.
class UICollectionTile : public engine::Component {
 public:
  void Take(engine::Object& thing, Action takenCB);

 private:
  friend void describe(engine::Type<UICollectionTile>& type);
  engine::Only<AudioControllerBase> audioController_;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  std::string takenSound_;
};

}  // namespace KTV
