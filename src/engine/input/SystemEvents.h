// Brings what the system reports about the window, fingers, mouse and keyboard into the input
// queue. Call once before each frame.
#pragma once

class Input;
struct SDL_Window;

void ReadSystemEvents(Input& input, SDL_Window* window);
