// The folder above is a program of its own; this one needs the same player.
#include "battle/session/PlayerInBattle.cpp"
