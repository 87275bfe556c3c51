#pragma once

#include <span>
#include <vector>

#include "base/Random.h"
#include "engine/core/Content.h"
#include "engine/core/Math.h"

namespace KTV {

// Choices by chance, from the shared random source unless a seed is given.
class RandomUtils {
 public:
  template <class List>
  static auto& GetRandomElement(List& list) {
    return list[static_cast<size_t>(base::sharedRandom().range(0, static_cast<int>(std::size(list))))];
  }
  template <class E>
  static E GetEnumRandomValue() {  // of an enumeration that content can name
    return GetRandomElement(engine::Enum<E>::get().values()).second;
  }
  template <class E>
  static E GetEnumRandomValue(std::span<const E> valuesToChooseFrom) {
    return GetRandomElement(valuesToChooseFrom);
  }
  static int GetRandomRangeExcept(int min, int max, int except);  // in [min, max), but not `except`
  static bool GetBoolRandomValue();
  static engine::Vec2 GetRandomPointInsideBounds2D(const engine::Rect& bounds);
  static engine::Vec2 GetRandomPointInsideCircle(float radius);  // around (0, 0), evenly spread

  template <class T>
  static void Shuffle(std::vector<T>& list) {
    base::shuffle(list, base::sharedRandom());
  }
  // The same seed gives the same order on every device.
  template <class T>
  static void ShuffleSeeded(std::vector<T>& list, int seed) {
    base::SeededRandom random(seed);
    base::shuffle(list, random);
  }
};

}  // namespace KTV
