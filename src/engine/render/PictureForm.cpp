/*
 * Teaches templates the short form `picture` while static variables are initialised. The functions
 * given to add() are asked in the order they came, and the first to return true ends the search.
 * Otherwise the picture goes to the object's Sprite, which is added if it has none.
 */
#include "engine/render/PictureForm.h"

#include <algorithm>
#include <vector>

#include "engine/core/Template.h"
#include "engine/render/Sprite.h"

namespace engine {
namespace {

// Made at first use, so add() also works from static initialisers that run before this file's.
std::vector<PictureForm::Show>& asked() {
  static std::vector<PictureForm::Show> list;
  return list;
}

const bool known = [] {
  Template::addShortForm("picture", [](Object& object, const Content& in, Linker& linker) {
    Picture* picture = nullptr;
    ContentValue<Picture*>::read(picture, in, linker);
    const auto shows = [&](const PictureForm::Show& show) { return show(object, picture); };
    if (std::any_of(asked().begin(), asked().end(), shows)) return;
    Sprite* sprite = object.get<Sprite>();
    (sprite ? *sprite : object.add<Sprite>()).setPicture(picture);
  });
  return true;
}();

}  // namespace

void PictureForm::add(Show show) { asked().push_back(std::move(show)); }

}  // namespace engine
