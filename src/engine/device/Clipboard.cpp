/*
 * Text goes to a string kept here and, once SDL's video is up, to the system's clipboard, which
 * Text() then prefers.
 */
#include "engine/device/Clipboard.h"

#include <SDL.h>

void DesktopClipboard::Copy(const std::string& text) {
  text_ = text;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string DesktopClipboard::Text() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return text_;
  char* shared = SDL_GetClipboardText();
  std::string text = shared ? shared : "";
  SDL_free(shared);
  return text;
}
