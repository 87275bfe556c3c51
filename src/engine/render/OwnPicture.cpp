#include "engine/render/OwnPicture.h"

#include "engine/render/GraphicsContext.h"
#include "engine/render/PictureLoader.h"
#include "engine/render/Pixels.h"
#include "engine/render/Texture.h"

namespace engine {

OwnPicture::OwnPicture(const std::string& bytes) : OwnPicture(decodeForeignPicture(bytes, LARGEST_SIDE)) {}

OwnPicture::OwnPicture(const Pixels& pixels) {
  PictureLoader::setSize(picture_, {static_cast<float>(pixels.width), static_cast<float>(pixels.height)});
  picture_.spot_.uv = {0, 0, 1, 1};
  if (!GraphicsContext::isOpen()) return;
  texture_ = std::make_unique<Texture>(pixels.width, pixels.height, Texture::Format::Color, Texture::Filter::Linear,
                                       pixels.bytes());
  picture_.spot_.texture = texture_.get();
}

OwnPicture::~OwnPicture() = default;

}  // namespace engine
