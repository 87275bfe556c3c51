/*
 * Sends a pooled large copy of a card tile from the small tile to the details screen and back.
 * DoOpen spawns the copy over the small tile, opens the screen and swaps the two by alpha while
 * the copy grows. DoClose runs that flight in reverse and hands Release to its end, which returns
 * the copy to the pool. The copy is held in dataTile_, which can become empty in between, so later
 * steps ask for it again.
 */
#include "ui/framework/OpenCardScreenBroker.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/CardDataTile.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"

namespace KTV {

constexpr float SMALL = 0.5f;

static engine::Registered<OpenCardScreenBroker> registered;

CardDataTile* OpenCardScreenBroker::DataTile() const { return dataTile_.get(); }

void OpenCardScreenBroker::DoOpen(ScreenAnimated* fromScreen) {
  fromScreen_ = fromScreen;
  CardAccessTile& small = *Obj();
  engine::Object& canvas = screenManager_->MainCanvas()->object();
  CardDataTile& large = PoolManager::Spawn(small.DataTileTemplate(), &canvas);
  dataTile_ = &large;
  large.object().setWorldPosition(small.object().worldPosition());
  large.object().setScale(SMALL);

  // The screen gets this broker as its data, so dataTile_ is set before and DataTile() already
  // answers.
  screenManager_->OpenScreen(openScreen_.get(), UICardDetailsScreenData(this), true);
  const float duration = openScreen_->ScreenTweenAnimationInfo()->ShowDurationPerItem();
  if (small.CardInfo && small.CardInfo->canEquip() && small.CardInfo->isEquipped()) {
    large.PrepareForOpenAnimation(duration);
  }
  const engine::Sequence flight =
      engine::sequence()
          .insert(0, engine::tweenScale(large.object(), 1, duration))
          .insert(0, engine::tweenWorldPosition(large.object(), objTargetParent_->object().worldPosition(), duration))
          .insert(0, engine::tweenAlpha(large.CanvasGroup(), 1, DATA_TILE_OPEN_FADE_DURATION))
          .insert(0, engine::tweenAlpha(small.CanvasGroup(), 0, DATA_TILE_OPEN_FADE_DURATION));
  Fly(flight, [this] {
    // The copy flies on the main canvas and joins the target only at the end, when either may be
    // gone.
    if (dataTile_ && objTargetParent_) dataTile_->object().setParent(&objTargetParent_->object());
  });
}

void OpenCardScreenBroker::DoClose() {
  const float duration = openScreen_->ScreenTweenAnimationInfo()->HideDurationPerItem();
  // The fade fills the end of the flight: a duration of 0.3 starts it at 0.25, one below 0.05
  // starts it at 0 instead of a negative time.
  const float fadeAt = std::max(duration - DATA_TILE_OPEN_FADE_DURATION, 0.0f);
  const engine::Sequence flight = engine::sequence();
  if (CardDataTile* large = DataTile()) {
    large->object().setParent(&screenManager_->MainCanvas()->object());
    flight.insert(0, engine::tweenScale(large->object(), SMALL, duration));
    flight.insert(fadeAt, engine::tweenAlpha(large->CanvasGroup(), 0, DATA_TILE_OPEN_FADE_DURATION));
    // A reload may have taken the small tile away meanwhile; then the large one just goes.
    if (CardAccessTile* small = Obj()) {
      // After a reload this may be another tile that was never faded out, so the fade in gets its
      // start here.
      small->CanvasGroup().setAlpha(0);
      flight.insert(0, engine::tweenWorldPosition(large->object(), small->object().worldPosition(), duration));
      flight.insert(fadeAt, engine::tweenAlpha(small->CanvasGroup(), 1, DATA_TILE_OPEN_FADE_DURATION));
    }
  }
  Fly(flight, [this] { Release(); });
  ScreenBrokerBase::DoClose();
}

void OpenCardScreenBroker::Release() {
  // DataTile() is null once the reference is cleared, so the pool gets the tile first; a second
  // call despawns nothing.
  if (CardDataTile* large = DataTile()) PoolManager::Despawn(large->object());
  dataTile_ = {};
  ScreenBrokerBase::Release();
}

}  // namespace KTV
