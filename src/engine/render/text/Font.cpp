/*
 * Keeps the table of fonts that the content folder's fonts.json5 describes and picks the face for
 * given characters. Font's static methods go through FontTable::get(), which rereads when the path
 * has changed; font() then hands out one Font per name and fills it on the first request after a
 * read. fill() turns the names into faces, in the order of preference that faceFor() follows.
 */
#include "engine/render/text/Font.h"

#include <map>
#include <memory>
#include <set>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/render/Picture.h"
#include "engine/render/text/Face.h"

namespace engine {

// What content/fonts.json5 says, read anew for every other content folder.
class FontTable {
 public:
  static FontTable& get() {
    static FontTable table;
    const std::string file = App::exists() ? App::get().contentFile("fonts.json5") : "";
    // read_ matters for the first call: file_ starts empty, so an empty path would look as if it
    // had been dealt with. Only the path is compared, not what the file holds.
    if (file != table.file_ || !table.read_) {
      // Set before reading, so a file that fails isn't read again at the next call.
      table.read_ = true;
      table.file_ = file;
      table.packages_.clear();
      table.others_.clear();
      table.pictures_.clear();
      table.chains_.clear();
      if (!file.empty()) base::guarded("fonts", [&] { table.read(); });
      // Sends the fonts back through fill() at their next request; the Font objects stay, so
      // pointers to them hold.
      table.filled_.clear();
    }
    return table;
  }

  Font* font(const std::string& name) {
    // A name the table doesn't know gets a Font too, with whatever face the system offers.
    std::unique_ptr<Font>& font = fonts_[name];
    if (!font) font = std::make_unique<Font>();
    // insert() reports true once per name and read, so the errors in fill() don't come back with
    // each request.
    if (filled_.insert(name).second) {
      font->name_ = name;
      fill(*font);
    }
    return font.get();
  }

  Picture* picture(int number) {
    const auto found = pictures_.find(number);
    return found == pictures_.end() ? nullptr : Picture::get(found->second);
  }

 private:
  void read() {
    const base::Json root = base::parseJson5(readFile(file_), file_);
    const Content in{root, file_, 1};
    Linker none(nullptr);
    for (const base::Json::Entry& entry : in.fields()) {
      const Content value = in.of(entry);
      if (entry.key == "fonts") {
        ContentValue<decltype(chains_)>::read(chains_, value, none);
      } else if (entry.key == "others") {
        ContentValue<decltype(others_)>::read(others_, value, none);
      } else if (entry.key == "packages") {
        ContentValue<decltype(packages_)>::read(packages_, value, none);
      } else if (entry.key == "pictures") {
        ContentValue<decltype(pictures_)>::read(pictures_, value, none);
      } else {
        value.fail("'" + entry.key + "' is none of fonts, others, packages, pictures");
      }
    }
  }

  void fill(Font& font) {
    font.faces_.clear();
    // Points into the table, so new contents also reach fonts that have not been filled again.
    font.others_ = &others_;
    const auto chain = chains_.find(font.name_);
    if (chain == chains_.end()) {
      if (!file_.empty()) base::Log::error("There is no font '" + font.name_ + "' in " + file_);
    } else {
      for (const std::string& name : chain->second) {
        if (Face* face = Face::installed(name)) {
          font.faces_.push_back(face);
          continue;
        }
        const auto package = packages_.find(name);
        base::Log::error("The font " + name + " is missing, another one stands in" +
                         (package == packages_.end() ? "" : ". Install it with: apt-get install " + package->second));
      }
    }
    if (!font.faces_.empty()) return;
    if (Face* face = Face::any()) {
      font.faces_.push_back(face);
    } else {
      base::Log::error("This system has no fonts, so no text will show. Install one: apt-get install fonts-lato");
    }
  }

  bool read_ = false;
  std::string file_;
  std::map<std::string, std::vector<std::string>> chains_;
  std::map<std::string, std::string> packages_;
  std::vector<std::string> others_;
  std::map<int, std::string> pictures_;
  std::map<std::string, std::unique_ptr<Font>> fonts_;  // never removed: others hold them
  std::set<std::string> filled_;                        // from the present file
};

Font* Font::get(const std::string& name) { return FontTable::get().font(name); }

Picture* Font::picture(int number) { return FontTable::get().picture(number); }

float Font::capHeight() const { return faces_.empty() ? 0.7f : faces_.front()->capHeight(); }

Face* Font::faceFor(const std::vector<uint32_t>& characters) const {
  Face* best = nullptr;
  // Below any count, so the first face is taken even when it knows none of the characters. The
  // result is null only without faces.
  long most = -1;
  for (Face* face : faces_) {
    const long known = std::count_if(characters.begin(), characters.end(), [&](uint32_t c) { return face->has(c); });
    // Equal counts leave the earlier face: with 3, 5 and 5 known characters the second is taken.
    if (known > most) {
      most = known;
      best = face;
    }
  }
  return best;
}

Face* Font::faceFor(uint32_t character, Face* preferred) const {
  if (!preferred || preferred->has(character)) return preferred;
  for (Face* face : faces_) {
    if (face->has(character)) return face;
  }
  // These are opened only now, when the font's own faces lack the character.
  for (const std::string& name : *others_) {
    if (Face* face = Face::installed(name); face && face->has(character)) return face;
  }
  // With no face for the character the preferred one is returned, so a null result means that
  // `preferred` was null.
  return preferred;
}

}  // namespace engine
