/*
 * Finds pictures by name, reads their sizes and notes at the first request and their pixels later.
 * Pixels come either at once, when Picture::spot() finds no texture, or ahead of time: expect()
 * queues an entry, bringExpected() has it read on a lane and puts finished ones on the chip in
 * later frames. Both ways end in put(), which makes room in the atlas if needed. Entries are not
 * erased, so pointers to them stay good while reads are under way.
 */
#include "engine/render/PictureLoader.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <utility>
#include <vector>

#include "base/Log.h"
#include "base/Roots.h"
#include "base/Tasks.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/render/ArtFolder.h"
#include "engine/render/Cover.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/PictureCache.h"

namespace engine {
namespace {

std::string findFile(const std::string& path) { return App::exists() ? App::get().contentFile(path) : ""; }

// The order of the endings decides when there are several files: an SVG wins over a PNG, a PNG
// over a JPEG.
std::string fileOf(const std::string& picture) {
  for (const char* ending : {".svg", ".png", ".jpg"}) {
    const std::string file = findFile("art/" + picture + ending);
    if (!file.empty()) return file;
  }
  return "";
}

AtlasBlock drawSvg(const std::string& picture, const std::string& svg, float scale, int skipped) {
  static const PictureCache cache(base::buildPath("art"));
  AtlasBlock block = cache.load(picture, svg, scale, skipped);
  // A width of 0 means that the cache had no entry for this text and scale, or a damaged one.
  if (block.width) return block;
  const auto start = std::chrono::steady_clock::now();
  block = AtlasBlock(rasterise(svg, scale));
  const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
  base::Log::info("Picture '" + picture + "' was not prepared by the build; drawing it took " +
                  std::to_string(static_cast<int>(took.count())) + " ms");
  return block;
}

// Nobody overlooks it.
constexpr int STAND_IN = 64;
Pixels chequered() {
  constexpr int SQUARE = 16;
  Pixels pixels(STAND_IN, STAND_IN);
  for (int y = 0; y < STAND_IN; ++y) {
    for (int x = 0; x < STAND_IN; ++x) pixels.row(y)[x] = (x / SQUARE + y / SQUARE) % 2 ? 0xff00ffff : 0xffff00ff;
  }
  return pixels;
}

// The order is left, top, right, bottom. An empty list gives 0 on each side.
Picture::Borders toBorders(const std::vector<float>& lengths) {
  return lengths.empty() ? Picture::Borders{} : Picture::Borders{lengths[0], lengths[1], lengths[2], lengths[3]};
}

}  // namespace

// What a texture needs of a picture. Made on any thread.
struct PictureLoader::Reading {
  // Members are initialised in the order of their declaration, so `pixels` must stay declared
  // before `cover`, which is made from it. The shifts halve the measures for each skipped level: a
  // picture 300 wide with one skipped gives a cover 150 wide.
  Reading(AtlasBlock block, int skipped)
      : pixels(std::move(block)),
        cover(std::make_shared<Cover>(pixels.levels[static_cast<size_t>(skipped)], AtlasBlock::MARGIN >> skipped,
                                      pixels.width >> skipped, pixels.height >> skipped,
                                      AtlasBlock::isBig(pixels.width, pixels.height))),
        skipped(skipped) {}
  AtlasBlock pixels;
  std::shared_ptr<const Cover> cover;
  int skipped;
};

PictureLoader& PictureLoader::get() {
  static auto* loader = new PictureLoader;  // pictures stay good until the process ends
  return *loader;
}

Picture* PictureLoader::picture(const std::string& name) {
  std::unique_ptr<Entry>& entry = entries_[name];
  const bool isNew = !entry;
  if (isNew) {
    entry = std::make_unique<Entry>();
    entry->picture.name_ = name;
  }
  if (isNew || entry->forgotten) load(*entry);
  return &entry->picture;
}

void PictureLoader::refresh(int screenHeight, bool draws) {
  draws_ = draws;
  // Reads still under way carry the old number and are dropped when they end. They also lower
  // beingRead_ themselves, so it isn't reset here.
  ++game_;
  ready_.clear();
  // The flag must go along with the queue, or expect() would take these entries for queued and
  // ignore them.
  for (Entry* each : expected_) each->expected = false;
  expected_.clear();
  ArtFolder::forgetAll();
  // Must be set before clearChip(), which works out the skipped levels from it.
  screenHeight_ = screenHeight;
  missing_ = 0;
  clearChip();
  for (auto& [name, entry] : entries_) {
    const std::string file = fileOf(name);
    if (file.empty()) {
      entry->forgotten = true;
    } else if (entry->file != file) {
      load(*entry);
    }
  }
}

// With a fineness of 2160, a height of 1080 gives 2.0, above 1.9, so the largest level is skipped;
// 1440 gives 1.5 and keeps it. One entry that changes sides clears the whole chip.
void PictureLoader::fitScreen(int height) {
  screenHeight_ = height;
  const auto unfit = [this](const auto& each) { return each.second->skipped != skippedFor(*each.second); };
  if (std::any_of(entries_.begin(), entries_.end(), unfit)) clearChip();
}

void PictureLoader::clearChip() {
  atlas_.clear();
  for (auto& [name, entry] : entries_) {
    // The spot points into the atlas that was just cleared. Without a texture the next spot()
    // brings the pixels again.
    entry->picture.spot_ = {};
    entry->wasReadAhead = false;
    entry->skipped = skippedFor(*entry);
  }
}

void PictureLoader::load(Entry& entry) {
  entry.forgotten = false;
  if (!base::guarded("picture '" + entry.picture.name_ + "'", [&] { read(entry); })) standIn(entry);
}

void PictureLoader::read(Entry& entry) {
  Picture& picture = entry.picture;
  entry.file = fileOf(picture.name_);
  if (entry.file.empty()) throw std::runtime_error("no file art/" + picture.name_ + " (.svg, .png or .jpg)");
  const ArtFolder::Found notes = ArtFolder::find(picture.name_, findFile);
  const bool isDrawn = entry.file.ends_with(".svg");
  if (isDrawn) {
    picture.size_ = svgSize(readFile(entry.file));
  } else {
    // Decoded just for the size; bring() decodes the file again when its pixels are needed.
    const Pixels pixels = decodePicture(entry.file);
    picture.size_ = {static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
  }
  entry.scale = notes.scale;
  // 0 keeps skippedFor() at 0 for PNG and JPEG, whose pixels are put on the chip with no level
  // left out.
  entry.fineness = isDrawn ? notes.scale * notes.screen : 0;
  entry.skipped = skippedFor(entry);
  picture.pivot_ = notes.note.pivot.empty() ? picture.size_ / 2 : Vec2{notes.note.pivot[0], notes.note.pivot[1]};
  picture.borders = toBorders(notes.note.borders);
  picture.padding = toBorders(notes.note.padding);
}

void PictureLoader::bring(const Picture& picture) {
  const auto found = entries_.find(picture.name_);
  // Without a context the spot stays empty, and the next call of spot() tries again.
  if (found == entries_.end() || !GraphicsContext::isOpen()) return;
  Entry& entry = *found->second;
  if (!entry.file.empty()) {
    if (base::guarded("picture '" + picture.name_ + "'", [&] { bring(entry); })) return;
    // Clears the path, so later calls go straight to the chequered pixels instead of failing
    // again.
    standIn(entry);
  }
  put(entry, Reading(AtlasBlock(chequered()), 0));
}

void PictureLoader::bring(Entry& entry) {
  if (entry.file.ends_with(".svg")) {
    AtlasBlock pixels = drawSvg(entry.picture.name_, readFile(entry.file), entry.scale, entry.skipped);
    put(entry, Reading(std::move(pixels), entry.skipped));
  } else {
    put(entry, Reading(AtlasBlock(decodePicture(entry.file)), 0));
  }
}

void PictureLoader::expect(const Picture& picture) {
  const auto found = entries_.find(picture.name_);
  if (found == entries_.end() || !draws_) return;
  Entry& entry = *found->second;
  // A missing picture has an empty path and drops out here too.
  if (picture.spot_.texture || entry.expected || !entry.file.ends_with(".svg")) return;
  entry.expected = true;
  expected_.push_back(&entry);
}

void PictureLoader::readAhead(Entry& entry) {
  ++beingRead_;
  // One after the other: the pieces of a figure come to lie on one texture, and drawing needn't change it.
  static auto* lane = new base::Tasks::Lane;
  // The lane gets copies of what it needs, as the main thread may change the entry meanwhile. The
  // entry itself is touched only in the part handed to onMain().
  lane->run([this, &entry, game = game_, name = entry.picture.name_, file = entry.file, scale = entry.scale,
             skipped = entry.skipped] {
    std::shared_ptr<const Reading> reading;
    base::guarded("picture '" + name + "'",
                  [&] { reading = std::make_shared<Reading>(drawSvg(name, readFile(file), scale, skipped), skipped); });
    base::Tasks::onMain([this, &entry, game, reading] {
      // Done after a failure as well, or the count would stay up and block further reads. The
      // picture is then brought when it is drawn.
      entry.expected = false;
      --beingRead_;
      if (reading && game == game_) ready_.emplace_back(&entry, reading);
    });
  });
}

void PictureLoader::bringExpected() {
  // Comes first, so that what put() marks as seen below belongs to the new frame.
  ++Picture::frame_;
  constexpr size_t AT_ONCE = 200000;  // pixels: a millisecond or two
  // The sum is checked before each picture, so the last may exceed it: two of 150000 pixels both
  // go, a third waits for the next frame.
  for (size_t pixels = 0; pixels < AT_ONCE && !ready_.empty(); ready_.pop_front()) {
    const auto& [entry, reading] = ready_.front();
    // It was drawn in the meantime, or the screen's height changed which levels it needs.
    if (entry->picture.spot_.texture || entry->skipped != reading->skipped) continue;
    put(*entry, *reading);
    entry->wasReadAhead = true;
    pixels += reading->pixels.levels[static_cast<size_t>(reading->skipped)].count();
  }
  constexpr size_t AHEAD = 32;  // all at once would take much memory until the last one is on the chip
  for (; beingRead_ + ready_.size() < AHEAD && !expected_.empty(); expected_.pop_front()) {
    Entry& next = *expected_.front();
    // One that got its texture while it waited needs no reading, and its flag is lowered so that
    // it can be expected again later.
    next.expected = !next.picture.spot_.texture;
    if (next.expected) readAhead(next);
  }
}

void PictureLoader::put(Entry& entry, const Reading& reading) {
  if (atlas_.isCrowdedBy(reading.pixels, reading.skipped)) makeRoomFor(reading);
  entry.isBig = AtlasBlock::isBig(reading.pixels.width, reading.pixels.height);
  entry.spot = atlas_.add(reading.pixels, reading.skipped);
  entry.picture.spot_ = {entry.spot.texture, entry.spot.uv, reading.cover};
  // Counts as seen although it may not be drawn yet; otherwise one read ahead could be thrown out
  // again at once.
  entry.picture.seen_ = Picture::frame_;
}

// The hub has more pictures than memory should hold. Those that were seen last stay longest. Figures that were read
// ahead and a level's scenery always stay: reading them again would interrupt a fight.
void PictureLoader::makeRoomFor(const Reading& reading) {
  // In frame 10 a picture last seen in frame 9 stays, one last seen in frame 8 may go.
  constexpr uint32_t FRAMES = 2;
  constexpr size_t AT_ONCE = 32;  // small ones
  const bool isBig = AtlasBlock::isBig(reading.pixels.width, reading.pixels.height);
  if (!isBig && clearedIn_ == Picture::frame_) return;  // the rest is seen
  std::vector<Entry*> unseen;
  for (const auto& [name, entry] : entries_) {
    const Picture& picture = entry->picture;
    // Only pictures of the same kind, big or small, are removed for the new one.
    if (!picture.spot_.texture || entry->isBig != isBig || Picture::frame_ - picture.seen_ < FRAMES) continue;
    if (name.starts_with("ui/") || (!isBig && !entry->wasReadAhead)) unseen.push_back(entry.get());
  }
  std::sort(unseen.begin(), unseen.end(),
            [](const Entry* a, const Entry* b) { return a->picture.seen_ < b->picture.seen_; });
  for (size_t i = 0; i < unseen.size(); ++i) {
    // Big ones are checked before each removal, small ones before the first, the 33rd, the 65th
    // and so on.
    if (i % (isBig ? 1 : AT_ONCE) == 0 && !atlas_.isCrowdedBy(reading.pixels, reading.skipped)) return;
    atlas_.remove(unseen[i]->spot);
    unseen[i]->picture.spot_ = {};
  }
  // Reached only when the whole list was removed, so another search in this frame would find
  // little more.
  if (!isBig) clearedIn_ = Picture::frame_;
}

void PictureLoader::setSize(Picture& picture, Vec2 size) {
  picture.size_ = size;
  picture.pivot_ = size / 2;
}

// The empty path is what marks an entry as missing for bring(), expect() and refresh().
void PictureLoader::standIn(Entry& entry) {
  ++missing_;
  entry.file.clear();
  setSize(entry.picture, {STAND_IN, STAND_IN});
  entry.picture.borders = entry.picture.padding = {};
}

Picture* Picture::get(const std::string& name) { return PictureLoader::get().picture(name); }
void Picture::bring() const { PictureLoader::get().bring(*this); }
int Picture::missing() { return PictureLoader::get().missing(); }

// The y axis turns over, so the lower edge comes from the pivot minus the height. A size of 200 x
// 100 with the pivot at (100, 100), the middle of the lower edge, gives x -1, y 0, width 2, height
// 1.
Rect Picture::worldRect() const {
  const float scale = 1 / unitsPerWorldUnit();
  return {-pivot_.x * scale, (pivot_.y - size_.y) * scale, size_.x * scale, size_.y * scale};
}

}  // namespace engine
