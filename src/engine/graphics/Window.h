// The game's window with its OpenGL ES 3 context. Without a screen (SDL_VIDEODRIVER=offscreen) it
// draws in software all the same, and the picture can be read back.
#pragma once

#include <functional>
#include <string>

#include "engine/graphics/Pixels.h"
#include "engine/values/Vector.h"

struct SDL_Window;

class Window {
 public:
  // Throws std::runtime_error with a plain reason when no window can be opened.
  Window(const std::string& title, int width, int height, bool fullscreen = false);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // Of the picture that is drawn, in pixels. On a dense screen these are more than the points that
  // the pointer is counted in.
  int Width() const { return width_; }
  int Height() const { return height_; }
  Vec2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
  // In a window that is narrower than this, for its height, the picture lies between two black
  // bands. This is the height of the lower one.
  int Band() const { return band_; }
  void SetNarrowest(float widthToHeight);
  void Resize(int width, int height);
  // The part that no notch or rounded corner covers, in pixels from the lower left corner.
  Rect SafeArea() const;
  struct Margins {
    float left = 0, top = 0, right = 0, bottom = 0;
  };
  // What is covered, in pixels. Asked in each frame, since it may be known only later.
  std::function<Margins()> safeMargins;
  // Takes over a new size; call once before each frame.
  void Refresh();
  // How often the screen changes its picture; 60 where the system does not say.
  int RefreshRate() const;
  // False while it is hidden or minimised, and drawing would be in vain.
  bool IsSeen() const;
  // To be told when the system has put a new context in the place of one that was lost.
  static void TakeNewContext();
  // Whether it has to be given a picture although the last one was the same: the system may have
  // lost it.
  bool needsPicture = true;
  // Shows what was drawn.
  void Present();
  // What was drawn since the last Present.
  Pixels Read() const;

  SDL_Window* Handle() const { return window_; }

 private:
  void Open(const std::string& title, int width, int height, unsigned flags);

  SDL_Window* window_ = nullptr;
  int width_ = 0, height_ = 0, band_ = 0;
  float narrowest_ = 0;
};
