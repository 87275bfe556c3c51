#pragma once

#include <vector>

#include "GCore/core/ICardMeta.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;
class UICardSpawner;

// The cards that a result gives, one after the other.
class UIArcadeGameOverCardSequence : public engine::Component {
 public:
  void InitalizeWithCardMetas(std::vector<kvlib::ICardMeta> cardMetas, Action completeCB);
  void ShowNextCard(bool isInital);
  void OnExitScreen();

 private:
  friend void describe(engine::Type<UIArcadeGameOverCardSequence>& type);
  engine::Only<AudioControllerBase> audioController_;
  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::UiRect* cardContainer_ = nullptr;
  engine::CanvasGroup* cardCanvasGroup_ = nullptr;
  std::string cardSuccessAnimation_;
  std::vector<kvlib::ICardMeta> cardMetas_;
  size_t cardsShown_ = 0;
  Action completeCB_;
  engine::Sequence sequence_;
  CardAccessTile* cardAccessTile_ = nullptr;
};

}  // namespace KTV
