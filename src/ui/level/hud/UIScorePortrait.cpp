#include "ui/level/hud/UIScorePortrait.h"

#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "engine/ui/Image.h"

namespace KTV {

void describe(engine::Type<UIScorePortrait>& type) {
  type.field("avatarImage", &UIScorePortrait::avatarImage_).fromOwnObject().required();
  type.field("defaultAvatar", &UIScorePortrait::defaultAvatar_).required();
}
static engine::Registered<UIScorePortrait> registered;

void UIScorePortrait::Show(const Text& url, const Text& cacheKey) {
  avatarImage_->setPicture(defaultAvatar_);
  wanted_ = cacheKey.value_or("");
}

}  // namespace KTV
