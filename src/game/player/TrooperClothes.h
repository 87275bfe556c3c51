#pragma once

namespace engine {
class Skeleton;
}

namespace KTV {

// Dresses a figure as the hero whom the player has chosen: himself, or a vehicle in which he sits. What it holds stays;
// a figure without clothes for him keeps its own.
void WearTrooperClothes(engine::Skeleton& figure);

}  // namespace KTV
