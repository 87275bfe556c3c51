/*
 * Reads, caches and downloads whole files without making the caller wait. A request shares its
 * State with the work behind it: runOnWorker loads the bytes in a task, and its second function
 * puts the outcome into the State. Bytes are compared with the given hash and checksum before they
 * are handed over or cached. Both extract and download try the cached copy first and go to the
 * source only when that fails.
 */
#include "NativeComm/assets/FileRequest.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "NativeComm/assets/AssetBundleManifest.h"
#include "NativeComm/util/BGTask.h"
#include "NativeComm/util/Runtime.h"
#include "base/Crypto.h"
#include "base/Http.h"
#include "base/Log.h"
#include "base/Tasks.h"
#include "engine/core/Files.h"

namespace NativeComm::assets {

namespace {

void verify(std::string_view bytes, const FileRequest::Check& check) {
  if (check.hash && AssetBundleManifest::hashOf(bytes) != *check.hash) throw std::runtime_error("its hash is wrong");
  if (check.crc && base::crc32(bytes) != check.crc) throw std::runtime_error("its checksum is wrong");
}

std::string readAndVerify(const std::string& path, const FileRequest::Check& check) {
  std::string bytes = engine::readFile(path);
  verify(bytes, check);
  return bytes;
}

// Where a file with this hash is cached. The hash is a part of a path, so it must be one.
std::string cachedFile(const std::string& folder, const Text& hash) {
  if (!hash || hash->empty() || hash->find_first_not_of("0123456789abcdef") != std::string::npos) {
    throw std::runtime_error("a bundle without a hash can't be cached");
  }
  return folder + "/" + *hash;
}

void keep(const std::string& path, const std::string& bytes) {
  // An error while saving ends here: the caller already has its verified bytes and can do without
  // a cached copy.
  base::guarded("bundle cache", [&] {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    util::BGTask::saveStorage(path, bytes);
  });
}

}  // namespace

std::string FileRequest::cacheFolder() { return Runtime::get().persistentData() + "/bundles"; }

void FileRequest::runOnWorker(const std::shared_ptr<State>& state, Load load, Action<> otherwise) {
  struct Outcome {
    std::string bytes;
    Text error;
  };
  // The worker writes to this and not to the State, which the request's owner may be reading
  // through isDone() at that moment.
  const auto outcome = std::make_shared<Outcome>();
  base::Tasks::run(
      [outcome, load = std::move(load)] {
        try {
          outcome->bytes = load();
        } catch (const std::exception& error) {
          outcome->error = error.what();
        }
      },
      [state, outcome, otherwise = std::move(otherwise)] {
        // With a second way to go, the failure isn't final: its error is dropped and the State
        // stays not done, so the owner keeps waiting.
        if (outcome->error && otherwise) return otherwise();
        state->bytes = std::move(outcome->bytes);
        state->error = std::move(outcome->error);
        // Comes last, so that bytes and error are in place once isDone() answers true.
        state->done = true;
      });
}

std::unique_ptr<FileRequest> FileRequest::read(const std::string& path, Check check) {
  auto request = std::make_unique<FileRequest>();
  runOnWorker(request->state_, [path, check = std::move(check)] { return readAndVerify(path, check); });
  return request;
}

std::unique_ptr<FileRequest> FileRequest::extract(const std::string& path, Check check) {
  auto request = std::make_unique<FileRequest>();
  runOnWorker(request->state_, [path, check = std::move(check), folder = cacheFolder()] {
    // The hash names the cached file. Without one this throws, and the request ends in an error
    // before the file at path is read.
    const std::string cached = cachedFile(folder, check.hash);
    std::string bytes;
    // A cached file that is damaged or unreadable counts as missing; the original is then read and
    // saved in its place.
    const bool isCached = std::filesystem::exists(cached) &&
                          base::guarded("cached bundle", [&] { bytes = readAndVerify(cached, check); });
    if (!isCached) {
      bytes = readAndVerify(path, check);
      keep(cached, bytes);
    }
    return bytes;
  });
  return request;
}

std::unique_ptr<FileRequest> FileRequest::download(const std::string& url, Check check, int64_t size) {
  auto request = std::make_unique<FileRequest>();
  const auto state = request->state_;
  const std::string folder = cacheFolder();
  // Runs only when the cached copy is missing or doesn't pass its check. It holds the State and
  // not the request, so it can finish after the request is gone.
  const auto fetch = [state, url, check, size, folder] {
    base::HttpRequest http{.url = url, .progress = state->fraction};
    // A known size limits how much the server may send; with 0 no limit is set here.
    if (size > 0) http.largestAnswer = static_cast<size_t>(size);
    base::Http::send(std::move(http), [state, check, folder](base::HttpResponse response) {
      if (!response.ok()) {
        state->error = std::move(response.error);
        state->done = true;
        return;
      }
      runOnWorker(state, [check, folder, bytes = std::move(response.body)] {
        // The check comes before saving, so that a download with the wrong content doesn't enter
        // the cache.
        verify(bytes, check);
        keep(cachedFile(folder, check.hash), bytes);
        return bytes;
      });
    });
  };
  runOnWorker(
      state, [check, folder] { return readAndVerify(cachedFile(folder, check.hash), check); }, fetch);
  return request;
}

void FileRequest::cleanCache(std::vector<std::string> hashes) {
  base::Tasks::run([hashes = std::move(hashes), folder = cacheFolder()] {
    // With an error code, a folder that doesn't exist yet gives an empty loop instead of an
    // exception.
    std::error_code noFolder;
    for (const auto& file : std::filesystem::directory_iterator(folder, noFolder)) {
      if (std::find(hashes.begin(), hashes.end(), file.path().filename()) == hashes.end()) {
        std::filesystem::remove(file.path());
      }
    }
  });
}

}  // namespace NativeComm::assets
