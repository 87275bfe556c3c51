#pragma once

#include <functional>

namespace engine {

class Object;
class Picture;

// The rule behind `picture: 'level/items/barrel'` in content: it gives the object a Sprite, unless one of those asked
// before shows the picture in its own way, as interfaces do with an Image.
class PictureForm {
 public:
  // Says whether it took the picture. The object's parents stand, its children don't yet.
  using Show = std::function<bool(Object& object, Picture* picture)>;
  static void add(Show show);
};

}  // namespace engine
