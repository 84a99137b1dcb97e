// While a tutorial waits for something, only the control that answers it may be used, and whatever
// lies above the tutorials: a dialog, a story, the puzzle of a new session.
#pragma once

class Object;

bool LiesAboveTutorials(const Object& object);
