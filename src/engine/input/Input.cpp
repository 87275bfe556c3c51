#include "engine/input/Input.h"

#include <SDL.h>

#include <functional>
#include <map>
#include <vector>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/input/Actions.h"
#include "engine/input/Gamepads.h"
#include "engine/input/TouchSources.h"
#include "engine/render/Renderer.h"

namespace engine {

namespace {

Input* instance = nullptr;
constexpr const char* MOUSE_BUTTONS[] = {"mouse left", "mouse right", "mouse middle"};
constexpr const char* PHONES_BACK = "key ac back";  // no sign of a keyboard
constexpr float PAD_IN_USE = 0.3f;                  // sticks that rest badly don't make the gamepad the device in use

std::string keySource(std::string_view name) {
  std::string source = "key " + std::string(name);
  for (char& c : source) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return source;
}

}  // namespace

struct Input::State {
  explicit State(Options options) : options(options) {}

  Options options;
  Actions actions;
  Gamepads gamepads;
  PointerListener* listener = nullptr;
  std::vector<std::function<void()>> queue;  // events from code, for the next frame

  Device device = Device::Touch;
  bool hasUsed[4] = {};
  base::Event<Device, Device> deviceChanged;
  bool mouseAims = false;  // the pointer gives a direction until a finger or a gamepad takes over
  Vec2 mouse;
  bool mouseTaken[3] = {};  // by the interface, button by button
  bool cursorVisible = true;

  // A device and its number for a finger; the value is what the game calls it.
  using FingerKey = std::pair<int64_t, int64_t>;
  struct Finger {
    int32_t id;
    Vec2 position;
  };
  std::map<FingerKey, Finger> fingers;

  void use(Device used) {
    hasUsed[static_cast<size_t>(used)] = true;
    if (used == Device::Mouse) mouseAims = true;
    if (used == Device::Touch || used == Device::Gamepad) mouseAims = false;
    if (used == device) return;
    const Device previous = device;
    device = used;
    deviceChanged.raise(previous, used);
  }

  template <class Call>
  void tell(Call call) {
    if (listener) base::guarded("pointer event", [&] { call(*listener); });
  }

  int32_t freeFinger() const {
    int32_t id = 0;
    while (std::any_of(fingers.begin(), fingers.end(), [&](const auto& each) { return each.second.id == id; })) ++id;
    return id;
  }
  void touchDown(FingerKey key, Vec2 pixel) {
    if (fingers.contains(key)) touchEnd(key, true);
    use(Device::Touch);
    const Finger& finger = fingers[key] = {freeFinger(), pixel};
    tell([&](PointerListener& to) { to.onPointerDown({finger.id, pixel, {}}); });
  }
  void touchMove(FingerKey key, Vec2 pixel) {
    const auto found = fingers.find(key);
    if (found == fingers.end()) return;
    const Vec2 delta = pixel - found->second.position;
    found->second.position = pixel;
    tell([&, id = found->second.id](PointerListener& to) { to.onPointerMove({id, pixel, delta}); });
  }
  void touchEnd(FingerKey key, bool cancelled) {
    const auto found = fingers.find(key);
    if (found == fingers.end()) return;
    const Pointer pointer{found->second.id, found->second.position, {}};
    fingers.erase(found);
    tell([&](PointerListener& to) { cancelled ? to.onPointerCancel(pointer) : to.onPointerUp(pointer); });
  }

