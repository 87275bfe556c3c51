#pragma once

#include <string>

#include "engine/core/Asset.h"

namespace KTV {

// Names a scene.
class SceneInfo : public engine::Asset {
 public:
  const std::string& SceneName() const { return sceneName_.empty() ? name() : sceneName_; }

 private:
  friend void describe(engine::Type<SceneInfo>& type);
  std::string sceneName_;
};

}  // namespace KTV
