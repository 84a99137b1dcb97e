/*
 * Maps each timing to the text that serves as its key in a profile's references; values without a
 * case become "none".
 */
#include "model/account/SupportTime.h"

std::string_view NameOf(SupportTime timing) {
  switch (timing) {
    case SupportTime::represents_profile:
      return "represents_profile";
    case SupportTime::represents_battle_normal:
      return "represents_battle_normal";
    case SupportTime::represents_memoryCard:
      return "represents_memoryCard";
    case SupportTime::none:
      break;
  }
  return "none";
}
