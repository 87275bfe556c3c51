#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeinfo>

#include "engine/core/System.h"

namespace engine {

// The running game: its folders, its services and the main loop. One exists at a time; tests make their own and move it
// frame by frame.
class App {
 public:
  struct Options {
    std::string content = "content";  // folder of scenes, templates, assets, art, sounds and texts
    std::string extraContent;         // looked in first when set: a test's own
    std::string data;                 // the player's folder; made when missing. Empty: a new temporary one
    bool runInBackground = false;     // a lost focus does not pause
  };

  explicit App(Options options);
  ~App();
  App(const App&) = delete;
  App& operator=(const App&) = delete;
  static App& get();
  static bool exists();

  // In the order in which they run. Returns the service.
  template <class S, class... Args>
  S& addSystem(Args&&... args) {
    auto system = std::make_unique<S>(std::forward<Args>(args)...);
    S& result = *system;
    add(std::move(system));
    return result;
  }
  template <class S>
  S* system() const {  // none when the app runs without it
    S* found = nullptr;
    eachSystem([&](System& each) {
      if (!found) found = dynamic_cast<S*>(&each);
    });
    return found;
  }

  void start();                   // services, then shared assets
  void frame(float realSeconds);  // one frame, of this length
  void run();                     // frames by the steady clock until quit
  void setFrameRate(int framesPerSecond);
  void quit();
  bool isQuitting() const { return quitting_; }

  void setPaused(bool paused);  // the device's word, not the game's
  void setFocused(bool focused);
  void showAgain();  // the window lost its picture: it is drawn again though nothing moves, or the game is paused
  bool showsAgain() const;

  // The file's whole path, or an empty text when neither content folder has it.
  std::string contentFile(const std::string& path) const;
  // Paths below `folder` with this ending, without it, sorted; both content folders.
  std::vector<std::string> contentFiles(const std::string& folder, const std::string& ending) const;
  const Options& options() const { return options_; }
  std::string dataFolder() const { return options_.data; }  // ends with "/"

 private:
  void add(std::unique_ptr<System> system);
  void eachSystem(const std::function<void(System&)>& visit) const;
  struct State;
  Options options_;
  std::unique_ptr<State> state_;
  bool quitting_ = false;
};

}  // namespace engine
