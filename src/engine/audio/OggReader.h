#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

// Reads the samples of an OGG Vorbis file, from the front to the back.
class OggReader {
 public:
  explicit OggReader(const std::string& path);  // throws a std::runtime_error that names the file
  ~OggReader();

  int rate() const { return rate_; }          // frames a second
  int channels() const { return channels_; }  // 1 or 2: samples in a frame
  float length() const { return length_; }    // seconds

  size_t read(std::span<int16_t> samples);  // whole frames; how many samples, fewer only at the end
  void seek(double second);
  std::vector<int16_t> readAll();

 private:
  struct File;
  std::unique_ptr<File> file_;
  int rate_ = 0, channels_ = 0;
  float length_ = 0;
};

}  // namespace engine
