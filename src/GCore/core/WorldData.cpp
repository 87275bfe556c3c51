#include "GCore/core/WorldData.h"

#include "GCore/core/LevelBinder.h"
#include "GCore/core/Read.h"
#include "GCore/core/WorldBinder.h"
#include "NativeComm/storage2/CloudStorage2.h"

namespace kvlib {

using NativeComm::storage2::CloudStorage2;

WorldData::WorldData(bool isEditorContext, CloudStorage2* st)
    : st_(st), isEditorContext_(isEditorContext), editorData_(Json::object()) {}

Json WorldData::getData() { return isEditorContext_ ? editorData_ : objectUnder(*st_, PREF_WORLD_DATA); }

bool WorldData::isLocked(const std::string& key) { return boolIn(getData(), key + PREF_LOCKED, true); }
void WorldData::unlock(const std::string& key) { getData().set(key + PREF_LOCKED, false); }

void WorldData::doLock(const std::string& key) {
  Json data = getData();
  data.set(key + PREF_LOCKED, true);
  data.set(key + PREF_COMPLETED, false);
}

bool WorldData::isComplete(const std::string& key) { return boolIn(getData(), key + PREF_COMPLETED); }
void WorldData::complete(const std::string& key) { getData().set(key + PREF_COMPLETED, true); }
int WorldData::getStars(const std::string& key) { return intIn(getData(), key + PREF_STARS); }
void WorldData::setStars(const std::string& key, int stars) { getData().set(key + PREF_STARS, stars); }
bool WorldData::getSeen(const std::string& key) { return boolIn(getData(), key + PREF_SEEN); }
void WorldData::setSeen(const std::string& key) { getData().set(key + PREF_SEEN, true); }

std::string WorldData::getKey(WorldBinder& world) { return world.getId(); }
std::string WorldData::getKey(WorldBinder& world, LevelBinder& level) {
  return world.getId() + "_" + std::to_string(level.getIndex());
}

void WorldData::setLevelStarted(WorldBinder* world, LevelBinder* level) {
  startedWorld_ = world;
  startedLevel_ = level;
  if (!world || !level) return;
  Json data = getData();
  data.set(PREF_LAST_WORLD_ID, world->getId());
  data.set(PREF_LAST_LEVEL_IDX, level->getIndex());
}

void WorldData::checkHasStartedLevel() {
  if (startedLevel_) throw std::runtime_error("Previous level not finalized");
}

void WorldData::checkLevelStartedOK(WorldBinder& world, LevelBinder& level) {
  if (startedWorld_ != &world || startedLevel_ != &level) throw std::runtime_error("Previous level not finalized");
}

void WorldData::merge(const Json& newData, int ahead) {
  Json data = getData();
  // A campaign that began anew locked all its worlds and levels. What was open or won in the one before is past.
  const Json further = ahead > 0 ? newData : ahead < 0 ? data.copy() : Json();
  const auto isOfLaterCampaign = [&](const std::string& key) {
    return (key.ends_with(PREF_LOCKED) || key.ends_with(PREF_COMPLETED)) &&
           further.has(key.substr(0, key.size() - std::string_view(PREF_LOCKED).size()) + PREF_LOCKED);
  };
  for (const auto& [key, value, line] : newData.entries()) {
    if (key == PREF_LAST_WORLD_ID || key == PREF_LAST_LEVEL_IDX || key == PREF_BOOSTER_OFFERS_WORLD ||
        key == PREF_BOOSTER_OFFERS_LEVEL) {
      continue;  // where this device's player was
    }
    if (isOfLaterCampaign(key)) {
      if (ahead > 0) data.set(key, value);
    } else if (!data.has(key)) {
      data.set(key, value);
    } else if (key.ends_with(PREF_LOCKED)) {
      CloudStorage2::mergeBool(data, key, value, false);
    } else if (key.ends_with(PREF_COMPLETED) || key.ends_with(PREF_SEEN)) {
      CloudStorage2::mergeBool(data, key, value, true);
    } else if (key.ends_with(PREF_STARS)) {
      CloudStorage2::mergeBiggerInt(data, key, value);
    } else {
      data.set(key, value);
    }
  }
}

void WorldData::commit() {
  if (!isEditorContext_) st_->commit();
}

}  // namespace kvlib
