/*
 * Declares the popup that presents a single card, with a table that maps each rarity to the tile
 * to spawn for it.
 */
#pragma once

#include <map>

#include "GCore/core/Types.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UICollections;
class UIOpenChestAssetDataTile;

struct RarityToDataTile {
  kvlib::Rarity rarity{};
  UIOpenChestAssetDataTile* cardDataTile = nullptr;
};

// A card that was claimed or bought, and how many of it. Opened with a UIClaimCardScreenData.
class UIClaimDailyCardPopupScreen : public UIBaseMainScreen {
 public:
  void CloseScreen();
  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  // Going back does nothing here. The screen is left through CloseScreen, so that the card flies
  // to its collection first.
  void PerformBack() override {}

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIClaimDailyCardPopupScreen>& type);
  engine::UiRect* spawnPoint_ = nullptr;
  std::vector<RarityToDataTile> rarityToCards_;
  engine::ParticleSystem* openParticleSystem_ = nullptr;
  std::string cardSound_;
  UICollections* collections_ = nullptr;
  // Borrowed from the pool by OnEnter, and null again after the exit animation.
  UIOpenChestAssetDataTile* spawnedCard_ = nullptr;
};

}  // namespace KTV
