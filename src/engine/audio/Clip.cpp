#include "engine/audio/Clip.h"

#include "engine/audio/OggReader.h"

namespace engine {

Clip::Clip(const std::string& path) : path_(path), length_(OggReader(path).length()) {}

}  // namespace engine
