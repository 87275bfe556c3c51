/*
 * Declares the panel for a chest's whole yield, together with the tiles it has spawned. The
 * originals and the grid are set from described fields, while the lists and pointers at the end
 * change with each show and are emptied by OnCloseScreen. ShowWithChestOpenResult has to come
 * before UpdateWithChestOpenResult, which only touches tiles already there.
 */
#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/framework/Types.h"

namespace engine {
class GridLayout;
}

namespace KTV {

class AudioControllerBase;

// All that a chest gave, side by side: the things pop up one after the other.
class UIOpenChestSummaryPanel : public engine::Component {
 public:
  // Delay and duration are equal, so a tile begins to grow just as the one before it is done.
  static constexpr float CARD_START_ALPHA = 0.5f, CARD_ANIM_DELAY = 0.2f, CARD_ANIM_DURATION = 0.2f, CARD_SPACING = 15,
                         START_SCALE = 0.4f;

  void ShowWithChestOpenResult(const kvlib::ChestOpenResult& result, Action animationCompleteCB);
  void UpdateWithChestOpenResult(const kvlib::ChestOpenResult& result, Action animationCompleteCB);  // once doubled
  void OnCloseScreen();
  void ReplayDetailsAnimation(std::shared_ptr<kvlib::ChestOpenResult> result, Action completeCB);

 private:
  friend void describe(engine::Type<UIOpenChestSummaryPanel>& type);
  struct Currency {
    CardAccessTile* original;
    // A pointer to member, so one loop can read gold, crystals, tokens or medals from whichever
    // result it is given.
    int kvlib::ChestOpenResult::*amount;
    CardAccessTile** tile;  // of those that are shown
  };
  std::array<Currency, 4> Currencies();
  void LayOut(int items);
  CardAccessTile& Spawn(const CardAccessTile& original);
  void Pop(engine::Sequence sequence, CardAccessTile& tile, int position);
  void Recount(engine::Sequence sequence, CardAccessTile& tile, int position, Action show);
  void PlayPop();
  const CardAccessTile& SmallTile(kvlib::Rarity rarity) const;

  engine::CanvasGroup* containerCanvasGroup_ = nullptr;
  engine::UiRect *uiRect_ = nullptr, *gridRT_ = nullptr;
  engine::GridLayout* gridLayoutGroup_ = nullptr;
  std::vector<RarityToCardWithCount> cardRarityToTilesList_;
  CardAccessTile *goldTileObj_ = nullptr, *crystalsTileObj_ = nullptr, *tokensTileObj_ = nullptr,
                 *medalsTileObj_ = nullptr;
  engine::Only<AudioControllerBase> ac_;
  std::string firstOverviewSound_, secondOverviewSound_;

  // The second list holds only the cards among the spawned tiles; both are emptied together, so
  // neither keeps a despawned tile.
  std::vector<CardAccessTile*> spawnedAccessTiles_, cardsAccessTiles_;
  CardAccessTile *goldTile_ = nullptr, *crystalsTile_ = nullptr, *tokensTile_ = nullptr, *medalsTile_ = nullptr;
  int soundCounter_ = 0;
  engine::Tween sequence_;
};

}  // namespace KTV
