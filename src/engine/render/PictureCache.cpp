/*
 * Keeps drawn pictures on disk and hands them back only while the SVG text and scale they came
 * from are unchanged. save() writes a header with a key, then for each level its size and its
 * pixels packed by pack(). load() walks the same order and unpacks as it goes, so both must change
 * together. The structs go out as raw memory, so their layout is the file format.
 */
#include "engine/render/PictureCache.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <vector>

namespace engine {
namespace {

// A change of these fields also needs a new FORMAT in keyOf(), or old entries would be read with
// the wrong layout.
struct Header {
  uint64_t key = 0;
  int32_t width = 0, height = 0;  // of the picture
  int64_t levels = 0;
};
struct LevelHeader {
  int32_t width = 0, height = 0;
  // Lets load() jump over a level without unpacking it.
  int64_t packed = 0;  // words
};

// FNV-1a over the format, the scale and the text. The scale goes in byte by byte, so even a
// difference in its last bit makes another key.
uint64_t keyOf(const std::string& svg, float scale) {
  constexpr uint64_t FORMAT = 5;  // raise it when the way of drawing or storing changes
  uint64_t hash = 14695981039346656037u;
  const auto add = [&hash](const void* data, size_t size) {
    for (size_t i = 0; i < size; ++i) hash = (hash ^ static_cast<const uint8_t*>(data)[i]) * 1099511628211u;
  };
  add(&FORMAT, sizeof FORMAT);
  add(&scale, sizeof scale);
  add(svg.data(), svg.size());
  return hash;
}

// Flat colours make long runs. A word with the top bit says how often the next pixel is repeated, one without it how
// many single pixels follow.
constexpr uint32_t RUN = 0x80000000u;
// A run takes two words and may cost a third, the new count for single pixels after it. Three
// equal pixels could thus save nothing, while four do.
constexpr size_t SHORTEST_RUN = 4;

// For example, the pixels A A A A A B C become RUN|5, A, 2, B, C. Lengths must stay below 2^31, as
// the top bit is taken.
std::vector<uint32_t> pack(const uint32_t* pixels, size_t count) {
  std::vector<uint32_t> result;
  size_t single = 0;  // where the single pixels began
  const auto flush = [&](size_t end) {
    // Nothing is pending at the start or between two runs that touch, and a count of 0 would only
    // waste a word.
    if (end == single) return;
    result.push_back(static_cast<uint32_t>(end - single));
    result.insert(result.end(), pixels + single, pixels + end);
  };
  for (size_t i = 0; i < count;) {
    size_t end = i + 1;
    while (end < count && pixels[end] == pixels[i]) ++end;
    if (end - i >= SHORTEST_RUN) {
      flush(i);
      result.push_back(RUN | static_cast<uint32_t>(end - i));
      result.push_back(pixels[i]);
      single = end;
    }
    // A run that is too short leaves `single` where it was, so its pixels join the pending single
    // ones.
    i = end;
  }
  flush(count);
  return result;
}

// The words of a file, a few at a time: fresh memory for a whole backdrop takes long.
class PackedWords {
 public:
  PackedWords(std::ifstream& in, size_t count) : in_(in), left_(count) {}
  bool isEmpty() const { return next_ == end_ && left_ == 0; }
  // Empties the buffer first. A large rest goes straight to its destination, a small one through a
  // refilled buffer. With 10 words buffered and 5000 wanted, 10 are copied and 4990 read directly.
  bool read(uint32_t* to, size_t count) {
    const size_t known = std::min(count, end_ - next_);
    std::copy_n(buffer_ + next_, known, to);
    next_ += known;
    count -= known;
    if (count == 0) return true;
    // Without this a damaged length would read on into the next level.
    if (count > left_) return false;
    if (count >= SIZE) return fetch(to + known, count);
    next_ = 0;
    // At least `count` words are left and `count` is below SIZE, so the refill covers the rest and
    // read() calls itself only once.
    end_ = std::min(SIZE, left_);
    return fetch(buffer_, end_) && read(to + known, count);
  }

