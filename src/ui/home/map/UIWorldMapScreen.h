#pragma once

#include <optional>

#include "engine/core/Texts.h"
#include "ui/home/map/UIMapScreen.h"

namespace engine {
class Sprite;
}

namespace KTV {

// Which level the map shows first.
struct MapScreenData {
  World* deeplinkWorld;  // none: the whole country
  int deeplinkLevelIx;
  bool isFromHomeScreen;  // the map is seen to come nearer
};

// The map of the campaign.
class UIWorldMapScreen : public UIMapScreen {
 public:
  void OnGoOnButtonPressed();
  void OnArcadeButtonPressed();        // to the other ways to fight
  engine::Sprite* MapOverlay() const;  // darkens the map; none while it isn't there

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void OnFocusGained() override;
  void OnFocusLost() override;

 protected:
  void OnMapLoadedComplete() override;
  engine::Tween GetFadeTweener(engine::CanvasGroup& group, bool useShowSettings) override;

 private:
  friend void describe(engine::Type<UIWorldMapScreen>& type);
  engine::Routine GoThereOnceOpened();
  void ShowNextLevel(const Level* level) const;
  void ShowControls(bool shown) const;
  std::vector<engine::CanvasGroup*> controls_;
  engine::Label* nextText_ = nullptr;  // where the way goes on
  engine::LocalText nextStr_;          // {0} = a world, {1} = the level's number

  std::optional<MapScreenData> mapScreenData_;
};

}  // namespace KTV
