/*
 * Decides what the lobby's strip of campaigns has to show, and leaves the drawing to its callers.
 * The functions read the account and the master tables anew at each call and keep nothing between
 * calls, so a caller asks again after the account has changed. Listed gives keys, PassShortcuts
 * gives ready commands, and both leave out what has nothing to offer just now.
 */
#include "features/events/campaigns/CampaignRules.h"

#include <algorithm>
#include <cctype>
#include <string_view>
#include <utility>

#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/values/StableSort.h"
#include "masterdata/TaskProgress.h"
#include "masterdata/items/QualificationData.h"
#include "masterdata/quests/TaskData.h"
#include "model/account/Benefit.h"
#include "model/things/Qualify.h"
#include "net/ServerUtil.h"

namespace CampaignRules {
namespace {
// A task of another type than NoLimit counts at once, whatever its progress. A NoLimit task counts
// while it has progress whose reward is not yet received. A pass without tasks gives false.
bool HasTaskLeft(int qualifyID) {
  return std::ranges::any_of(
      TaskData::GetInstance().GetTaskDataInfosByQualify(qualifyID), [](const auto& task) {
        if (task->taskType != TaskType::NoLimit) return true;
        const auto progress = ClientData::instance().GetTaskProgress(task->id);
        return progress && !progress->received;
      });
}

bool IsListed(const QualificationInformation& pass) {
  const bool isHeld = ProjectConfig::LOBBY_QUALIFY_ALWAYS_SHOW || Qualify::Find(pass.id);
  if (!pass.HasCommand() || !isHeld) return false;
  // Tasks are asked first, so a screen whose name has both words is judged by its tasks alone.
  if (Mentions(pass.command_strParam2, "task")) return HasTaskLeft(pass.id);
  return !Mentions(pass.command_strParam2, "loginbonus") ||
         ClientData::instance().loginBonus.Contains(pass.command_strParam3);
}
}  // namespace

// The lowering is applied to the screen's name and not to the word, so the word must come in small
// letters: "task" is found in "UI_TaskList", "Task" is not. An empty word gives false.
bool Mentions(std::string_view screen, std::string_view word) {
  const auto lower = [](unsigned char c) { return static_cast<char>(std::tolower(c)); };
  return !std::ranges::search(screen, word, {}, lower).empty();
}

std::vector<std::string> Listed(const RecordMap<CampaignInfo>& campaigns, DateTime now) {
  std::vector<std::string> keys;
  for (const auto& [key, campaign] : campaigns) {
    if (campaign && campaign->entranceOrder >= 1 && campaign->time().IsArrivedTime(now) &&
        !campaign->viewTime().IsExpiredTime(now)) {
      keys.push_back(key);
    }
  }
  // True sorts above false, so a running campaign of order 2 comes before an ended one of order 9.
  // Equal ranks keep the order of the map.
  const auto rank = [&](const std::string& key) {
    const auto campaign = campaigns.Get(key);
    return std::pair(campaign->time().IsInTime(now), campaign->entranceOrder);
  };
  StableSort(keys, [&](const auto& a, const auto& b) { return rank(a) > rank(b); });
  return keys;
}

std::vector<CommandData> PassShortcuts() {
  std::vector<CommandData> shortcuts;
  const auto passes = QualificationData::GetInstance().GetTable();
  for (const QualificationInformation& pass : *passes) {
    if (!IsListed(pass)) continue;
    CommandData& command = shortcuts.emplace_back(CommandType::CAMPAIGN_UI, pass.id, -1);
    command.strParam1 = pass.command_strParam1;
    command.strParam2 = pass.command_strParam2;
    command.strParam3 = pass.command_strParam3;
    command.atlasName = pass.atlasName;
    command.iconName = pass.iconName;
    command.displayContent = pass.GetTitle();
  }
  return shortcuts;
}

std::vector<BonusCard> BonusCards(const CampaignInfo& campaign) {
  std::vector<BonusCard> cards;
  for (int id : campaign.benefits) {
    const auto benefit = ClientData::instance().GetBenefitByID(id);
    if (!benefit) continue;
    const int itemID = benefit->paramArray3.empty() ? 0 : benefit->paramArray3.front();
    for (int cardID : benefit->paramArray4) {
      // The first benefit wins even if a later one is higher: a card met at 1.2 and then at 1.5
      // stays at 1.2. The sorting comes after that choice.
      if (std::ranges::find(cards, cardID, &BonusCard::cardID) != cards.end()) continue;
      cards.push_back({cardID, benefit->rate, itemID});
    }
  }
  StableSort(cards, [](const auto& a, const auto& b) { return a.rate > b.rate; });
  return cards;
}

std::string TimeText(const CampaignInfo& campaign) {
  if (campaign.IsInTime()) return campaign.time().GetTC_DateEnd();
  // Whatever is neither running nor expired gets the second caption.
  const bool isOver = campaign.time().IsExpiredTime(ServerUtil::serverTime());
  return Caption::Get(isOver ? "ui_time_isExpired" : "ui_time_hasNotStarted");
}
}  // namespace CampaignRules
