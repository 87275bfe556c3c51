#include "ui/chests_cards/chests/OpenChestHelper.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<OpenChestHelper> registered;

void OpenChestHelper::Remove(std::vector<Chest>& from, const Chest& chest) {
  const auto first = std::find(from.begin(), from.end(), chest);
  if (first != from.end()) from.erase(first);
}

}  // namespace KTV
