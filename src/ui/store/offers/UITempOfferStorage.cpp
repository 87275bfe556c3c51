#include "ui/store/offers/UITempOfferStorage.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<UITempOfferStorage>&) {}
static engine::Registered<UITempOfferStorage> registered;

}  // namespace KTV
