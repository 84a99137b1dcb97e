/*
 * Looks for the player's next quest by walking areas and their quests until one has arrived by
 * server time and has not been passed. Find goes through the main areas in ascending id, while
 * FindForcedBirthday looks into the area of one campaign; both leave the choice within an area to
 * SearchArea. No result is kept between calls, so an answer holds for the account data and server
 * time at which it was asked.
 */
#include "features/expeditions/idle/StoryProgress.h"

#include <algorithm>

#include "core/settings/ProjectConfig.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "lobby/MainInfo.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/account/UserInfoPrivate.h"
#include "model/features/CampaignInfo.h"
#include "net/ServerUtil.h"

namespace {
constexpr int kQuestBeforeProfile = 3;

BattleMapData::Infos QuestsIn(int areaID) {
  return BattleMapData::GetInstance().GetDataInfos(areaID).value_or(BattleMapData::Infos());
}

StoryProgress SearchArea(int areaID, const BattleMapData::Infos& quests) {
  const DateTime now = ServerUtil::serverTime();
  int highest = -1;
  for (const auto& quest : quests) {
    // Skipped, not ended at, so a later quest in the list that has already arrived can still be
    // chosen.
    if (!quest->time().IsArrivedTime(now)) continue;
    if (!ClientData::instance().IsPassedBattle(areaID, quest->questID)) {
      return {.next = {areaID, quest->questID}, .isForced = quest->forceBattle};
    }
    highest = std::max(highest, quest->questID);
  }
  // With quests 1, 2 and 3 arrived and passed this gives 3; it stays -1 where none has arrived.
  return {.next = {areaID, highest}, .isAtEnd = true};
}
}  // namespace

bool StoryProgress::CanSearch() {
  const auto& own = ClientData::instance().myProfilePrivate;
  return !MainInfo::IsCleared(kQuestBeforeProfile) || (own && own->isChangedProfileFirst);
}

std::optional<StoryProgress::Quest> StoryProgress::FindForcedBirthday() {
  const ClientData& account = ClientData::instance();
  if (!account.HasFlag(ProjectConfig::TUTORIAL_FLAG_END)) return {};
  const DateTime now = ServerUtil::serverTime();
  for (const auto& [key, campaign] : account.campaignInfo) {
    if (!campaign || campaign->type != "birthday") continue;
    if (!campaign->time().IsArrivedTime(now) || campaign->viewTime().IsExpiredTime(now)) continue;
    const StoryProgress found = SearchArea(campaign->areaID, QuestsIn(campaign->areaID));
    // The first campaign that matches settles the answer, even with nothing forced in it; later
    // ones are not looked at.
    return found.isForced ? std::optional(found.next) : std::nullopt;
  }
  return {};
}

StoryProgress StoryProgress::Find() {
  std::vector<int> areas;
  for (const auto& area :
       BattleAreaData::GetInstance().GetDataInfo(BattleAreaData::Category::MAIN)) {
    areas.push_back(area->id);
  }
  std::ranges::sort(areas);
  StoryProgress found;
  for (int areaID : areas) {
    const BattleMapData::Infos quests = QuestsIn(areaID);
    if (quests.empty()) {
      LogError(Format("找不到主線區域資料({0})", areaID));
      return {.next = {areaID}, .isBroken = true};
    }
    found = SearchArea(areaID, quests);
    // If no area stops the loop, the result of the one with the highest id stands.
    if (!found.isAtEnd) break;
  }
  return found;
}
