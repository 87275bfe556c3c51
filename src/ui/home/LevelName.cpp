#include "ui/home/LevelName.h"

#include "GCore/core/GCore.h"

namespace KTV {

std::string LevelName(const engine::LocalText& text, int number) {
  const std::string name = text.format(number);
  switch (kvlib::GCore::get().getCampaignDifficulty()) {
    case kvlib::CampaignDifficulty::Hard:
      return engine::Texts::format("campaign/again", name, engine::Texts::get("campaign/hard"));
    case kvlib::CampaignDifficulty::Insane:
      return engine::Texts::format("campaign/again", name, engine::Texts::get("campaign/insane"));
    default:
      return name;
  }
}

}  // namespace KTV
