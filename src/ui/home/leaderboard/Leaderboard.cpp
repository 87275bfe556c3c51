#include "ui/home/leaderboard/Leaderboard.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/UiRect.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

constexpr float SCROLL_END_DELAY = 0.3f;

void describe(engine::Type<Leaderboard>& type) {
  using T = Leaderboard;
  type.field("spawnLeaderboardRow", &T::spawnLeaderboardRow_).required();
  type.field("scrollRect", &T::scrollRect_).fromChildren().required();
  type.field("topRow", &T::topRow_).required();
  type.field("bottomRow", &T::bottomRow_).required();
}
static engine::Registered<Leaderboard> registered;

void Leaderboard::onEnable() { scrollRect_->changed().add(base::method<&Leaderboard::OnScrollValueChanged>(this)); }
void Leaderboard::onDisable() { scrollRect_->changed().remove(base::method<&Leaderboard::OnScrollValueChanged>(this)); }

void Leaderboard::Initalize(const std::vector<Score>& scores, const Score& ownScore) {
  OnScreenClose();
  engine::UiRect& rowsContainer = *scrollRect_->content();
  scrollRect_->stopMoving();
  rowsContainer.setAnchoredPosition({rowsContainer.anchoredPosition().x, 0});
  for (const Score& score : scores) {
    const bool isMe = ownScore && score == ownScore;
    LeaderboardRow& row = PoolManager::Spawn(*spawnLeaderboardRow_, &rowsContainer.object());
    row.object().setScale(1);
    row.Initalize(score, isMe, false);
    leaderboardRows_.push_back(&row);
    if (!isMe) continue;
    ownLeaderboardRow_ = &row;
    for (LeaderboardRow* pinned : {topRow_, bottomRow_}) pinned->Initalize(score, true, true);
  }
  engine::Layout::rebuildNow(rowsContainer);
  ShowPinnedRows();
  OnScrollEndDelay();
}

void Leaderboard::OnScreenClose() {
  for (LeaderboardRow* row : leaderboardRows_) PoolManager::Despawn(row->object());
  leaderboardRows_.clear();
  ownLeaderboardRow_ = nullptr;
  scrollEnd_.kill();
  scrollRect_->get<engine::RectMask>()->setInset({});
  topRow_->object().setActive(false);
  bottomRow_->object().setActive(false);
}

float Leaderboard::Top(const LeaderboardRow& row) const {
  const engine::UiRect& rect = row.RectTrasnfrom();
  return scrollRect_->content()->rect().max().y - row.object().position().y - rect.rect().max().y;
}

void Leaderboard::OnScrollValueChanged(engine::Vec2) {
  ShowPinnedRows();
  scrollEnd_.kill();
  scrollEnd_ = engine::callAfter(SCROLL_END_DELAY, [this] { OnScrollEndDelay(); });
  scrollEnd_.owner(*this);
}

void Leaderboard::ShowPinnedRows() {
  if (!ownLeaderboardRow_) return;
  const float seenTop = scrollRect_->content()->anchoredPosition().y;
  const float seenBottom = seenTop + scrollRect_->viewport().height();
  const float top = Top(*ownLeaderboardRow_), bottom = top + ownLeaderboardRow_->RectTrasnfrom().height();
  const bool isOutAtTop = seenTop > top, isOutAtBottom = !isOutAtTop && seenBottom < bottom;
  topRow_->object().setActive(isOutAtTop);
  bottomRow_->object().setActive(isOutAtBottom);
  if (isOutAtTop) topRow_->ShowAvatarIfCellIsVisible();
  if (isOutAtBottom) bottomRow_->ShowAvatarIfCellIsVisible();
  // The others end where the copy begins.
  const engine::UiRect& copy = (isOutAtTop ? topRow_ : bottomRow_)->RectTrasnfrom();
  const float strip = copy.height() + scrollRect_->content()->get<engine::LineLayout>()->spacing();
  scrollRect_->get<engine::RectMask>()->setInset({{0, isOutAtBottom ? strip : 0}, {0, isOutAtTop ? strip : 0}});
  // Cut by an edge, it would look out from under its copy.
  const bool isCut = (isOutAtTop && seenTop < bottom) || (isOutAtBottom && seenBottom > top);
  ownLeaderboardRow_->CanvasGroup().setAlpha(isCut ? 0 : 1);
}

void Leaderboard::OnScrollEndDelay() {
  const float seenTop = scrollRect_->content()->anchoredPosition().y;
  const float seenBottom = seenTop + scrollRect_->viewport().height();
  for (LeaderboardRow* row : leaderboardRows_) {
    const float top = Top(*row);
    if (seenBottom > top && seenTop < top + row->RectTrasnfrom().height()) row->ShowAvatarIfCellIsVisible();
  }
}

}  // namespace KTV
