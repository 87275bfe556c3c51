#include "engine/audio/OggReader.h"

#include <vorbis/vorbisfile.h>

#include <bit>
#include <stdexcept>

namespace engine {

struct OggReader::File {
  OggVorbis_File ogg;
  ~File() { ov_clear(&ogg); }
};

OggReader::OggReader(const std::string& path) {
  OggVorbis_File ogg;
  const int result = ov_fopen(path.c_str(), &ogg);
  if (result == OV_FALSE) throw std::runtime_error("can't open " + path);
  if (result != 0) throw std::runtime_error(path + " is no OGG Vorbis file");
  file_.reset(new File{ogg});
  const vorbis_info* info = ov_info(&file_->ogg, -1);
  const double length = ov_time_total(&file_->ogg, -1);
  if (!info || info->channels < 1 || info->channels > 2 || length <= 0) {
    throw std::runtime_error(path + " is empty or has more than two channels");
  }
  rate_ = static_cast<int>(info->rate);
  channels_ = info->channels;
  length_ = static_cast<float>(length);
}

OggReader::~OggReader() = default;

size_t OggReader::read(std::span<int16_t> samples) {
  constexpr int BYTE_ORDER_HERE = std::endian::native == std::endian::big, WORD = 2, SIGNED = 1;
  size_t count = 0;
  while (count < samples.size()) {
    int section = 0;
    const long bytes =
        ov_read(&file_->ogg, reinterpret_cast<char*>(samples.data() + count),
                static_cast<int>((samples.size() - count) * sizeof(int16_t)), BYTE_ORDER_HERE, WORD, SIGNED, &section);
    if (bytes == OV_HOLE) continue;  // a damaged spot: the rest still sounds
    if (bytes <= 0) break;
    count += static_cast<size_t>(bytes) / sizeof(int16_t);
  }
  return count;
}

void OggReader::seek(double second) { ov_time_seek(&file_->ogg, second); }

std::vector<int16_t> OggReader::readAll() {
  std::vector<int16_t> samples(static_cast<size_t>((length_ + 0.1f) * static_cast<float>(rate_ * channels_)));
  samples.resize(read(samples));
  return samples;
}

}  // namespace engine
