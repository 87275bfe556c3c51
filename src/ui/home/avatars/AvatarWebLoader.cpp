/*
 * Fetches portraits from the web and keeps them as PNG files. SendWebRequest looks for a kept file
 * first and falls back to download when there is none or it can't be read. Either way the bytes
 * pass through toPortrait in a task, and a second step hands over the picture. Failure reaches the
 * caller as a null Avatar, never as an exception from decoding or storing.
 */
#include "ui/home/avatars/AvatarWebLoader.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <vector>

#include "base/Crypto.h"
#include "base/Http.h"
#include "base/Log.h"
#include "base/Tasks.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/render/OwnPicture.h"
#include "engine/render/Pixels.h"
#include "engine/render/Texture.h"

namespace KTV {

namespace fs = std::filesystem;
using engine::Pixels;

namespace {

constexpr size_t LONGEST_NAME = 100;

// What goes wrong with a stranger's picture is no error of the game.
template <class Work>
bool tryTo(const char* what, Work work) {
  try {
    work();
    return true;
  } catch (const std::exception& error) {
    base::Log::info(std::string("portraits: ") + what + ": " + error.what());
    return false;
  }
}

// Small and without holes.
Pixels toPortrait(const std::string& bytes) {
  Pixels result = engine::decodeForeignPicture(bytes, engine::OwnPicture::LARGEST_SIDE);
  // Halves until the longer side fits. With a limit of 256, 1000x600 would become 500x300 and then
  // 250x150. A side never drops below 1, so 1000x1 gives 500x1 and not an empty picture.
  while (std::max(result.width, result.height) > AvatarWebLoader::LARGEST_SIDE) {
    Pixels half(std::max(result.width / 2, 1), std::max(result.height / 2, 1));
    std::fill_n(half.data.get(), half.count(), 0);  // of a line of single pixels nothing is left
    engine::Texture::halve(result.bytes().data(), result.width, result.height, 4,
                           reinterpret_cast<uint8_t*>(half.data.get()));
    result = std::move(half);
  }
  // Sets the top byte, the alpha, to full: 0x80112233 becomes 0xff112233.
  for (size_t i = 0; i < result.count(); ++i) result.data[i] |= 0xff000000;
  return result;
}

// Age is the time of writing; showing a kept portrait doesn't renew it.
void forgetOldest(const fs::path& folder) {
  std::vector<std::pair<fs::file_time_type, fs::path>> files;
  for (const fs::directory_entry& each : fs::directory_iterator(folder)) {
    files.emplace_back(each.last_write_time(), each.path());
  }
  if (files.size() <= AvatarWebLoader::MOST_FILES) return;
  std::sort(files.begin(), files.end());
  // Sorted by time, the oldest stand in front, and the shortened list holds what has to go: with
  // two files too many, the first two.
  files.resize(files.size() - AvatarWebLoader::MOST_FILES);
  for (const auto& [time, path] : files) fs::remove(path);
}

// Under another name first: a cut file never stands in the folder.
void store(const Pixels& portrait, const std::string& file) {
  static std::atomic<int> number;
  // The counter keeps two tasks that store the same portrait apart, as in "a.png.1.new" and
  // "a.png.2.new".
  const std::string half = file + "." + std::to_string(++number) + ".new";
  fs::create_directories(fs::path(file).parent_path());
  engine::writePng(portrait, half);
  fs::rename(half, file);
  forgetOldest(fs::path(file).parent_path());
}

void deliver(const Pixels& pixels, const AvatarWebLoader::DownloadComplete& downloadComplete) {
  // A width of 0 is how a failed decoding is passed on.
  if (!pixels.width) return downloadComplete(nullptr);
  const auto picture = std::make_shared<engine::OwnPicture>(pixels);
  // Points to the inner picture but shares ownership of the OwnPicture, which so lives as long as
  // anyone holds the Avatar.
  downloadComplete(Avatar(picture, picture->picture()));
}

void download(const std::string& url, const std::string& file, AvatarWebLoader::DownloadComplete downloadComplete) {
  base::Http::send(
      {.url = url, .largestAnswer = AvatarWebLoader::LONGEST_ANSWER, .longest = AvatarWebLoader::LONGEST_LOADING},
      [file, downloadComplete = std::move(downloadComplete)](base::HttpResponse answer) {
        if (!answer.ok()) return downloadComplete(nullptr);
        // Shared by both steps of the task: the first fills them, the second reads them.
        const auto portrait = std::make_shared<Pixels>();
        const auto isKept = std::make_shared<bool>(false);
        base::Tasks::run(
            [portrait, isKept, file, body = std::move(answer.body)] {
              // An undecodable answer leaves the portrait empty and nothing is stored. If only the
              // storing fails, the portrait is still delivered, and the next request loads it
              // again.
              if (!tryTo("this can't be shown", [&] { *portrait = toPortrait(body); })) return;
              *isKept = tryTo("this can't be kept", [&] { store(*portrait, file); });
            },
            [portrait, isKept, downloadComplete] {
              if (portrait->width) base::Log::info(std::string("SAVE TASK COMPLETE: ") + (*isKept ? "True" : "False"));
              deliver(*portrait, downloadComplete);
            });
      });
}

}  // namespace

std::string AvatarWebLoader::GetUrlCachePath(const std::string& cacheKey) {
  // Only such a key becomes a file name itself, as "abc_1" gives "abc_1.png". One with a slash or
  // a dot, or longer than LONGEST_NAME, is hashed, so it can't lead out of the folder or make too
  // long a name.
  const bool isPlain =
      !cacheKey.empty() && cacheKey.size() <= LONGEST_NAME && std::all_of(cacheKey.begin(), cacheKey.end(), [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
      });
  return engine::App::get().dataFolder() + "cache/portraits/" + (isPlain ? cacheKey : base::sha256Hex(cacheKey)) +
         ".png";
}

// Says that a file is there, not that it can be read; SendWebRequest finds that out.
std::optional<std::string> AvatarWebLoader::CheckUrlCachePath(const std::string& cacheKey) {
  const std::string path = GetUrlCachePath(cacheKey);
  return fs::exists(path) ? std::optional(path) : std::nullopt;
}

void AvatarWebLoader::SendWebRequest(const std::string& url, const std::string& cacheKey,
                                     DownloadComplete downloadComplete) {
  const std::string file = GetUrlCachePath(cacheKey);
  if (!CheckUrlCachePath(cacheKey)) return download(url, file, std::move(downloadComplete));
  const auto kept = std::make_shared<Pixels>();
  base::Tasks::run(
      [kept, file] {
        tryTo("a kept one is broken", [&] { *kept = toPortrait(engine::readFile(file)); });
        std::error_code ignored;
        // Clears a broken file away so that the download below can replace it. With the error code
        // a failed removal doesn't throw out of the task.
        if (!kept->width) fs::remove(file, ignored);
      },
      [kept, url, file, downloadComplete = std::move(downloadComplete)] {
        if (!kept->width) return download(url, file, downloadComplete);
        deliver(*kept, downloadComplete);
      });
}

}  // namespace KTV
