/*
 * Limits and picks counts of experience books. Cap is the common ceiling, MostOf turns it into a
 * limit for one line given the others, and Choose fills the lines through MostOf and then trims
 * them.
 */
#include "features/equipment/consume/Feeding.h"

#include <algorithm>

namespace {
// Amounts below 0 count as 0, and each must be above 0: 7 by 3 gives 3.
int64_t RoundedUp(int64_t amount, int64_t each) {
  return (std::max<int64_t>(amount, 0) + each - 1) / each;
}
}  // namespace

int64_t Feeding::Cap() const {
  int64_t cap = 0;
  for (const Line& line : lines) cap = std::min(room, cap + int64_t{line.held} * line.experience);
  if (goldPerPoint > 0) cap = std::min(cap, RoundedUp(goldHeld, goldPerPoint));
  return std::max<int64_t>(cap, 0);
}

int64_t Feeding::Total() const {
  int64_t total = 0;
  for (const Line& line : lines) total += int64_t{line.count} * line.experience;
  return total;
}

int Feeding::MostOf(size_t index) const {
  const Line& line = lines[index];
  if (line.experience <= 0) return 0;
  const int64_t others = Total() - int64_t{line.count} * line.experience;
  int64_t most = std::min<int64_t>(RoundedUp(Cap() - others, line.experience), line.held);
  // Gold is a hard limit: with a cap of 250, books of 100 allow 3, but 250 gold at 1 per point
  // allows only 2.
  if (goldPerPoint > 0) most = std::min(most, (goldHeld / goldPerPoint - others) / line.experience);
  return static_cast<int>(std::max<int64_t>(most, 0));
}

bool Feeding::Choose(int64_t experience) {
  for (Line& line : lines) line.count = 0;
  for (size_t i = 0; i < lines.size(); ++i) {
    if (const int most = MostOf(i); most > 0) {
      const int64_t need = RoundedUp(experience - Total(), lines[i].experience);
      lines[i].count = static_cast<int>(std::min<int64_t>(need, most));
    }
  }
  // A large book may have made smaller ones needless.
  for (Line& line : lines) {
    if (line.count == 0) continue;
    // For 110 from five 20s and one 100, the first pass takes all six; the spare 90 then returns
    // four 20s, leaving 120.
    const int64_t spare = std::max<int64_t>(Total() - experience, 0) / line.experience;
    line.count -= static_cast<int>(std::min<int64_t>(spare, line.count));
  }
  return Total() >= experience;
}
