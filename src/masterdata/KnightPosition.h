// A member's position in a guild. The smaller number is the higher rank.
#pragma once

enum class KnightPosition {
  Undefined = 0,
  President = 1,
  VicePresident = 2,
  Member1 = 3,
  Member2 = 4,
  Member3 = 5,
};