  void mouseMove(Vec2 pixel) {
    if (pixel == mouse) return;
    const Vec2 delta = pixel - mouse;
    mouse = pixel;
    use(Device::Mouse);
    tell([&](PointerListener& to) { to.onPointerMove({Pointer::MOUSE, pixel, delta}); });
  }
  void mouseButton(MouseButton button, bool down) {
    use(Device::Mouse);
    const auto index = static_cast<size_t>(button);
    const Pointer pointer{Pointer::MOUSE, mouse, {}, button};
    if (down) {
      mouseTaken[index] = false;
      tell([&](PointerListener& to) { mouseTaken[index] = to.onPointerDown(pointer); });
    } else {
      tell([&](PointerListener& to) { to.onPointerUp(pointer); });
    }
    if (!down || !mouseTaken[index]) actions.set(MOUSE_BUTTONS[index], down ? 1 : 0);
  }
  void mouseScroll(Vec2 notches) {
    use(Device::Mouse);
    tell([&](PointerListener& to) { to.onPointerScroll({Pointer::MOUSE, mouse, {}}, notches); });
    if (notches.y != 0) actions.press(notches.y > 0 ? "wheel up" : "wheel down");
  }

  void key(std::string_view name, bool down) {
    const std::string source = keySource(name);
    if (down && source != PHONES_BACK) use(Device::Keyboard);
    actions.set(source, down ? 1 : 0);
  }
  void gamepad(const std::string& name, float value) {
    if (std::abs(value) > PAD_IN_USE) use(Device::Gamepad);
    actions.set("pad " + name, value);
  }

  void releaseAll() {
    actions.rest("");
    while (!fingers.empty()) touchEnd(fingers.begin()->first, true);
    tell([&](PointerListener& to) { to.onPointerCancel({Pointer::MOUSE, mouse, {}}); });
    for (TouchStick* stick : TouchSources::get().sticks) stick->setPointerId(Pointer::NONE);
    for (TouchButton* button : TouchSources::get().buttons) button->setPointerId(Pointer::NONE);
  }

  void readSystem();
  void readWindow(const SDL_WindowEvent& event);
  void readTouchControls();
  void readAim();
};

namespace {

// The size of an event's window in pixels, and how many of them one of its own units takes.
struct WindowSize {
  Vec2 pixels{1, 1}, perUnit{1, 1};

  explicit WindowSize(uint32_t id) {
    SDL_Window* window = SDL_GetWindowFromID(id);
    if (!window) return;
    int width = 1, height = 1, wide = 1, high = 1;
    SDL_GetWindowSize(window, &width, &height);
    SDL_GetWindowSizeInPixels(window, &wide, &high);
    pixels = {static_cast<float>(wide), static_cast<float>(high)};
    perUnit = {pixels.x / static_cast<float>(std::max(width, 1)), pixels.y / static_cast<float>(std::max(height, 1))};
  }
  Vec2 at(int x, int y) const {  // the middle of the pixel, from the lower left corner
    return {(static_cast<float>(x) + 0.5f) * perUnit.x, pixels.y - (static_cast<float>(y) + 0.5f) * perUnit.y};
  }
  Vec2 share(float x, float y) const { return {x * pixels.x, (1 - y) * pixels.y}; }
};

// F11 and Alt+Return, as everywhere.
bool meansFullScreen(const SDL_Keysym& key) {
  return key.scancode == SDL_SCANCODE_F11 || (key.scancode == SDL_SCANCODE_RETURN && key.mod & KMOD_ALT);
}

}  // namespace

void Input::State::readSystem() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT:
        App::get().quit();
        break;
      case SDL_APP_WILLENTERBACKGROUND:
        App::get().setPaused(true);
        break;
      case SDL_APP_DIDENTERFOREGROUND:
        App::get().setPaused(false);
        break;
      case SDL_WINDOWEVENT:
        readWindow(event.window);
        break;
      case SDL_KEYDOWN:
        if (meansFullScreen(event.key.keysym)) {
          if (!event.key.repeat && Renderer::get()) Renderer::get()->switchFullScreen();
          break;
        }
        [[fallthrough]];
      case SDL_KEYUP:
        if (!event.key.repeat) key(SDL_GetScancodeName(event.key.keysym.scancode), event.type == SDL_KEYDOWN);
        break;
      case SDL_MOUSEMOTION:
        if (event.motion.which == SDL_TOUCH_MOUSEID) break;
        // A window that opens under a resting mouse hears where it lies. Who plays with keys alone doesn't aim by it.
        if (event.motion.xrel == 0 && event.motion.yrel == 0) {
          mouse = WindowSize(event.motion.windowID).at(event.motion.x, event.motion.y);
          break;
        }
        mouseMove(WindowSize(event.motion.windowID).at(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: {
        if (event.button.which == SDL_TOUCH_MOUSEID) break;
        const int button = event.button.button;
        if (button != SDL_BUTTON_LEFT && button != SDL_BUTTON_RIGHT && button != SDL_BUTTON_MIDDLE) break;
        mouseMove(WindowSize(event.button.windowID).at(event.button.x, event.button.y));
        mouseButton(button == SDL_BUTTON_LEFT    ? MouseButton::Left
                    : button == SDL_BUTTON_RIGHT ? MouseButton::Right
                                                 : MouseButton::Middle,
                    event.type == SDL_MOUSEBUTTONDOWN);
        break;
      }
      case SDL_MOUSEWHEEL:
        mouseScroll({event.wheel.preciseX, event.wheel.preciseY});
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: {
        const SDL_TouchFingerEvent& finger = event.tfinger;
        const FingerKey which{finger.touchId, finger.fingerId};
        const Vec2 pixel = WindowSize(finger.windowID).share(finger.x, finger.y);
        if (event.type == SDL_FINGERDOWN) {
          touchDown(which, pixel);
        } else {
          touchMove(which, pixel);
          if (event.type == SDL_FINGERUP) touchEnd(which, false);
        }
        break;
      }
      default:
        gamepads.read(event, [this](const std::string& name, float value) { gamepad(name, value); });
        break;
    }
  }
}

