#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/Handle.h"

namespace engine {

class Clip;

// The loudspeakers. It only sounds what it is told; when sounds begin and end is decided elsewhere, by the clock.
class SoundDevice : public base::Referable {
 public:
  struct Level {
    float gain = 1, pitch = 1;
    float pan = 0;  // -1 left to 1 right; songs have none
  };

  static std::unique_ptr<SoundDevice> open();  // none when there is no device
  // Closes one and opens what there is now, beside the main thread: that may take longer than a frame. Until the taker
  // has the next one, or none, nothing else may sound.
  using Taker = std::function<void(std::unique_ptr<SoundDevice> next)>;
  static void replace(std::unique_ptr<SoundDevice> old, Taker taker);
  ~SoundDevice() override;
  // No longer once the headset was pulled out or the sound server has ended: nothing sounds on it again.
  bool isConnected() const;

  void load(Clip& clip);  // beside the main thread; play() does it at once if it must
  // A source, or 0 when all are taken.
  unsigned play(Clip& clip, bool loop, float fromSecond, const Level& level);
  void set(unsigned source, const Level& level);
  void stop(unsigned source);
  void finish(unsigned source);  // lets it sound to its own end

  // A long file that is read while it plays.
  class Stream {
   public:
    virtual ~Stream() = default;
    virtual void update(const Level& level) = 0;  // once a frame
    virtual void pause(bool paused) = 0;
  };
  // Throws when it can't be read.
  std::unique_ptr<Stream> stream(const std::string& path, bool loop, double fromSecond);

  void update();  // once a frame
  void pause(bool paused);

 private:
  struct State;
  explicit SoundDevice(std::unique_ptr<State> state);
  std::unique_ptr<State> state_;
};

}  // namespace engine
