/*
 * Builds the picture inside base::guarded, so bytes the constructor rejects leave the result null.
 */
#include "ui/framework/widgets/SpriteUtils.h"

#include "base/Log.h"

namespace KTV {

std::unique_ptr<engine::OwnPicture> SpriteUtils::GetSpriteFromBytes(const std::string& bytes) {
  std::unique_ptr<engine::OwnPicture> result;
  base::guarded("a downloaded picture", [&] { result = std::make_unique<engine::OwnPicture>(bytes); });
  return result;
}

}  // namespace KTV
