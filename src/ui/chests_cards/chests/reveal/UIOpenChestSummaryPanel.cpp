/*
 * Lays out and animates the tiles for everything a chest gave. ShowWithChestOpenResult clears the
 * former tiles, counts the currencies and cards, sizes the grid and spawns new tiles, which pop up
 * in turn on one sequence. UpdateWithChestOpenResult keeps those same tiles and only changes what
 * they show, so it relies on a show having come first. The sequence's callbacks hold plain
 * pointers to pooled tiles, which is why OnCloseScreen kills it before giving the tiles back.
 */
#include "ui/chests_cards/chests/reveal/UIOpenChestSummaryPanel.h"

#include <stdexcept>

#include "GCore/core/ICard.h"
#include "GCore/economy/ChestOpenResult.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

constexpr int FEW_ITEMS = 5, MANY_ITEMS = 9, LEAST_COLUMNS = 4;
constexpr float SMALLER_SCALE = 0.9f;

void describe(engine::Type<UIOpenChestSummaryPanel>& type) {
  using T = UIOpenChestSummaryPanel;
  type.field("containerCanvasGroup", &T::containerCanvasGroup_).required();
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("gridRT", &T::gridRT_).required();
  type.field("gridLayoutGroup", &T::gridLayoutGroup_).fromChildren().required();
  type.field("cardRarityToTilesList", &T::cardRarityToTilesList_).required();
  type.field("goldTileObj", &T::goldTileObj_).required();
  type.field("crystalsTileObj", &T::crystalsTileObj_).required();
  type.field("tokensTileObj", &T::tokensTileObj_).required();
  type.field("medalsTileObj", &T::medalsTileObj_).required();
  type.field("firstOverviewSound", &T::firstOverviewSound_);
  type.field("secondOverviewSound", &T::secondOverviewSound_);
}
static engine::Registered<UIOpenChestSummaryPanel> registered;

// Ties each currency's original tile to its amount in the result and to the member that remembers
// the shown tile, so showing and recounting walk the same list in the same order.
std::array<UIOpenChestSummaryPanel::Currency, 4> UIOpenChestSummaryPanel::Currencies() {
  using R = kvlib::ChestOpenResult;
  return {{{goldTileObj_, &R::gold, &goldTile_},
           {crystalsTileObj_, &R::crystals, &crystalsTile_},
           {tokensTileObj_, &R::tokens, &tokensTile_},
           {medalsTileObj_, &R::medals, &medalsTile_}}};
}

// Searches from the back, so the last entry wins if a rarity is listed twice.
const CardAccessTile& UIOpenChestSummaryPanel::SmallTile(kvlib::Rarity rarity) const {
  for (auto it = cardRarityToTilesList_.rbegin(); it != cardRarityToTilesList_.rend(); ++it) {
    if (it->rarity == rarity) return *it->cardAccessTile;
  }
  throw std::logic_error("no small tile for this rarity is described");
}

// Up to four items go in one row of four columns, more go in two rows. With 7 items (7 + 1) / 2
// gives 4 columns; with 9 it gives 5, and the whole panel shrinks to 0.9. Five cells 100 wide then
// need 500 + 4 * 15 = 560 in width.
void UIOpenChestSummaryPanel::LayOut(int items) {
  const engine::Vec2 cell = engine::UiRect::of(SmallTile(kvlib::Rarity::Common).object()).sizeDelta();
  const int columns = items < FEW_ITEMS ? LEAST_COLUMNS : std::max(LEAST_COLUMNS, (items + 1) / 2);
  const float rows = items < FEW_ITEMS ? 1 : 2, across = static_cast<float>(columns);
  gridRT_->setSize({cell.x * across + (across - 1) * CARD_SPACING, cell.y * rows + CARD_SPACING});
  uiRect_->object().setScale(items >= MANY_ITEMS ? SMALLER_SCALE : 1);
  gridLayoutGroup_->setCell(cell);
  gridLayoutGroup_->setSpacing({CARD_SPACING, CARD_SPACING});
}

void UIOpenChestSummaryPanel::ShowWithChestOpenResult(const kvlib::ChestOpenResult& result,
                                                      Action animationCompleteCB) {
  OnCloseScreen();
  int items = static_cast<int>(result.cardsMeta.size());
  for (const Currency& currency : Currencies()) items += result.*currency.amount > 0;
  LayOut(items);
  containerCanvasGroup_->setAlpha(1);
  soundCounter_ = 0;
  const engine::Sequence sequence = engine::sequence();
  int position = 0;
  for (const Currency& currency : Currencies()) {
    // A currency without an amount gets no tile and its pointer stays null, which
    // UpdateWithChestOpenResult takes as the sign to pass it by.
    if (result.*currency.amount <= 0) continue;
    CardAccessTile& tile = Spawn(*currency.original);
    *currency.tile = &tile;
    tile.InitializeWithGold(result.*currency.amount, false);
    Pop(sequence, tile, position++);
  }
  for (const kvlib::ICardMeta& meta : result.cardsMeta) {
    CardAccessTile& tile = Spawn(SmallTile(meta.card().getRarity()));
    cardsAccessTiles_.push_back(&tile);
    tile.Initialize(meta.card(), true, meta.getCount());
    Pop(sequence, tile, position++);
  }
  sequence_ =
      sequence.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale).onComplete(std::move(animationCompleteCB));
}

