/*
 * Registers with the engine the asset that keeps one product.
 */
#include "ui/store/offers/UITempOfferStorage.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UITempOfferStorage> registered;

}  // namespace KTV
