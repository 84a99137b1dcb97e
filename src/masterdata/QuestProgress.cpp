/*
 * Looks up won quests by their decimal keys and turns area keys back into numbers. A quest with an
 * empty star list counts as not won.
 */
#include "masterdata/QuestProgress.h"

#include "engine/values/Fields.h"

bool IsQuestPassed(const QuestProgress& progress, std::string_view areaID, int questID) {
  const auto* quests = progress.Find(areaID);
  const auto* stars = quests ? quests->Find(std::to_string(questID)) : nullptr;
  return stars && !stars->empty();
}

// A number too large for an int also gives -1.
int ToAreaID(std::string_view key) {
  int64_t id;
  return ParseJsonKey(key, id) && std::in_range<int>(id) ? static_cast<int>(id) : -1;
}
