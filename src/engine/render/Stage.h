#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class Camera;
class Drawable;
class Light;

// All that is there to be seen now, and who looks at it. It fills without a renderer, too.
class Stage {
 public:
  static Stage& get();

  void add(Drawable& drawable);
  void remove(Drawable& drawable);
  // In the order in which they lie over each other; none where one left since the last call.
  const std::vector<Drawable*>& sorted();

  std::vector<Camera*> cameras;
  std::vector<Light*> lights;

 private:
  struct Place {
    int64_t layerAndOrder;
    float depth;
    uint32_t age;
    Drawable* drawable;
    bool operator<(const Place& other) const;
  };
  std::vector<Drawable*> drawables_;
  std::vector<Place> places_;  // kept for its memory
};

}  // namespace engine
