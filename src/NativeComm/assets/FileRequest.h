#pragma once

#include <atomic>
#include <cstdint>
#include <memory>

#include "NativeComm/Types.h"

namespace NativeComm::assets {

// One file on its way, from the disk or the web; asked once a frame. What differs from its hash or checksum never
// arrives: it counts as an error.
class FileRequest {
 public:
  struct Check {
    Text hash;         // see AssetBundleManifest; none: not checked
    uint32_t crc = 0;  // 0: not checked
  };

  static std::unique_ptr<FileRequest> read(const std::string& path, Check check);
  // From the cache when it's there, else from the web and into the cache, whose files are named after their hashes.
  static std::unique_ptr<FileRequest> download(const std::string& url, Check check, int64_t size);
  // From the disk, by way of the cache.
  static std::unique_ptr<FileRequest> extract(const std::string& path, Check check);

  bool isDone() const { return state_->done; }
  float fraction() const { return *state_->fraction; }  // of a download, from 0 to 1
  const Text& error() const { return state_->error; }
  std::string takeBytes() { return std::move(state_->bytes); }

  static void cleanCache(std::vector<std::string> hashes);  // removes all but these

 private:
  struct State {  // outlives the request when nobody waits for it any more
    bool done = false;
    Text error;
    std::string bytes;
    std::shared_ptr<std::atomic<float>> fraction = std::make_shared<std::atomic<float>>(0.0f);
  };
  using Load = std::function<std::string()>;  // throws when it can't
  static std::string cacheFolder();
  static void runOnWorker(const std::shared_ptr<State>& state, Load load, Action<> otherwise = {});

  std::shared_ptr<State> state_ = std::make_shared<State>();
};

}  // namespace NativeComm::assets
