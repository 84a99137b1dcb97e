// What a player would stumble over on the screen as it stands, and on a wide one (20:9):
//   a caption, a sprite or a picture that is missing,
//   text that is cut off, or shrunk below 70 %,
//   text that something lies on, and lists that end unseen (Covered.h),
//   a control that makes no sound,
//   a button that is off the screen or lies behind something. Those under a cover as large as the
//   screen, such as a dialog's shade, are meant to be there.
#pragma once

#include <string>
#include <vector>

// Each begins with the object's path.
std::vector<std::string> FindFlaws();
