// The players of the two battles' own tests.
#include "battle/classic/screen/PlayerInTurns.cpp"
#include "battle/session/PlayerInBattle.cpp"
