/*
 * Opens a window on a context that all windows share, and works out which part of it is drawn.
 * Open creates the context with the first window and makes it current for later ones. Refresh
 * measures the drawable area after each change, limits its height and centres it between two
 * bands; any difference asks for a new picture, until Present has shown one.
 */
#include "engine/graphics/Window.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/graphics/OnCard.h"

namespace {
[[noreturn]] void Fail(const std::string& what) {
  throw std::runtime_error(what + ": " + SDL_GetError());
}

// Outlives the window, so that textures still stand when a window is opened again.
SDL_GLContext& SharedContext() {
  static SDL_GLContext context = nullptr;
  return context;
}

// Counts only for windows and contexts made afterwards, so it has to run before Open.
void AskForContext() {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
}
}  // namespace

Window::Window(const std::string& title, int width, int height, bool fullscreen) {
  // SDL can count only 255 users, and a test program opens more windows.
  if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("No screen");
  AskForContext();
  // Held once more than windows hold it, else the context would go with the last window.
  if (!SharedContext() && SDL_GL_LoadLibrary(nullptr) != 0) Fail("No OpenGL ES");
  Open(title, width, height, fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  // Waits for the screen at each swap. It acts on the current context, so it follows Open.
  SDL_GL_SetSwapInterval(1);
}

Window::~Window() { SDL_DestroyWindow(window_); }

void Window::Open(const std::string& title, int width, int height, unsigned flags) {
  flags |= SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width,
                             height, flags);
  if (!window_) Fail("No window");
  if (!SharedContext()) SharedContext() = SDL_GL_CreateContext(window_);
  if (!SharedContext() || SDL_GL_MakeCurrent(window_, SharedContext()) != 0) {
    // Copied first, since destroying the window may replace the message. The destructor does not
    // run when the constructor throws, so the window has to go here.
    std::string reason = SDL_GetError();
    SDL_DestroyWindow(std::exchange(window_, nullptr));
    throw std::runtime_error("No OpenGL ES 3: " + reason);
  }
  Refresh();
}

void Window::Resize(int width, int height) {
  if (std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {
    // There a window's picture keeps its first size.
    std::string title = SDL_GetWindowTitle(window_);
    // SDL frees the title with the window, hence the copy. Open makes the shared context current
    // again in the new one.
    SDL_DestroyWindow(window_);
    return Open(title, width, height, 0);
  }
  SDL_SetWindowSize(window_, width, height);
  Refresh();
}

void Window::SetNarrowest(float widthToHeight) {
  narrowest_ = widthToHeight;
  Refresh();
}

Rect Window::SafeArea() const {
  Margins margins = safeMargins ? safeMargins() : Margins();
  const auto band = static_cast<float>(band_);
  // The band already covers part of the margin: of 80 at the top a band of 30 leaves 50, and one
  // of 100 leaves 0.
  margins.top = std::max(margins.top - band, 0.f);
  margins.bottom = std::max(margins.bottom - band, 0.f);
  const Vec2 size{Size().x - margins.left - margins.right, Size().y - margins.top - margins.bottom};
  // The middle and the size, with y counted from below: in 1000 x 500 with 100 at the left and 50
  // at the bottom, the size is 900 x 450 and the middle (550, 275).
  return {{margins.left + size.x / 2, margins.bottom + size.y / 2}, size};
}

void Window::Refresh() {
  const int widthBefore = width_, heightBefore = height_, bandBefore = band_;
  int height = 0;
  SDL_GL_GetDrawableSize(window_, &width_, &height);
  height_ = height;
  if (narrowest_ > 0) {
    // At narrowest 0.5 a drawable area of 1000 x 2400 may be 2000 high, which leaves bands of 200.
    const auto highest = static_cast<int>(std::lround(static_cast<float>(width_) / narrowest_));
    height_ = std::min(height, std::max(highest, 1));
  }
  band_ = (height - height_) / 2;
  // Keeps an earlier request that Present has not met yet.
  needsPicture |= width_ != widthBefore || height_ != heightBefore || band_ != bandBefore;
}

int Window::RefreshRate() const {
  // An unknown display gives -1 and falls back to the first; an unknown rate stays 0 and counts as
  // 60.
  SDL_DisplayMode mode{};
  SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(window_), 0), &mode);
  return mode.refresh_rate > 0 ? mode.refresh_rate : 60;
}

bool Window::IsSeen() const {
  return !(SDL_GetWindowFlags(window_) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED));
}

void Window::TakeNewContext() {
  // For a context that is already current. The names from the old one mean nothing in it, so
  // everything on the card is marked as lost.
  SharedContext() = SDL_GL_GetCurrentContext();
  SDL_GL_SetSwapInterval(1);
  OnCard::LoseAll();
}

void Window::Present() {
  SDL_GL_SwapWindow(window_);
  needsPicture = false;
}

// Has to come before Present, after which the back buffer is undefined.
Pixels Window::Read() const {
  Pixels pixels(width_, height_);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, band_, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
  for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
  // OpenGL gives the bottom row first. Of 5 rows, 0 and 4 and then 1 and 3 change places, and the
  // middle one stays.
  for (int top = 0, bottom = height_ - 1; top < bottom; ++top, --bottom) {
    std::swap_ranges(pixels.At(0, top), pixels.At(0, top) + static_cast<size_t>(width_) * 4,
                     pixels.At(0, bottom));
  }
  return pixels;
}
