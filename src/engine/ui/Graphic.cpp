/*
 * Changes the tint of graphics, at once or over time. Running fades stand in the list of UiState,
 * and setTint() removes those of its graphic before fadeTint() adds another.
 */
#include "engine/ui/Graphic.h"

#include "engine/core/Type.h"
#include "engine/render/Material.h"
#include "engine/ui/UiState.h"

namespace engine {

void describe(Type<Graphic>& type) {
  type.field("color", &Graphic::color_);
  type.field("material", &Graphic::material_);
  type.field("touchable", &Graphic::touchable_);
}

void Graphic::setTint(Color tint) {
  std::erase_if(UiState::get().fades, [this](const UiState::Fade& fade) { return fade.graphic == this; });
  tint_ = tint;
}

void Graphic::fadeTint(Color tint, float seconds) {
  const Color from = tint_;
  setTint(tint);
  if (seconds <= 0 || from == tint || !isActive()) return;
  // setTint() has already put the final tint in place, so the fade goes back to its start.
  tint_ = from;
  UiState::get().fades.push_back({this, from, tint, 0, seconds});
}

void Graphic::onDisable() {
  auto& fades = UiState::get().fades;
  const auto own = std::find_if(fades.begin(), fades.end(), [this](const auto& fade) { return fade.graphic == this; });
  if (own != fades.end()) setTint(own->to);
  UiElement::onDisable();
}

}  // namespace engine
