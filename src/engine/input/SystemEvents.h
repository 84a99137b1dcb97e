// Brings what the system reports about the window, fingers, mouse and keyboard into the input
// queue. Call once before each frame. Places are those in the window's picture.
#pragma once

class Input;
class Window;

void ReadSystemEvents(Input& input, Window& window);