void Input::State::readWindow(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_CLOSE:
      App::get().quit();
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      releaseAll();
      App::get().setFocused(false);
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      App::get().setFocused(true);
      break;
    case SDL_WINDOWEVENT_EXPOSED:
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      App::get().showAgain();
      break;
    default:
      break;
  }
}

void Input::State::readTouchControls() {
  // An axis without a stick must come to rest too, so all of them start from there.
  actions.rest("stick ");
  actions.rest("touch ");
  for (const TouchStick* stick : TouchSources::get().sticks) {
    if (stick->name().empty() || !stick->hasPointer()) continue;
    actions.set("touch " + stick->name(), 1);
    actions.set("stick " + stick->name() + " x", stick->value().x);
    actions.set("stick " + stick->name() + " y", stick->value().y);
  }
  for (TouchButton* button : TouchSources::get().buttons) {
    if (!button->name().empty()) {
      if (button->isHeld())
        actions.set("touch " + button->name(), 1);
      else if (button->pressed_)
        actions.press("touch " + button->name());
    }
    button->pressed_ = false;
  }
}

void Input::State::readAim() {
  const Renderer* renderer = Renderer::get();
  Vec2 direction;
  if (mouseAims && renderer) {
    const Vec2 half = renderer->screenSize() / 2;
    direction = (mouse - half) / std::max(half.y, 1.0f);
  }
  actions.set("pointer x", std::clamp(direction.x, -1.0f, 1.0f));
  actions.set("pointer y", std::clamp(direction.y, -1.0f, 1.0f));
}

Input::Input(Options options) : state_(std::make_unique<State>(options)) { instance = this; }
Input::~Input() {
  if (instance == this) instance = nullptr;
}
Input* Input::get() { return instance; }

void Input::onStart() {
  base::guarded("input", [this] {
    const std::string file = App::get().contentFile("input.json5");
    if (!file.empty()) state_->actions.load(file);
  });
  if (!state_->options.devices) return;
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER)) {
    base::Log::error(std::string("No gamepads: ") + SDL_GetError());
  }
  if (SDL_GetNumTouchDevices() == 0) state_->device = Device::Mouse;
}

void Input::onStop() {
  if (!state_->options.devices) return;
  state_->gamepads.closeAll();
  SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
  state_->options.devices = false;
}

