// The screen on which players say who they are, as soon as the story knows them.
#pragma once

namespace FirstProfile {

bool IsPending();
bool IsOpen();
// False when there is no such screen.
bool Open();

}  // namespace FirstProfile