// Also enters the tile in the list from which OnCloseScreen returns it to the pool.
CardAccessTile& UIOpenChestSummaryPanel::Spawn(const CardAccessTile& original) {
  CardAccessTile& tile = PoolManager::Spawn(original, &gridRT_->object());
  tile.TweenButton()->setEnabled(false);  // only to look at
  spawnedAccessTiles_.push_back(&tile);
  return tile;
}

// Hides the tile until its turn, then shows it at half opacity and brings it to full opacity and
// size. Position 3 starts at 3 * 0.2 = 0.6 seconds.
void UIOpenChestSummaryPanel::Pop(engine::Sequence sequence, CardAccessTile& tile, int position) {
  const float at = static_cast<float>(position) * CARD_ANIM_DELAY;
  tile.CanvasGroup().setAlpha(0);
  tile.object().setScale(START_SCALE);
  sequence.callAt(at, [this, &tile] {
    tile.CanvasGroup().setAlpha(CARD_START_ALPHA);
    PlayPop();
  });
  sequence.insert(at, engine::tweenAlpha(tile.CanvasGroup(), 1, CARD_ANIM_DURATION).ease(engine::Ease::OutQuad));
  sequence.insert(at, engine::tweenScale(tile.object(), 1, CARD_ANIM_DURATION).ease(engine::Ease::OutQuad));
}

// The counter is tested before it is raised, so after a reset the first pop takes the first sound,
// the next one the second, and so on in turn.
void UIOpenChestSummaryPanel::PlayPop() {
  ac_->PlayUISound(soundCounter_++ % 2 ? secondOverviewSound_ : firstOverviewSound_);
}

void UIOpenChestSummaryPanel::UpdateWithChestOpenResult(const kvlib::ChestOpenResult& result,
                                                        Action animationCompleteCB) {
  soundCounter_ = 0;
  const engine::Sequence sequence = engine::sequence();
  int position = 0;
  for (const Currency& currency : Currencies()) {
    CardAccessTile* tile = *currency.tile;
    if (!tile) continue;
    // The amount here and the card's data further down are captured by copy, since the callbacks
    // run after this call has returned and the result may be gone.
    Recount(sequence, *tile, position++,
            [tile, amount = result.*currency.amount] { tile->InitializeWithGold(amount, false); });
  }
  for (const kvlib::ICardMeta& meta : result.cardsMeta) {
    // Tiles are matched by card id; a card takes up its step and its sound even when no tile
    // matches.
    for (CardAccessTile* tile : cardsAccessTiles_) {
      if (tile->CardInfo->getId() != meta.card().getId()) continue;
      Recount(sequence, *tile, position, [tile, meta] { tile->Initialize(meta.card(), true, meta.getCount()); });
    }
    sequence.callAt(static_cast<float>(position++) * CARD_ANIM_DELAY, [this] { PlayPop(); });
  }
  sequence_ =
      sequence.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale).onComplete(std::move(animationCompleteCB));
}

// Fades the number out, swaps it while it cannot be seen and fades it in again. Position 1 fades
// from 0.2 to 0.4 seconds, changes at 0.4 and is back at 0.6.
void UIOpenChestSummaryPanel::Recount(engine::Sequence sequence, CardAccessTile& tile, int position, Action show) {
  const float at = static_cast<float>(position) * CARD_ANIM_DELAY;
  engine::Label& count = *tile.CardsCountText();
  sequence.insert(at, engine::tweenAlpha(count, 0, CARD_ANIM_DURATION));
  sequence.callAt(at + CARD_ANIM_DURATION, std::move(show));
  sequence.insert(at + CARD_ANIM_DURATION, engine::tweenAlpha(count, 1, CARD_ANIM_DURATION));
}

void UIOpenChestSummaryPanel::OnCloseScreen() {
  sequence_.kill();
  containerCanvasGroup_->setAlpha(0);
  for (CardAccessTile* tile : spawnedAccessTiles_) {
    // A recount cut off halfway can leave the number faded, and the pooled tile would carry that
    // into its next use.
    if (tile->CardsCountText()) tile->CardsCountText()->setAlpha(1);
    PoolManager::Despawn(tile->object());
  }
  spawnedAccessTiles_.clear();
  cardsAccessTiles_.clear();
  goldTile_ = crystalsTile_ = tokensTile_ = medalsTile_ = nullptr;
}

// The shared pointer is captured, so the result lives through the fade of 0.4 seconds until it is
// shown again.
void UIOpenChestSummaryPanel::ReplayDetailsAnimation(std::shared_ptr<kvlib::ChestOpenResult> result,
                                                     Action completeCB) {
  engine::tweenAlpha(*containerCanvasGroup_, 0, 0.4f)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, result, completeCB = std::move(completeCB)] { ShowWithChestOpenResult(*result, completeCB); });
}

}  // namespace KTV
