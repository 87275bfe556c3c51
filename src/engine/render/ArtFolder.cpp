/*
 * Finds the notes for a picture in the nearest folder, going upwards, that has a pictures.json5.
 * That one file decides alone: nothing is merged from folders above. Parsed files are kept until
 * forgetAll, so edits to them show only after that.
 */
#include "engine/render/ArtFolder.h"

#include "engine/core/Files.h"
#include "engine/core/Type.h"

namespace engine {

void describe(Type<ArtFolder::Note>& type) {
  type.field("pivot", &ArtFolder::Note::pivot);
  type.field("borders", &ArtFolder::Note::borders);
  type.field("padding", &ArtFolder::Note::padding);
}
void describe(Type<ArtFolder>& type) {
  type.field("scale", &ArtFolder::scale);
  type.field("screen", &ArtFolder::screen);
  type.field("pictures", &ArtFolder::pictures);
}

namespace {

std::map<std::string, ArtFolder> foldersByFile;

const ArtFolder& read(const std::string& file) {
  const auto known = foldersByFile.find(file);
  if (known != foldersByFile.end()) return known->second;
  const base::Json text = base::parseJson5(readFile(file), file);
  ArtFolder folder;
  Linker linker(nullptr);
  const Content content{text, file, 1};
  ContentValue<ArtFolder>::read(folder, content, linker);
  for (const auto& [name, note] : folder.pictures) {
    const auto check = [&](const std::vector<float>& lengths, size_t wanted) {
      if (lengths.empty() || lengths.size() == wanted) return;
      content.fail("'" + name + "' has a list that does not hold " + std::to_string(wanted) + " lengths");
    };
    check(note.pivot, 2);
    check(note.borders, 4);
    check(note.padding, 4);
  }
  // Stored only once the checks are passed; the reference returned is to the map's entry, which
  // later insertions leave in place.
  return foldersByFile[file] = folder;
}

}  // namespace

ArtFolder::Found ArtFolder::find(const std::string& picture, const FindFile& findFile) {
  // For 'items/lamp/beam' it tries art/items/lamp/ with the name 'beam', then art/items/ with
  // 'lamp/beam', then art/ with the whole path.
  for (size_t end = picture.rfind('/');; end = picture.rfind('/', end - 1)) {
    const std::string folder = end == picture.npos ? "" : picture.substr(0, end + 1);
    const std::string file = findFile("art/" + folder + "pictures.json5");
    if (!file.empty()) {
      const ArtFolder& notes = read(file);
      const auto note = notes.pictures.find(picture.substr(folder.size()));
      return {notes.scale, notes.screen, note == notes.pictures.end() ? Note{} : note->second};
    }
    // Stopping at 0 matters: end - 1 would wrap and rfind would start from the back again, without
    // end.
    if (end == picture.npos || end == 0) return {1, 720, {}};
  }
}

void ArtFolder::forgetAll() { foldersByFile.clear(); }

}  // namespace engine
