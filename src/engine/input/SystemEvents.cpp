/*
 * Empties SDL's event queue and translates what the game needs into InputEvents, with places in
 * pixels from the picture's lower left corner. The window is measured once per call, and that
 * Screen serves all its events. Echoes between mouse and finger are dropped before anything else,
 * and the left mouse button acts as one more finger. A reset of the render device goes to the
 * window instead of the input. At the end the system's text input is matched to the input's
 * textPlace.
 */
#include "engine/input/SystemEvents.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

#include "engine/graphics/Window.h"
#include "engine/input/Input.h"

namespace {
// Where events happen on the screen. The mouse counts in points, which can be larger than pixels.
struct Screen {
  int width = 1, height = 1;
  // The upper edge of the window as the picture's pixels are counted.
  float top = 1;
  float pixelsPerPoint = 1;

  explicit Screen(const Window& window) {
    int points = 1;
    SDL_GetWindowSize(window.Handle(), &points, nullptr);
    SDL_GL_GetDrawableSize(window.Handle(), &width, &height);
    // SDL counts downwards from the window's upper edge, the picture upwards from above the lower
    // band. With 2000 pixels of height and a band of 200, top is 1800, so a touch 1800 pixels down
    // lands at 0, and one in the lower band is negative.
    top = static_cast<float>(height - window.Band());
    // At least one point, so that a width of 0 does not divide by zero.
    pixelsPerPoint = static_cast<float>(width) / std::max(points, 1);
  }
  Vec2 FromPoints(int x, int y) const { return {x * pixelsPerPoint, top - y * pixelsPerPoint}; }
  // SDL gives fingers as shares of the window from 0 to 1, not in points.
  Vec2 FromShare(float x, float y) const { return {x * width, top - y * height}; }
};

Key ToKey(SDL_Keycode code) {
  constexpr std::pair<SDL_Keycode, Key> kNamed[] = {
      {SDLK_AC_BACK, Key::Back},     {SDLK_ESCAPE, Key::Back},   {SDLK_RETURN, Key::Enter},
      {SDLK_KP_ENTER, Key::Enter},   {SDLK_DELETE, Key::Delete}, {SDLK_LEFT, Key::Left},
      {SDLK_RIGHT, Key::Right},      {SDLK_UP, Key::Up},         {SDLK_DOWN, Key::Down},
      {SDLK_HOME, Key::Home},        {SDLK_END, Key::End},       {SDLK_PAGEUP, Key::PageUp},
      {SDLK_PAGEDOWN, Key::PageDown}};
  for (auto [from, to] : kNamed)
    if (from == code) return to;
  // SDL's codes below 127 are characters, so 'a' becomes Key::A and Backspace and Tab keep their
  // numbers. Delete is 127 and the arrows lie far above, hence the table. Any other key becomes
  // None but is still posted.
  return code > 0 && code < 127 ? Key(code) : Key::None;
}

// The mouse has one fixed finger number, so its down, moves and up find the same touch in Input.
InputEvent FromMouse(InputEvent::Kind kind, Vec2 position) {
  return {.kind = kind, .finger = Touch::kMouse, .position = position};
}

InputEvent FromFinger(InputEvent::Kind kind, const SDL_TouchFingerEvent& event,
                      const Screen& screen) {
  return {.kind = kind, .finger = event.fingerId, .position = screen.FromShare(event.x, event.y)};
}

InputEvent FromKey(InputEvent::Kind kind, const SDL_Keysym& key) {
  return {.kind = kind,
          .key = ToKey(key.sym),
          .control = (key.mod & (KMOD_CTRL | KMOD_GUI)) != 0,
          .shift = (key.mod & KMOD_SHIFT) != 0};
}

// The system may report a mouse as a finger too, and a finger as a mouse.
bool IsEcho(const SDL_Event& event) {
  // Without this one tap would begin two touches, one for the finger and one for the mouse that
  // SDL makes of it.
  switch (event.type) {
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return event.tfinger.touchId == SDL_MOUSE_TOUCHID;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return event.button.which == SDL_TOUCH_MOUSEID;
    case SDL_MOUSEMOTION:
      return event.motion.which == SDL_TOUCH_MOUSEID;
    default:
      return false;
  }
}

void Post(Input& input, const SDL_Event& event, const Screen& screen) {
  if (IsEcho(event)) return;
  switch (event.type) {
    case SDL_FINGERDOWN:
      return input.Post(FromFinger(InputEvent::TouchDown, event.tfinger, screen));
    case SDL_FINGERMOTION:
      return input.Post(FromFinger(InputEvent::TouchMove, event.tfinger, screen));
    case SDL_FINGERUP:
      return input.Post(FromFinger(InputEvent::TouchUp, event.tfinger, screen));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      return input.Post(
          FromMouse(event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::TouchDown : InputEvent::TouchUp,
                    screen.FromPoints(event.button.x, event.button.y)));
    case SDL_MOUSEMOTION: {
      const Vec2 position = screen.FromPoints(event.motion.x, event.motion.y);
      // Both are needed: the first keeps the pointer's place even with no button held, the second
      // drags the touch if there is one.
      input.Post(FromMouse(InputEvent::PointerMove, position));
      return input.Post(FromMouse(InputEvent::TouchMove, position));
    }
    case SDL_MOUSEWHEEL:
      // The position carries notches here and must not be converted to pixels.
      return input.Post(
          {.kind = InputEvent::Wheel, .position = {event.wheel.preciseX, event.wheel.preciseY}});
    case SDL_KEYDOWN:
      return input.Post(FromKey(InputEvent::KeyDown, event.key.keysym));
    case SDL_KEYUP:
      return input.Post(FromKey(InputEvent::KeyUp, event.key.keysym));
    case SDL_TEXTINPUT:
      return input.Post({.kind = InputEvent::Text, .text = event.text.text});
    case SDL_TEXTEDITING:
      return input.Post({.kind = InputEvent::Composition, .text = event.edit.text});
    case SDL_APP_WILLENTERBACKGROUND:
      return input.Post({.kind = InputEvent::FocusLost});
    case SDL_APP_DIDENTERFOREGROUND:
      return input.Post({.kind = InputEvent::FocusGained});
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
        input.Post({.kind = InputEvent::FocusLost});
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
        input.Post({.kind = InputEvent::FocusGained});
      return;
    case SDL_RENDER_DEVICE_RESET:
      return Window::TakeNewContext();
    case SDL_QUIT:
      return input.Post({.kind = InputEvent::Quit});
  }
}

// Runs on each call, so it starts or stops text input only when that differs from the present
// state.
void ShowKeyboard(const Input& input, const Screen& screen) {
  if (!input.textPlace) {
    if (SDL_IsTextInputActive()) SDL_StopTextInput();
    return;
  }
  const Rect& place = *input.textPlace;
  // The way back from FromPoints: with top at 1800 and 2 pixels per point, a place whose upper
  // edge is at 1000 begins 400 points below the window's upper edge.
  const float points = 1 / screen.pixelsPerPoint;
  const SDL_Rect rect{static_cast<int>(place.Left() * points),
                      static_cast<int>((screen.top - place.Top()) * points),
                      static_cast<int>(place.size.x * points),
                      static_cast<int>(place.size.y * points)};
  // Set on each call, so the system follows a text field that moves while typing goes on.
  SDL_SetTextInputRect(&rect);
  if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}
}  // namespace

void ReadSystemEvents(Input& input, Window& window) {
  // A resize among the events below changes the conversion only from the next call on.
  const Screen screen(window);
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    // Uncovered, restored, on another display, or with a new context.
    window.needsPicture |= event.type == SDL_WINDOWEVENT || event.type == SDL_RENDER_DEVICE_RESET;
    Post(input, event, screen);
  }
  ShowKeyboard(input, screen);
}
