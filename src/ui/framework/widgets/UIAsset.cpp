/*
 * Registers the component that marks a loaded template with its type, and finds the rectangle on
 * the same object whenever it is asked.
 */
#include "ui/framework/widgets/UIAsset.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/ui/UiRect.h"

namespace KTV {

void describe(engine::Enum<UIAssetType>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<UIAsset>& type) { type.field("uiAssetType", &UIAsset::uiAssetType_); }
static engine::Registered<UIAsset> registered;

engine::UiRect& UIAsset::UiRect() const { return engine::UiRect::of(object()); }

}  // namespace KTV
