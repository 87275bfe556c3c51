#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/framework/Types.h"
#include "ui/home/avatars/Avatar.h"

namespace engine {
class Picture;
class UiRect;
}  // namespace engine

namespace KTV {

class PlayerSkin;
class RankToIconData;

// A player in the list of the best: his place, portrait, ranks and score.
class LeaderboardRow : public engine::Component, public ISpawnable {
 public:
  using Score = std::shared_ptr<kvlib::FBScore>;
  void Initalize(Score fbScore, bool isMe, bool isOutsideScroll);
  void ShowAvatarIfCellIsVisible();  // asked for once
  engine::UiRect& RectTrasnfrom() const;
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }

  static std::string ScoreText(const kvlib::FBScore& score);  // time for a siege, else a distance
  // Who stands for a player without a portrait: the one that he plays with, for others the same one each time.
  static const PlayerSkin& HeroOf(const kvlib::FBScore& score);

  void OnSpawn() override {}
  void OnDespawn() override { ShowAvatar(nullptr); }

 private:
  friend void describe(engine::Type<LeaderboardRow>& type);
  void ShowRanks();
  void ShowRank(engine::Object& item, engine::Image& image, engine::Picture* icon, int rank);
  void LoadAvatar(const std::string& url, const std::string& cacheKey);
  void ShowAvatar(Avatar avatar);  // none: the head of a hero

  engine::Only<RankToIconData> rankToIconData_;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Label *nameLabel_ = nullptr, *scoreLabel_ = nullptr, *positionLabel_ = nullptr, *scoreDescLabel_ = nullptr;
  engine::Image *avatarImage_ = nullptr, *backgroundImg_ = nullptr;
  engine::Picture *ownBgrSprite_ = nullptr, *otherBgrSprite_ = nullptr;
  engine::Color ownPosScoreColor_, otherPosScoreColor_;
  engine::LocalText timeDescStr_, ditanceDescStr_;
  engine::Object *firstMedalsItem_ = nullptr, *secondMedalsItem_ = nullptr;
  engine::Image *xpImage_ = nullptr, *medalsImage_ = nullptr;

  Score fbScore_;
  engine::Picture* head_ = nullptr;  // of his hero
  Avatar avatar_;
  bool cellAvatarShown_ = false;
  int request_ = 0;  // a portrait that comes for the one before is nobody's
};

}  // namespace KTV
