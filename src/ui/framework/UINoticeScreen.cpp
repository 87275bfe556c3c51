/*
 * Fills a title and a text from the data on entering, and closes on back only while the screen is
 * interactable. No timer runs, so the notice waits for the player.
 */
#include "ui/framework/UINoticeScreen.h"

#include "engine/ui/Label.h"
#include "ui/framework/ScreenData.h"

namespace KTV {

void describe(engine::Type<UINoticeScreen>& type) {
  using T = UINoticeScreen;
  type.base<UIBaseMainScreen>();
  type.field("title", &T::title_).required();
  type.field("text", &T::text_).required();
}
static engine::Registered<UINoticeScreen> registered;

void UINoticeScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  const auto& notice = NeededData<UINoticeScreenData>(data);
  title_->setText(notice.title);
  text_->setText(notice.text);
}

void UINoticeScreen::PerformBack() {
  if (IsInteractable()) CloseSelf();
}

}  // namespace KTV
