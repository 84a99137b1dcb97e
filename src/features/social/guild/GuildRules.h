// What the guild's screens decide without widgets.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/Routine.h"
#include "masterdata/KnightPosition.h"

struct KnightActionLog;

namespace GuildRules {
// The player's own; empty without one.
const std::string& GuildID();

// ---- Founding one.
struct Condition {
  bool isMet;
  std::string text;
};
std::vector<Condition> FoundingConditions();

// ---- Being in one.
// Whether the player manages those who hold that position, and whether they may give it.
bool IsBelowPlayer(KnightPosition position);
bool MayAppoint(KnightPosition position);
// What the next donation brings and costs; none where the tables know of no donations.
std::optional<std::string> DonationQuestion();
// None, with a warning, for a kind of action that has no caption.
std::optional<std::string> Sentence(const KnightActionLog& log);

// ---- What the player types.
struct TextQuestion {
  // Ids of captions, and the configuration's key of the length.
  std::string_view title, message, limitKey;
  // As in UIPopUpInputData.
  int changeHint = 2;
};
// The dialog takes none that is too long.
RoutineOf<std::optional<std::string>> AskFor(TextQuestion question, std::string value);
}  // namespace GuildRules
