/*
 * Sets the manager that Manager() and Screens() hand out afterwards.
 */
#include "ui/framework/UIInstanceBase.h"

#include "ui/framework/ScreenManagerBase.h"

namespace KTV {

void UIInstanceBase::Initialize(ScreenManagerBase* manager) { manager_ = manager; }

}  // namespace KTV
