#pragma once

#include <string>
#include <vector>

#include "base/Event.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "ui/framework/Types.h"

namespace engine {
class Material;
class Sprite;
}  // namespace engine
namespace kvlib {
class LevelCompletedMapReward;
}

namespace KTV {

class MapCanvas;
class MapContainer;
class MapObject;
class MapObjectShaker;
class MapRewardBooster;
class MapRewardChest;
class MapRewardCurrency;
class MapRewardShow;
class UIMapScreen;

// The worlds of the campaign as islands: which one the player has reached, the way into one of them and back. The same
// map may show the other modes instead.
//
// Two files: what the islands are (Map.cpp), and how the map moves and shines (MapMoves.cpp).
class Map : public engine::Component {
 public:
  enum class MapType { MAP_TYPE_NONE = 0, MAP_TYPE_CAMPAIGN = 1, MAP_TYPE_ARCADE = 2 };
  struct WorldToMapObjectData {
    std::string worldID;
    KTV::MapObject* mapObject = nullptr;
  };
  static constexpr float MAP_ANIM_DURATION = 0.3f, HIGHLIGHT_ANIM_DURATION = 0.1f;
  static constexpr const char* MATERIAL_LERP_COEF_NAME = "_LerpCoef";
  static constexpr const char* MATERIAL_HIGHLIGHT_LERP_COEF_NAME = "_DotMix";

  static inline base::Ref<Map> CampaignInstance;
  static Map* GetMap() { return CampaignInstance.get(); }

  // The islands.
  void Initalize(bool animated, bool isArcade, bool isFirstTimeChallange, bool isFirstTimeArena, bool isFirstTimeEvent);
  void ReloadIslandState(MapObject* mapObject);  // progress has changed while the map was up
  void UpdateCurrentLevelSelectButton();
  World* GetReachedWorld() const;
  void UpdateSelectedLevel(int levelIx);
  void OnMapChangeInSelection();
  MapReward* GetRewardObjectFromReward(const kvlib::LevelCompletedMapReward& reward) const;  // a template, or none
  MapRewardShow* Rewards() const;  // of the island that is seen from near; may be none

  // Into one and back.
  void OnMapObjectClick(MapObject* mapObject, bool isDeepLink, bool isInstant);
  void CloseMapDetails(bool isInstant);
  void DeepLinkToLatest();
  void DeepLinkToWorld(World& world, int levelIx, bool isInstnat);
  void DeepLinkToSpecific(MapObject* mapObject);
  void DeepLinkToArena() { DeepLinkToArcade(arenaMapObject_); }
  void DeepLinkToChallange() { DeepLinkToArcade(challangeMapObject_); }
  void DeepLinkToDaily() { DeepLinkToArcade(dailyMapObject_); }
  void DeepLinkToWeekly() { DeepLinkToArcade(weeklyMapObject_); }
  engine::Tween HideMapObjects(const MapObject* except, float duration);
  void ShowOtherMapObjects(bool animated, float duration);

  // Light.
  void OnMapObjectHighlight(MapObject* mapObject, bool highlight);
  void OnMapObjectDehighlight(MapObject* mapObject);
  engine::Tween AnimateMapColors(bool zoomIn, float duration, bool isInstant);
  engine::Tween AnimateHighlightColors(bool isSelected, Action onComplete);
  void SetMapObjectsMaterial(engine::Material* material);
  void StopAllShakers();

  KTV::MapCanvas* MapCanvas() const { return mapCanvas_; }
  KTV::MapContainer* MapContainer() const { return mapContainer_; }
  MapObject* SelectedMapObject() const { return selectedMapObject_; }
  bool CanSelectMapObject() const { return !selectedMapObject_; }
  const Level* PlayButtonLevel() const { return playButtonLevel_; }  // the one that comes next
  World* SelectedWorld() const;
  int SelectedLevelIx() const;
  engine::Sprite* Overlay() const { return overlay_; }
  bool InStateTransition() const { return inStateTransition_; }
  // The screens that show this map and one of its islands.
  UIMapScreen* MapScreen() const;
  UIBaseMainScreen* MapDetailsScreen() const;
  bool IsArcade() const { return mapType_ == MapType::MAP_TYPE_ARCADE; }

  bool ShouldStopDeepLink = false;   // there is a show to see: the map stays where it is
  bool IsInUnlockAnimation = false;  // an island is opening; presses wait
  World* LastPlayedWorld = nullptr;
  int LastPlayedLevelIx = -1;
  base::Event<World*, int> OnChangeInSelection;  // the world that is seen from near, and its chosen level

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<Map>& type);
  void InitalizeCampaign(bool animated);
  void InitalizeArcade(bool animated, bool isFirstTimeChallange, bool isFirstTimeArena, bool isFirstTimeEvent);
  void DeepLink(MapObject* mapObject, bool isInstant);
  void DeepLinkToArcade(MapObject* mapObject);
  std::vector<MapObject*> AllMapObjects() const;
  void OpenMapDetails(MapObject* mapObject, float duration);
  void OnCompleteZoomInSequence();
  void OpenScreenCompleted(ScreenBase* screen);
  void StopListening();

  MapType mapType_ = MapType::MAP_TYPE_CAMPAIGN;
  std::vector<WorldToMapObjectData> mapObjects_;
  std::vector<engine::UiRect*> uiMapObjects_;  // where the map scrolls to, by the worlds' index
  engine::Material *defaultMaterial_ = nullptr, *selectedMaterial_ = nullptr;
  std::vector<engine::Sprite*> staticObjects_;  // what lies between the islands
  float maxLerpCoef_ = 0.5f, maxHighlightCoef_ = 0.2f;
  engine::Sprite* overlay_ = nullptr;
  MapRewardBooster* spawnBoosterReward_ = nullptr;
  MapRewardChest* spawnChestReward_ = nullptr;
  MapRewardCurrency *spawnGoldReward_ = nullptr, *spawnCrystalsReward_ = nullptr;
  MapObject *arenaMapObject_ = nullptr, *challangeMapObject_ = nullptr, *dailyMapObject_ = nullptr,
            *weeklyMapObject_ = nullptr;
  std::vector<MapObject*> arcadeMapObjects_;
  MapObjectShaker *arenaShaker_ = nullptr, *challangesShaker_ = nullptr;
  engine::UiRect *challengesUIMapObj_ = nullptr, *arenaUIMapObj_ = nullptr, *dailyUIMapObj_ = nullptr;
  KTV::MapCanvas* mapCanvas_ = nullptr;
  KTV::MapContainer* mapContainer_ = nullptr;
  engine::Only<UIInstanceMain> uiInstanceMain_;

  MapObject* selectedMapObject_ = nullptr;
  Level* playButtonLevel_ = nullptr;
  bool inStateTransition_ = false;
  engine::Tween mapColors_, highlight_;
};
void describe(engine::Type<Map::WorldToMapObjectData>& type);

}  // namespace KTV
