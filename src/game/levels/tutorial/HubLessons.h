#pragma once

#include "game/levels/tutorial/TutorialTypes.h"

namespace KTV {

// What the hub teaches between the third and the tenth level, each lesson before one of them. The game core counts all
// of these as done and remembers none: the level that comes next says whose turn it is. So who is further, or came with
// an old save, doesn't meet them any more.
bool IsLessonDue(TutorialPart part);
bool IsLessonOver(TutorialPart part);

}  // namespace KTV
