#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

class PlayerSkin;

// Whose score it is: the head of a hero, until his own has come.
class UIScorePortrait : public engine::Component {
 public:
  using Text = std::optional<std::string>;
  void Show(const PlayerSkin& hero, const Text& url, const Text& cacheKey);  // the last two may be none

 private:
  friend void describe(engine::Type<UIScorePortrait>& type);
  engine::Image* avatarImage_ = nullptr;
  std::shared_ptr<engine::Picture> avatar_;  // on show
  std::string wanted_;                       // the key of the portrait that is on its way
};

}  // namespace KTV
