#include "ui/home/leaderboard/LeaderboardRow.h"

#include <numeric>

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "NativeComm/components/UserInfo.h"
#include "engine/core/Assets.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/PlayerSkinController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/RankToIconData.h"
#include "ui/home/avatars/SingleAvatarCache.h"

namespace KTV {

void describe(engine::Type<LeaderboardRow>& type) {
  using T = LeaderboardRow;
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("nameLabel", &T::nameLabel_).required();
  type.field("scoreLabel", &T::scoreLabel_).required();
  type.field("positionLabel", &T::positionLabel_).required();
  type.field("scoreDescLabel", &T::scoreDescLabel_).required();
  type.field("avatarImage", &T::avatarImage_).required();
  type.field("backgroundImg", &T::backgroundImg_).fromOwnObject().required();
  type.field("ownBgrSprite", &T::ownBgrSprite_).required();
  type.field("otherBgrSprite", &T::otherBgrSprite_).required();
  type.field("ownPosScoreColor", &T::ownPosScoreColor_);
  type.field("otherPosScoreColor", &T::otherPosScoreColor_);
  type.field("timeDescStr", &T::timeDescStr_);
  type.field("ditanceDescStr", &T::ditanceDescStr_);
  type.field("firstMedalsItem", &T::firstMedalsItem_).required();
  type.field("secondMedalsItem", &T::secondMedalsItem_).required();
  type.field("xpImage", &T::xpImage_).required();
  type.field("medalsImage", &T::medalsImage_).required();
}
static engine::Registered<LeaderboardRow> registered;

engine::UiRect& LeaderboardRow::RectTrasnfrom() const { return engine::UiRect::of(object()); }

std::string LeaderboardRow::ScoreText(const kvlib::FBScore& score) {
  if (score.missionType == kvlib::MissionType::Weekly) {
    return engine::format("{0:00}:{1:00}", score.score / 60, score.score % 60);
  }
  return engine::Texts::format(
      UIInstanceMain::isMetric ? "label/daily_result_metric_format_text" : "label/daily_result_imperial_format_text",
      score.score);
}

const PlayerSkin& LeaderboardRow::HeroOf(const kvlib::FBScore& score) {
  const PlayerSkinController& skins = *engine::Assets::only<PlayerSkinControllerInfo>()->PlayerSkinController();
  if (score.iAreMe()) return skins.GetCurrentTrooperSkin();
  const auto& heroes = skins.PlayerSkinByTrooperId();
  const std::string name = score.getName();
  return *std::next(heroes.begin(), std::accumulate(name.begin(), name.end(), 0u) % heroes.size())->second;
}

void LeaderboardRow::Initalize(Score fbScore, bool isMe, bool isOutsideScroll) {
  fbScore_ = std::move(fbScore);
  head_ = HeroOf(*fbScore_).UIPlayerSkinHead();
  cellAvatarShown_ = false;
  canvasGroup_->setAlpha(1);
  ShowRanks();

  backgroundImg_->setPicture(isMe ? ownBgrSprite_ : otherBgrSprite_);
  positionLabel_->format("{0:N0}", fbScore_->rank);
  positionLabel_->setColor(isMe ? ownPosScoreColor_ : otherPosScoreColor_);
  nameLabel_->setText(fbScore_->getName());
  scoreLabel_->setText(ScoreText(*fbScore_));
  scoreDescLabel_->setText(fbScore_->missionType == kvlib::MissionType::Weekly ? timeDescStr_ : ditanceDescStr_);

  ShowAvatar(nullptr);
  if (isOutsideScroll) {
    const auto user = kvlib::GCore::get().getFBManager().getFBLoginData();
    cellAvatarShown_ = user && user->photoUrl && user->photoCacheKey;
    if (cellAvatarShown_) LoadAvatar(*user->photoUrl, *user->photoCacheKey);
  } else if (fbScore_->getPic() && fbScore_->getPicCacheKey()) {
    Avatar known = SingleAvatarCache::Instance()->InMemoryCache(*fbScore_->getPicCacheKey());
    if (known) {
      cellAvatarShown_ = true;
      ShowAvatar(std::move(known));
    }
  }
}

void LeaderboardRow::ShowRanks() {
  firstMedalsItem_->setActive(false);
  secondMedalsItem_->setActive(false);
  for (const kvlib::FBScore::TimelineRank& each : fbScore_->timelineRanks) {
    const int rank = each.timelineRank;
    if (each.timelineType == kvlib::TimelineType::XP) {
      ShowRank(*firstMedalsItem_, *xpImage_, rankToIconData_->GetXPIconFromRank(rank), rank);
    } else if (each.timelineType == kvlib::TimelineType::Medals) {
      ShowRank(*secondMedalsItem_, *medalsImage_, rankToIconData_->GetMedalsIconFromRank(rank), rank);
    }
  }
}

void LeaderboardRow::ShowRank(engine::Object& item, engine::Image& image, engine::Picture* icon, int rank) {
  item.setActive(true);
  item.getInChildren<engine::Label>()->format("{0}", rank);
  image.object().setActive(icon != nullptr);
  if (icon) image.setPicture(icon);
}

void LeaderboardRow::ShowAvatarIfCellIsVisible() {
  if (cellAvatarShown_ || !fbScore_ || !fbScore_->getPic() || !fbScore_->getPicCacheKey()) return;
  cellAvatarShown_ = true;
  LoadAvatar(*fbScore_->getPic(), *fbScore_->getPicCacheKey());
}

void LeaderboardRow::LoadAvatar(const std::string& url, const std::string& cacheKey) {
  SingleAvatarCache::Instance()->LoadAvatar(
      url, cacheKey, [self = base::Ref(this), request = request_](const std::string&, Avatar avatar) {
        if (self && avatar && request == self->request_) self->ShowAvatar(std::move(avatar));
      });
}

void LeaderboardRow::ShowAvatar(Avatar avatar) {
  ++request_;
  avatarImage_->setPicture(avatar ? avatar.get() : head_);
  avatar_ = std::move(avatar);
}

}  // namespace KTV
