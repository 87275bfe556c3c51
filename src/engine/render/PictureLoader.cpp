#include "engine/render/PictureLoader.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>

#include "base/Log.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/render/ArtFolder.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/PictureCache.h"

namespace engine {
namespace {

std::string findFile(const std::string& path) { return App::exists() ? App::get().contentFile(path) : ""; }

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
  if (block.width) return block;
  const auto start = std::chrono::steady_clock::now();
  block = AtlasBlock(rasterise(svg, scale));
  const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
  base::Log::info("Picture '" + picture + "' was not prepared by the build; drawing it took " +
                  std::to_string(static_cast<int>(took.count())) + " ms");
  return block;
}

Picture::Borders toBorders(const std::vector<float>& lengths) {
  return lengths.empty() ? Picture::Borders{} : Picture::Borders{lengths[0], lengths[1], lengths[2], lengths[3]};
}

}  // namespace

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

void PictureLoader::refresh(int screenHeight) {
  ArtFolder::forgetAll();
  screenHeight_ = screenHeight;
  missing_ = 0;
  for (auto& [name, entry] : entries_) {
    const std::string file = fileOf(name);
    const bool filled = entry->picture.texture || !GraphicsContext::isOpen();
    if (file.empty()) {
      entry->forgotten = true;
    } else if (!filled || entry->file != file || entry->skipped != skippedFor(*entry)) {
      load(*entry);
    }
  }
}

void PictureLoader::fitScreen(int height) {
  screenHeight_ = height;
  const auto unfit = [this](const auto& each) { return each.second->skipped != skippedFor(*each.second); };
  if (!GraphicsContext::isOpen() || std::none_of(entries_.begin(), entries_.end(), unfit)) return;
  atlas_ = Atlas();
  for (auto& [name, entry] : entries_) {
    entry->picture.texture = nullptr;
    if (entry->forgotten) continue;
    if (entry->file.empty()) {
      standIn(entry->picture);
    } else {
      load(*entry);
    }
  }
}

void PictureLoader::load(Entry& entry) {
  entry.forgotten = false;
  if (base::guarded("picture '" + entry.picture.name_ + "'", [&] { read(entry); })) return;
  ++missing_;
  entry.file.clear();
  standIn(entry.picture);
}

void PictureLoader::read(Entry& entry) {
  Picture& picture = entry.picture;
  entry.file = fileOf(picture.name_);
  if (entry.file.empty()) throw std::runtime_error("no file art/" + picture.name_ + " (.svg, .png or .jpg)");
  const ArtFolder::Found notes = ArtFolder::find(picture.name_, findFile);
  AtlasBlock pixels;
  entry.fineness = 0;
  entry.skipped = 0;
  if (entry.file.ends_with(".svg")) {
    const std::string svg = readFile(entry.file);
    picture.size_ = svgSize(svg);
    entry.fineness = notes.scale * notes.screen;
    entry.skipped = skippedFor(entry);
    if (GraphicsContext::isOpen()) pixels = drawSvg(picture.name_, svg, notes.scale, entry.skipped);
  } else {
    pixels = AtlasBlock(decodePicture(entry.file));
    picture.size_ = {static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
  }
  picture.pivot_ = notes.note.pivot.empty() ? picture.size_ / 2 : Vec2{notes.note.pivot[0], notes.note.pivot[1]};
  picture.borders = toBorders(notes.note.borders);
  picture.padding = toBorders(notes.note.padding);
  if (!GraphicsContext::isOpen()) return;
  const Atlas::Spot spot = atlas_.add(pixels, entry.skipped);
  picture.texture = spot.texture;
  picture.uv = spot.uv;
}

void PictureLoader::setSize(Picture& picture, Vec2 size) {
  picture.size_ = size;
  picture.pivot_ = size / 2;
}

// Nobody overlooks it.
void PictureLoader::standIn(Picture& picture) {
  constexpr int SIDE = 64, SQUARE = 16;
  Pixels pixels(SIDE, SIDE);
  for (int y = 0; y < SIDE; ++y) {
    for (int x = 0; x < SIDE; ++x) pixels.row(y)[x] = (x / SQUARE + y / SQUARE) % 2 ? 0xff00ffff : 0xffff00ff;
  }
  setSize(picture, {SIDE, SIDE});
  picture.borders = picture.padding = {};
  if (!GraphicsContext::isOpen()) return;
  const Atlas::Spot spot = atlas_.add(AtlasBlock(pixels), 0);
  picture.texture = spot.texture;
  picture.uv = spot.uv;
}

Picture* Picture::get(const std::string& name) { return PictureLoader::get().picture(name); }
int Picture::missing() { return PictureLoader::get().missing(); }

Rect Picture::worldRect() const {
  const float scale = 1 / unitsPerWorldUnit();
  return {-pivot_.x * scale, (pivot_.y - size_.y) * scale, size_.x * scale, size_.y * scale};
}

}  // namespace engine
