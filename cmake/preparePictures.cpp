// Draws the SVGs of content/art/ into the build folder, those that are new or have changed: the game then only reads
// pixels.
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "engine/core/Files.h"
#include "engine/render/ArtFolder.h"
#include "engine/render/PictureCache.h"

int main(int count, char** arguments) {
  if (count != 3) {
    std::fputs("usage: preparePictures <content folder> <folder for pixels>\n", stderr);
    return 2;
  }
  const std::string content = arguments[1];
  const engine::PictureCache cache(arguments[2]);
  // Puts the content folder before the path that the search asks for, and answers with an empty
  // string if there is no such file.
  const auto findFile = [&](const std::string& path) {
    const std::string file = content + "/" + path;
    return std::filesystem::exists(file) ? file : "";
  };

  struct Work {
    std::string picture, svg;
    float scale;
  };
  std::vector<Work> work;
  const std::filesystem::path art = content + "/art";
  for (const auto& entry : std::filesystem::recursive_directory_iterator(art)) {
    if (entry.path().extension() != ".svg") continue;
    // The name is relative to the art folder, without its ending and with forward slashes:
    // art/ui/icons/gold.svg becomes ui/icons/gold.
    const std::string picture = std::filesystem::relative(entry.path(), art).replace_extension().generic_string();
    Work each{picture, engine::readFile(entry.path().string()), engine::ArtFolder::find(picture, findFile).scale};
    // The scale is compared too, so a picture whose scale has changed is drawn again even if its
    // SVG is the same.
    if (!cache.has(picture, each.svg, each.scale)) work.push_back(std::move(each));
  }

  std::atomic<size_t> next = 0;
  const auto draw = [&] {
    // Each thread takes the next index in one atomic step, so no picture is drawn twice. The list
    // itself needs no lock, as it no longer changes once the threads run.
    for (size_t i = next++; i < work.size(); i = next++) {
      const Work& each = work[i];
      try {
        cache.save(each.picture, each.svg, each.scale, engine::AtlasBlock(engine::rasterise(each.svg, each.scale)));
      } catch (const std::exception& error) {  // the game shows a stand-in for it
        std::fprintf(stderr, "art/%s.svg: %s\n", each.picture.c_str(), error.what());
      }
    }
  };
  std::vector<std::thread> threads;
  // Counts from 1 because the main thread draws as well: 8 cores give 7 more threads. If the
  // number of cores is unknown, it is 0 and the main thread works alone.
  for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) threads.emplace_back(draw);
  draw();
  for (std::thread& thread : threads) thread.join();
  if (!work.empty()) std::printf("Prepared %zu pictures\n", work.size());
}