 private:
  static constexpr size_t SIZE = 4096;
  bool fetch(uint32_t* to, size_t count) {
    left_ -= count;
    return static_cast<bool>(in_.read(reinterpret_cast<char*>(to), static_cast<std::streamsize>(count * sizeof *to)));
  }
  std::ifstream& in_;
  size_t left_;  // in the file
  uint32_t buffer_[SIZE];
  size_t next_ = 0, end_ = 0;
};

// True only when the words fill exactly `count` pixels; too few or too many mean a damaged entry.
bool unpack(PackedWords in, uint32_t* out, size_t count) {
  while (!in.isEmpty()) {
    uint32_t word = 0, pixel = 0;
    if (!in.read(&word, 1)) return false;
    const size_t length = word & ~RUN;
    // Checked before writing, as a damaged length would otherwise run past the end of `out`.
    if (length > count) return false;
    if (word & RUN) {
      if (!in.read(&pixel, 1)) return false;
      std::fill_n(out, length, pixel);
    } else if (!in.read(out, length)) {
      return false;
    }
    out += length;
    count -= length;
  }
  return count == 0;
}

}  // namespace

// Looks at the header alone, so damage further back goes unnoticed here. A missing or short file
// fails the read and counts as no entry.
bool PictureCache::has(const std::string& picture, const std::string& svg, float scale) const {
  std::ifstream in(file(picture), std::ios::binary);
  Header header;
  return in.read(reinterpret_cast<char*>(&header), sizeof header) && header.key == keyOf(svg, scale);
}

AtlasBlock PictureCache::load(const std::string& picture, const std::string& svg, float scale, int skipped) const {
  std::ifstream in(file(picture), std::ios::binary);
  const auto read = [&in](auto* to, size_t count) {
    in.read(reinterpret_cast<char*>(to), static_cast<std::streamsize>(count * sizeof *to));
  };
  Header header;
  read(&header, 1);
  if (!in || header.key != keyOf(svg, scale)) return {};
  AtlasBlock block;
  block.width = header.width;
  block.height = header.height;
  block.levels.resize(static_cast<size_t>(header.levels));
  for (int i = 0; i < header.levels; ++i) {
    LevelHeader level;
    read(&level, 1);
    if (i < skipped) {
      // `packed` counts words of four bytes, seekg() counts bytes.
      in.seekg(level.packed * 4, std::ios::cur);
      continue;
    }
    Pixels& pixels = block.levels[static_cast<size_t>(i)] = Pixels(level.width, level.height);
    if (!in || !unpack({in, static_cast<size_t>(level.packed)}, pixels.data.get(), pixels.count())) return {};
    // Of a big picture only the first level that isn't skipped is read; the smaller ones stay
    // empty.
    if (AtlasBlock::isBig(block.width, block.height)) break;
  }
  return block;
}

void PictureCache::save(const std::string& picture, const std::string& svg, float scale,
                        const AtlasBlock& block) const {
  const std::string target = file(picture);
  // Picture names contain folders themselves, as in level/items/barrel.
  std::filesystem::create_directories(std::filesystem::path(target).parent_path());
  const std::string half = target + ".new";  // a build that is interrupted leaves no broken entry
  {
    std::ofstream out(half, std::ios::binary);
    const auto write = [&out](const auto* from, size_t count) {
      out.write(reinterpret_cast<const char*>(from), static_cast<std::streamsize>(count * sizeof *from));
    };
    const Header header{keyOf(svg, scale), block.width, block.height, static_cast<int64_t>(block.levels.size())};
    write(&header, 1);
    for (const Pixels& pixels : block.levels) {
      const std::vector<uint32_t> packed = pack(pixels.data.get(), pixels.count());
      const LevelHeader level{pixels.width, pixels.height, static_cast<int64_t>(packed.size())};
      write(&level, 1);
      write(packed.data(), packed.size());
    }
    // Stream errors stick, so this one check covers all writes above. The block then closes the
    // file before it is renamed.
    if (!out.flush()) throw std::runtime_error("could not write " + half);
  }
  std::filesystem::rename(half, target);
}

}  // namespace engine
