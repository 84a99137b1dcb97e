// The lane's tests are a program of their own; these need the same player.
#include "battle/session/PlayerInBattle.cpp"
