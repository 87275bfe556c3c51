/*
 * Widens the map's content on wide screens by the distance the view shifts. onCreate records the
 * two starting widths, subscribes to aspect changes and applies the current one.
 */
#include "ui/home/map/MapContentWrapper.h"

#include "engine/ui/Ui.h"
#include "engine/ui/UiRect.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"

namespace KTV {

void describe(engine::Type<MapContentWrapper>& type) {
  type.field("uiRect", &MapContentWrapper::uiRect_).fromOwnObject().required();
  type.part(&MapContentWrapper::view_);
}
static engine::Registered<MapContentWrapper> registered;

void MapContentWrapper::onCreate() {
  // Read before the first OnAspectChanged, which overwrites the width.
  contentWidths_[0] = uiRect_->values(false).size.x;
  contentWidths_[1] = uiRect_->values(true).size.x;
  ScreenAspectChangeDetector::OnAspectChanged.add(base::method<&MapContentWrapper::OnAspectChanged>(this));
  OnAspectChanged(ScreenUtils::AspectRatio());
}

void MapContentWrapper::onDestroy() {
  ScreenAspectChangeDetector::OnAspectChanged.remove(base::method<&MapContentWrapper::OnAspectChanged>(this));
}

void MapContentWrapper::OnAspectChanged(float aspect) {
  // The shift is negative on wide screens, hence abs; isPortrait picks slot 0 or 1.
  uiRect_->setWidth(std::abs(view_.shift(aspect)) + contentWidths_[engine::Ui::isPortrait()]);
}

}  // namespace KTV
