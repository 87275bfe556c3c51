/*
 * Declares a reward component that is used in two steps: InitalizeWithTrooper to show the hero,
 * then Animate to send the card away.
 */
#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

class UICollections;
class UIStoreTrooperItem;

// A hero who joins the player.
class UINewPurchaseTrooperContainer : public engine::Component {
 public:
  void InitalizeWithTrooper(const std::string& trooperId, Action shownTrooperCB);
  void Animate(Action completeCB);
  void onCreate() override;

 private:
  friend void describe(engine::Type<UINewPurchaseTrooperContainer>& type);
  engine::CanvasGroup* cardCanvasGroup_ = nullptr;
  engine::UiRect* trooperCardPlaceholder_ = nullptr;
  UIStoreTrooperItem* trooperItem_ = nullptr;  // the template
  engine::ParticleSystem* trooperDropPS_ = nullptr;
  UICollections* collections_ = nullptr;
  // Borrowed from the pool: set by InitalizeWithTrooper, null again when Animate's move has ended.
  UIStoreTrooperItem* spawnedTrooperItem_ = nullptr;
};

}  // namespace KTV
