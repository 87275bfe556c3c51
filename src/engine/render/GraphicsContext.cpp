#include "engine/render/GraphicsContext.h"

#include <SDL.h>
#include <dlfcn.h>
#include <epoxy/gl.h>
#include <malloc.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "base/Log.h"

namespace engine {
namespace {

SDL_Window* openWindow = nullptr;
SDL_GLContext context = nullptr;
bool onProcessor = false;

void startVideo(bool inMemory) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) return;
  const char* wanted = std::getenv("SDL_VIDEODRIVER");
  const bool chosen = wanted && *wanted;
  if (inMemory) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // without a window nobody listens for its end
  }
  SDL_SetHint(SDL_HINT_APP_NAME, "Duskmarrow");  // desktops say who keeps the screen awake
  const bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  const std::string driver = started ? SDL_GetCurrentVideoDriver() : "";
  // Without a display SDL falls back to a driver that shows nothing, and the game would run unseen.
  if (started && (inMemory || chosen || (driver != "offscreen" && driver != "dummy"))) return;
  const std::string reason = started ? "" : std::string(" (") + SDL_GetError() + ")";
  if (started) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  throw std::runtime_error("No display was found" + reason +
                           ". Start the game from a desktop session; --offscreen SECONDS plays without a window.");
}

// On a small screen the window's edges, and the buttons there, would lie outside.
void fitScreen() {
  SDL_PumpEvents();  // the desktop has told how wide its frame is
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(openWindow), &room) != 0) return;
  int top = 0, left = 0, bottom = 0, right = 0, width = 0, height = 0;
  SDL_GetWindowBordersSize(openWindow, &top, &left, &bottom, &right);  // all 0 where there is none
  SDL_GetWindowSize(openWindow, &width, &height);
  room.w -= left + right;
  room.h -= top + bottom;
  if (width <= room.w && height <= room.h) return;
  SDL_SetWindowSize(openWindow, std::min(width, room.w), std::min(height, room.h));
  SDL_SetWindowPosition(openWindow, room.x + left + std::max(0, room.w - width) / 2, room.y + top);
}

// What goes wrong while X looks for a driver ends the process, unless somebody listens. SDL then notices by itself.
class XErrors {
 public:
  XErrors() {
    void* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);  // only where SDL uses it
    if (library) set_ = reinterpret_cast<Set>(dlsym(library, "XSetErrorHandler"));
    if (set_) before_ = set_([](void*, void*) { return 0; });
  }
  ~XErrors() {
    if (set_) set_(before_);
  }

 private:
  using Handler = int (*)(void* display, void* event);
  using Set = Handler (*)(Handler);
  Set set_ = nullptr;
  Handler before_ = nullptr;
};

}  // namespace

void GraphicsContext::open(const Options& options) {
  if (context) {
    SDL_SetWindowSize(openWindow, options.width, options.height);
    if (!options.inMemory) SDL_ShowWindow(openWindow);
    return;
  }
  // Without a graphics chip textures lie in the program's own memory. Left to itself the heap would keep their room;
  // but the little that each frame takes and gives back it should keep.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  mallopt(M_TRIM_THRESHOLD, 8 << 20);
  mallopt(M_ARENA_MAX, 1);  // no heaps for threads, which would keep the room of the pictures that they have read
  startVideo(options.inMemory);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
  uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (options.inMemory) flags = SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN;
  if (options.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  const XErrors ignored;
  openWindow = SDL_CreateWindow("Duskmarrow", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                                options.height, flags);
  if (openWindow) context = SDL_GL_CreateContext(openWindow);
  if (!context) {
    const std::string reason = SDL_GetError();
    if (openWindow) SDL_DestroyWindow(openWindow);
    openWindow = nullptr;
    throw NoDriver("The graphics driver doesn't work: OpenGL ES 3 is missing (" + reason +
                   "). Start the computer anew if the driver was just updated, or install it again; the package "
                   "libgl1-mesa-dri has one for every computer.");
  }
  if (!options.inMemory && !options.fullScreen) fitScreen();
  SDL_GL_SetSwapInterval(1);
  const auto about = [](GLenum what) { return std::string(reinterpret_cast<const char*>(glGetString(what))); };
  onProcessor = about(GL_RENDERER).find("llvmpipe") != std::string::npos;
  GLint largest = 0;
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
  base::Log::info("Drawing with " + about(GL_RENDERER) + " of " + about(GL_VENDOR) + ", " + about(GL_VERSION) +
                  ", textures up to " + std::to_string(largest));
}

void GraphicsContext::switchFullScreen() {
  const bool isFull = SDL_GetWindowFlags(openWindow) & SDL_WINDOW_FULLSCREEN;
  SDL_SetWindowFullscreen(openWindow, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
  if (isFull) fitScreen();
}

bool GraphicsContext::isOpen() { return context != nullptr; }
bool GraphicsContext::drawsOnProcessor() { return onProcessor; }
SDL_Window* GraphicsContext::window() { return openWindow; }
void GraphicsContext::tidyMemory() { malloc_trim(0); }

}  // namespace engine
