#include "base/Handle.h"

#include <vector>

namespace base {

namespace {

// Slot 0 belongs to no one and has a generation that no handle carries, so that an empty handle reads as dead.
constinit uint32_t noSlots[1] = {UINT32_MAX};

// Lives until the process ends: objects may be destroyed after any static.
struct SlotTable {
  std::vector<uint32_t> generations{UINT32_MAX};
  std::vector<uint32_t> free;
};

SlotTable& table() {
  static SlotTable& result = *new SlotTable;
  return result;
}

}  // namespace

namespace detail {
constinit const uint32_t* slotGenerations = noSlots;
}

Referable::Referable() {
  SlotTable& slots = table();
  if (slots.free.empty()) {
    slots.free.push_back(static_cast<uint32_t>(slots.generations.size()));
    slots.generations.push_back(1);
    detail::slotGenerations = slots.generations.data();
  }
  handle_ = {slots.free.back(), slots.generations[slots.free.back()]};
  slots.free.pop_back();
}

Referable::~Referable() { endReferences(); }

void Referable::endReferences() {
  if (!handle_.alive()) return;
  SlotTable& slots = table();
  uint32_t& generation = slots.generations[handle_.index];
  if (++generation == UINT32_MAX) return;  // every generation of this slot is used up
  slots.free.push_back(handle_.index);
}

}  // namespace base
