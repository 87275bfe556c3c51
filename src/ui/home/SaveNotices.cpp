#include "ui/home/SaveNotices.h"

#include "GCore/core/GCore.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UINoticeScreen.h"
#include "ui/home/UIHomeScreen.h"

namespace KTV {

static engine::Registered<SaveNotices> registered;

void SaveNotices::onFrame() {
  const UIScreenManagerMain* manager = uiInstanceMain_->Manager();  // none until all screens are ready
  if (!manager || !manager->IsInitialized()) return;
  const UIHomeScreen* home = uiInstanceMain_->Screens().Get<UIHomeScreen>();
  if (!manager->IsScreenOnTop(home) || home->IsAnimating) return;
  using Damage = NativeComm::storage2::Storage2::Damage;
  const Damage damage = kvlib::GCore::get().getTransactionsLog().takeDamage();
  if (damage != Damage::None) return Tell(damage == Damage::WentBack ? "save_damaged" : "save_unreadable");
  if (!isWarned_ && !kvlib::GCore::get().canSave()) {
    isWarned_ = true;
    Tell("save_lost");
  }
}

void SaveNotices::Tell(const char* term) {
  const std::string name = std::string("notices/") + term;
  UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  manager.OpenScreen(manager.object().getInChildren<UINoticeScreen>(),
                     UINoticeScreenData{engine::Texts::get(name + "_title"), engine::Texts::get(name)}, true);
}

}  // namespace KTV