void Input::onEvents() {
  State& state = *state_;
  state.actions.beginFrame();
  if (state.options.devices) state.readSystem();
  std::vector<std::function<void()>> queue;
  queue.swap(state.queue);  // what an event adds waits for the next frame
  for (const auto& event : queue) event();
  state.readTouchControls();
  state.readAim();
  state.actions.endEvents();
}

void Input::onPause(bool paused) {
  if (paused) state_->releaseAll();
}

float Input::axis(std::string_view action) const { return state_->actions.axis(action); }
bool Input::isHeld(std::string_view action) const { return state_->actions.isHeld(action); }
bool Input::wentDown(std::string_view action) const { return state_->actions.wentDown(action); }
bool Input::wentUp(std::string_view action) const { return state_->actions.wentUp(action); }
bool Input::backKeyWentDown() const {
  return state_->actions.wasPressed("key escape") || state_->actions.wasPressed(PHONES_BACK);
}

Device Input::device() const { return state_->device; }
bool Input::hasUsed(Device device) const { return state_->hasUsed[static_cast<size_t>(device)]; }
base::Event<Device, Device>& Input::deviceChanged() { return state_->deviceChanged; }

bool Input::canVibrate() const { return state_->device == Device::Gamepad && state_->gamepads.canVibrate(); }
void Input::vibrate(float strong, float weak, float seconds) {
  if (canVibrate()) state_->gamepads.vibrate(strong, weak, seconds);
}

void Input::setListener(PointerListener* listener) { state_->listener = listener; }
Vec2 Input::mousePosition() const { return state_->mouse; }
bool Input::mouseAims() const { return state_->mouseAims; }

void Input::setCursorVisible(bool visible) {
  state_->cursorVisible = visible;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_ShowCursor(visible ? SDL_ENABLE : SDL_DISABLE);
}
bool Input::isCursorVisible() const { return state_->cursorVisible; }

float Input::dpi() const {
  constexpr float USUAL = 96;
  if (state_->options.dpi > 0) return state_->options.dpi;
  float dpi = 0;
  SDL_Window* window = SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetMouseFocus() : nullptr;
  const int display = window ? SDL_GetWindowDisplayIndex(window) : 0;
  const bool known = SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDisplayDPI(display, &dpi, nullptr, nullptr) == 0 && dpi > 0;
  return known ? dpi : USUAL;
}

namespace {
constexpr int64_t BY_CODE = -1;  // the touch screen of fingers that code moves
}

void Input::touchDown(int32_t finger, Vec2 pixel) {
  state_->queue.emplace_back([=, this] { state_->touchDown({BY_CODE, finger}, pixel); });
}
void Input::touchMove(int32_t finger, Vec2 pixel) {
  state_->queue.emplace_back([=, this] { state_->touchMove({BY_CODE, finger}, pixel); });
}
void Input::touchUp(int32_t finger) {
  state_->queue.emplace_back([=, this] { state_->touchEnd({BY_CODE, finger}, false); });
}
void Input::touchCancel(int32_t finger) {
  state_->queue.emplace_back([=, this] { state_->touchEnd({BY_CODE, finger}, true); });
}
void Input::mouseMove(Vec2 pixel) {
  state_->queue.emplace_back([=, this] { state_->mouseMove(pixel); });
}
void Input::mouseButton(MouseButton button, bool down) {
  state_->queue.emplace_back([=, this] { state_->mouseButton(button, down); });
}
void Input::mouseScroll(Vec2 notches) {
  state_->queue.emplace_back([=, this] { state_->mouseScroll(notches); });
}
void Input::key(std::string_view name, bool down) {
  state_->queue.emplace_back([=, this, name = std::string(name)] { state_->key(name, down); });
}
void Input::gamepadButton(std::string_view name, bool down) { gamepadAxis(name, down ? 1 : 0); }
void Input::gamepadAxis(std::string_view name, float value) {
  state_->queue.emplace_back([=, this, name = std::string(name)] { state_->gamepad(name, value); });
}
void Input::releaseAll() {
  state_->queue.emplace_back([this] { state_->releaseAll(); });
}

}  // namespace engine
