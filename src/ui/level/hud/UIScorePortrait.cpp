#include "ui/level/hud/UIScorePortrait.h"

#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "engine/ui/Image.h"
#include "game/player/PlayerSkin.h"
#include "ui/home/avatars/SingleAvatarCache.h"

namespace KTV {

void describe(engine::Type<UIScorePortrait>& type) {
  type.field("avatarImage", &UIScorePortrait::avatarImage_).fromOwnObject().required();
}
static engine::Registered<UIScorePortrait> registered;

void UIScorePortrait::Show(const PlayerSkin& hero, const Text& url, const Text& cacheKey) {
  avatarImage_->setPicture(hero.UIPlayerSkinHead());
  avatar_ = nullptr;
  wanted_ = cacheKey.value_or("");
  SingleAvatarCache* portraits = SingleAvatarCache::Instance();
  if (!url || !cacheKey || !portraits) return;
  portraits->LoadAvatar(*url, *cacheKey, [self = base::Ref(this)](const std::string& key, const Avatar& avatar) {
    if (!self || !avatar || key != self->wanted_) return;
    self->avatar_ = avatar;
    self->avatarImage_->setPicture(avatar.get());
  });
}

}  // namespace KTV
