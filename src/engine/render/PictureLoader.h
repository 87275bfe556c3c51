#pragma once

#include <deque>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/render/Atlas.h"
#include "engine/render/Picture.h"

namespace engine {

// All pictures that were asked for. Their pixels follow when they are drawn.
class PictureLoader {
 public:
  static PictureLoader& get();

  Picture* picture(const std::string& name);
  // A new renderer: reads again what the content of another game or the lack of a context left different.
  void refresh(int screenHeight, bool draws);
  // Pictures are as fine as the screen needs them. All are drawn anew when it changes too much.
  void fitScreen(int height);
  void bring(const Picture& picture);  // its pixels, to the graphics chip
  // It will soon be drawn: its pixels are read beside the main thread. bringExpected(), called once a frame, brings a
  // few of those that are ready and has the next ones read.
  void expect(const Picture& picture);
  void bringExpected();
  bool isReadingAhead() const { return beingRead_ > 0 || !expected_.empty() || !ready_.empty(); }
  void clearChip();  // another scene needs other pictures
  int missing() const { return missing_; }
  static void setSize(Picture& picture, Vec2 size);  // with its pivot in the middle

 private:
  struct Reading;
  struct Entry {
    Picture picture;
    Atlas::Spot spot;
    bool isBig = false;      // it has a texture of its own
    std::string file;        // empty: missing
    float scale = 1;         // pixels for each of its units
    float fineness = 0;      // pixels for one on a screen 1 high
    int skipped = 0;         // how many of its largest copies are left out
    bool forgotten = false;  // of another game's content: read again when it is asked for
    bool expected = false;
    bool wasReadAhead = false;
  };
  void load(Entry& entry);
  void read(Entry& entry);
  void readAhead(Entry& entry);
  void bring(Entry& entry);
  void put(Entry& entry, const Reading& reading);
  void makeRoomFor(const Reading& reading);
  void standIn(Entry& entry);

  int skippedFor(const Entry& entry) const { return entry.fineness / static_cast<float>(screenHeight_) > 1.9f; }

  int screenHeight_ = 720;
  bool draws_ = false;
  int game_ = 0;  // rises with each renderer
  Atlas atlas_;
  uint32_t clearedIn_ = 0;  // the frame that last made room for small pictures
  std::deque<Entry*> expected_;
  size_t beingRead_ = 0;
  std::deque<std::pair<Entry*, std::shared_ptr<const Reading>>> ready_;
  std::unordered_map<std::string, std::unique_ptr<Entry>> entries_;
  int missing_ = 0;
};

}  // namespace engine
