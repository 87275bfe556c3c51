#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// The saved state of worlds and levels, and which run is in progress.
class WorldData {
 public:
  static constexpr const char* PREF_WORLD_DATA = "wsd";
  static constexpr const char* PREF_LOCKED = "_l";
  static constexpr const char* PREF_COMPLETED = "_c";
  static constexpr const char* PREF_STARS = "_s";
  static constexpr const char* PREF_SEEN = "_e";
  static constexpr const char* PREF_LAST_WORLD_ID = "lwid";
  static constexpr const char* PREF_LAST_LEVEL_IDX = "lli";
  static constexpr const char* PREF_BOOSTER_OFFERS_WORLD = "bofw";
  static constexpr const char* PREF_BOOSTER_OFFERS_LEVEL = "bofl";

  WorldData(bool isEditorContext, NativeComm::storage2::CloudStorage2* st);
  Json getData();
  bool isLocked(const std::string& key);
  void unlock(const std::string& key);
  void doLock(const std::string& key);
  bool isComplete(const std::string& key);
  void complete(const std::string& key);
  int getStars(const std::string& key);
  void setStars(const std::string& key, int stars);
  bool getSeen(const std::string& key);
  void setSeen(const std::string& key);
  static std::string getKey(WorldBinder& world);
  static std::string getKey(WorldBinder& world, LevelBinder& level);
  void setLevelStarted(WorldBinder* world, LevelBinder* level);
  void checkHasStartedLevel();
  void checkLevelStartedOK(WorldBinder& world, LevelBinder& level);
  // `ahead` is by how many campaigns the other copy's player is further than this one's, below 0 when he is behind.
  void merge(const Json& newData, int ahead = 0);
  void commit();

 private:
  NativeComm::storage2::CloudStorage2* st_;
  WorldBinder* startedWorld_ = nullptr;
  LevelBinder* startedLevel_ = nullptr;
  bool isEditorContext_;
  Json editorData_;
};

}  // namespace kvlib
