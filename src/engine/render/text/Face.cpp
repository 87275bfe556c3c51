#include "engine/render/text/Face.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ot.h>
#include <hb.h>

#include <cstdlib>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "base/Log.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

// The system's fonts, by name. The nearest folder wins.
const std::map<std::string, std::string>& files() {
  static const std::map<std::string, std::string> files = [] {
    std::map<std::string, std::string> found;
    const char* home = std::getenv("HOME");
    const std::string own = home ? std::string(home) + "/.local/share/fonts" : "";
    for (const std::string& folder : {own, std::string("/usr/local/share/fonts"), std::string("/usr/share/fonts")}) {
      std::error_code error;
      // A folder that is missing sets `error` and is passed over.
      fs::recursive_directory_iterator it(folder, fs::directory_options::skip_permission_denied, error), end;
      while (!error && it != end) {
        const std::string ending = it->path().extension();
        // emplace() doesn't replace a name that is already there, which is what lets the earlier
        // folder win.
        if (ending == ".ttf" || ending == ".otf" || ending == ".ttc") found.emplace(it->path().stem(), it->path());
        it.increment(error);
      }
    }
    return found;
  }();
  return files;
}

}  // namespace

Face::Face(std::string name, const std::string& file) : name_(std::move(name)) {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw std::runtime_error("no FreeType");
    return made;
  }();
  if (FT_New_Face(library, file.c_str(), 0, &outlines_)) throw std::runtime_error(file + " can't be read as a font");
  hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
  hb_face_t* face = hb_face_create(blob, 0);
  shaper_ = hb_font_create(face);
  // The font holds the face and the face holds the blob, so only our own references go here.
  hb_face_destroy(face);
  hb_blob_destroy(blob);

  unitsPerEm_ = static_cast<float>(hb_face_get_upem(hb_font_get_face(shaper_)));
  hb_position_t capital = 0;
  hb_glyph_extents_t extents;
  hb_codepoint_t glyph = 0;
  if (hb_font_get_nominal_glyph(shaper_, 'H', &glyph) && hb_font_get_glyph_extents(shaper_, glyph, &extents)) {
    capital = extents.y_bearing;
  }
  // The font's scale was not set, so HarfBuzz measures in the font's own units: 720 of 1000 gives
  // 0.72.
  if (capital > 0) capHeight_ = static_cast<float>(capital) / unitsPerEm_;
}

Face::~Face() {
  hb_font_destroy(shaper_);
  FT_Done_Face(outlines_);
}

Face* Face::installed(const std::string& name) {
  static std::map<std::string, std::unique_ptr<Face>> faces;
  auto it = faces.find(name);
  if (it != faces.end()) return it->second.get();
  // The entry is made before the search, so a name that is missing or can't be read stays as null
  // and isn't tried again. It counts for id_ too: after one missing font, the next one opened gets
  // 2.
  std::unique_ptr<Face>& face = faces[name];
  const auto file = files().find(name);
  if (file == files().end()) return nullptr;
  base::guarded("font", [&] {
    face.reset(new Face(name, file->second));
    face->id_ = static_cast<uint16_t>(faces.size());
  });
  return face.get();
}

Face* Face::any() {
  for (const auto& [name, file] : files()) {
    if (Face* face = installed(name); face && face->has('A')) return face;
  }
  return nullptr;
}

bool Face::has(uint32_t character) const {
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(shaper_, character, &glyph);
}

}  // namespace engine
