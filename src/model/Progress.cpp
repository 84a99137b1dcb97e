// What the player has done, whom they know, and what the server has granted them.
#include <algorithm>
#include <utility>

#include "core/Ports.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "masterdata/FlagTime.h"
#include "masterdata/TaskProgress.h"
#include "masterdata/lobby/TagData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/DefPointData.h"
#include "model/ClientData.h"
#include "model/Ports.h"
#include "model/account/Benefit.h"
#include "model/account/FlagTimeData.h"
#include "model/account/PlayLog.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "model/battle/BattleEnemyData.h"
#include "model/battle/Team.h"
#include "model/features/CampaignInfo.h"
#include "model/features/Expedition.h"
#include "model/shop/GachaInfo.h"
#include "model/social/KnightInfo.h"
#include "model/social/PlayerData.h"
#include "model/social/RankingKnight.h"
#include "model/social/SocialListType.h"
#include "model/things/Preset.h"

namespace {
std::vector<GachaRateInfo> RatesOf(int gachaID,
                                   const OrderedMap<int, std::vector<GachaRateInfo>>& byGacha,
                                   const std::vector<GachaRateInfo>& all) {
  // A list of the gacha's own wins even when it is empty; the shared list is searched only if
  // there is none.
  if (auto own = byGacha.Find(gachaID)) return *own;
  std::vector<GachaRateInfo> rates;
  std::copy_if(all.begin(), all.end(), std::back_inserter(rates),
               [gachaID](const GachaRateInfo& rate) { return rate.gachaID == gachaID; });
  return rates;
}

std::shared_ptr<CampaignInfo> FindByArea(const RecordMap<CampaignInfo>& campaigns, int areaID) {
  for (const auto& [key, campaign] : campaigns) {
    if (campaign->areaID == areaID) return campaign;
  }
  return nullptr;
}

// The place that is asked for, an area and a quest of it; -1 is any.
struct Place {
  int area, quest;

  static bool Covers(const std::vector<int>& list, int single, int wanted) {
    // Asking for -1 fits any benefit. Otherwise a list that isn't empty overrides the single
    // number: list {3, 5} with single 7 doesn't cover 7, but an empty list with single 7 does.
    // With an empty list, a single -1 covers every place.
    if (wanted == -1) return true;
    return list.empty() ? single == -1 || single == wanted : Contains(list, wanted);
  }
  bool IsNamedBy(const Benefit& benefit) const {
    // If any area will do, the quest isn't looked at.
    return area == -1 || (Covers(benefit.paramArray1, benefit.param1, area) &&
                          Covers(benefit.paramArray2, benefit.param2, quest));
  }
  // Benefits may also name the quests of a tab in all areas of a category.
  bool IsOfKindOf(const Benefit& benefit) const {
    // A category below 1 or a filter of -1 means that the benefit doesn't name places this way.
    if (benefit.category < 1 || benefit.filter == -1) return false;
    auto areaInfo = BattleAreaData::GetInstance().GetDataInfo(area);
    // The area has to belong to the benefit's category before the quest's filter is compared. An
    // area or quest without data doesn't match.
    if (!areaInfo || static_cast<int>(areaInfo->category) != benefit.category) return false;
    if (quest == -1) return true;
    auto questInfo = BattleMapData::GetInstance().GetDataInfo(area, quest);
    return questInfo && questInfo->filter == benefit.filter;
  }
};
}  // namespace

std::shared_ptr<Team> ClientData::GetTeam(std::string_view teamType, int id) const {
  auto team = FindFirst(myTeams,
                        [&](const Team& held) { return held.id == id && held.type() == teamType; });
  // A missing team is answered with a new one, so the result is never null. The new one isn't
  // entered in myTeams; UpdateTeammate does that.
  return team ? team : std::make_shared<Team>(id);
}

std::shared_ptr<Team> ClientData::GetInit3v3Team(std::string_view teamType) const {
  // Goes by type alone and takes the first match. Unlike GetTeam, it gives null if there is none.
  return FindFirst(myTeams, [teamType](const Team& held) { return held.type() == teamType; });
}

// Changes the members in the account and sends nothing, so it can take back a local change made by
// UpdateTeammate. A team that isn't held is ignored.
void ClientData::RevertTeammate(std::string_view type, int id, Texts member) {
  auto team =
      FindFirst(myTeams, [&](const Team& held) { return held.id == id && held.type() == type; });
  if (team) team->member = std::move(member);
}

// Takes the new team into the account before the server has answered, so the account shows the
// change at once. What becomes of a failed request is left to the callback.
void ClientData::UpdateTeammate(std::shared_ptr<Team> team,
                                std::function<void(ServerResponseObject&)> cb) {
  if (!team) return;
  auto same = std::find_if(myTeams.begin(), myTeams.end(), [&team](const auto& held) {
    return held->id == team->id && held->type() == team->type();
  });
  if (same == myTeams.end()) {
    myTeams.push_back(team);
  } else {
    // Replaces the pointer and not the contents, so whoever holds the earlier object keeps its old
    // members. The log line has to come first if it is to show the new members beside the change.
    LogInfo(Format("[UpdateTeam] {0} {1}", team->type(), WriteJson(team->member)));
    *same = team;
  }
  // The team is moved from here, so this has to stay the last use of it.
  ModelPorts::Current().updateTeam(std::move(team), std::move(cb));
}

bool ClientData::IsPassedBattle(int area, int quest) const {
  // Progress is filed by area as text, hence the conversion.
  return IsQuestPassed(myQuestProgress, std::to_string(area), quest);
}

std::shared_ptr<TaskProgress> ClientData::GetTaskProgress(int id) const {
  return FindFirst(myTask, [id](const TaskProgress& task) { return task.id == id; });
}

int ClientData::GetPlayLogCount(std::string_view key) const {
  auto found = std::find_if(playLogs.begin(), playLogs.end(),
                            [key](const PlayLog& log) { return log.key == key; });
  return found == playLogs.end() ? 0 : found->counter;
}

int ClientData::GetAPInterval() {
  auto info = DefPointData::GetInstance().GetDataInfo(UserInfo::AP_KEY);
  // Without a data record for action points, the interval falls back to 180.
  return info ? info->recover_value : 180;
}

std::vector<int> ClientData::GetExpeditionReward(int id) const {
  auto found = std::find_if(myExpeditionReward.begin(), myExpeditionReward.end(),
                            [id](const ExpeditionReward& reward) { return reward.id == id; });
  return found == myExpeditionReward.end() ? std::vector<int>() : found->predictRewardIDs;
}

bool ClientData::HasFlag(std::string_view flag) const { return Contains(flags, flag); }

void ClientData::SetFlag(const std::string& flag) {
  // A flag that is already set causes no request. SendFlag doesn't check, which lets UpdateFlags
  // send a flag again that is set here.
  if (!HasFlag(flag)) SendFlag(flag);
}

void ClientData::SendFlag(const std::string& flag) {
  ModelPorts::Current().setFlag(
      flag, [flag](bool isFailed, int errorCode, const std::string& errorRes) {
        ClientData& account = instance();
        if (isFailed) {
          LogWarning("SetFlag response failed. errorCode=" + std::to_string(errorCode) +
                     ". errorRes=" + errorRes);
          // Remembered so that UpdateFlags can send it again. The flag is still set below, so for
          // the client it counts as done in the meantime.
          account.lostFlags_.push_back(flag);
        }
        // A lesson waits for it, whatever has become of the answer.
        if (!account.HasFlag(flag)) account.flags.push_back(flag);
      });
}

void ClientData::UpdateFlags(Texts told) {
  // The told list replaces the flags entirely, which would lose those whose request failed. The
  // loop below puts them back.
  flags = std::move(told);
  // Empties lostFlags_ before the loop, since a request that fails again adds to that same list.
  // Iterating over it directly would break if that happened during the loop.
  for (const std::string& flag : std::exchange(lostFlags_, {})) {
    // A flag that the server lists has arrived after all. With A and B lost and A told, the
    // account ends up with both, and only B is sent again.
    if (HasFlag(flag)) continue;
    flags.push_back(flag);
    SendFlag(flag);
  }
}

bool ClientData::IsInFlagTime(const FlagTime& flag, int aftermins) const {
  // A span of zero or less is never running, even at the very moment the flag was set.
  if (aftermins <= 0) return false;
  DateTime last = GetFlagEventTime(flag);
  // MinValue means that the flag has no time, so it can't be running. The end is included: set at
  // 10:00 with 30 minutes, it still holds at 10:30.
  return last != DateTime::MinValue &&
         last + TimeSpan::FromMinutes(aftermins) >= CorePorts::Current().serverTime();
}

DateTime ClientData::GetFlagEventTime(const FlagTime& flag) const {
  std::string name = flag.GetFlagName();
  auto found = std::find_if(flagTime.begin(), flagTime.end(),
                            [&name](const FlagTimeData& data) { return data.flag == name; });
  // An empty name counts as not found, even if an entry with an empty flag exists.
  return found == flagTime.end() || name.empty() ? DateTime::MinValue : found->lastupdate;
}

std::vector<GachaRateInfo> ClientData::GetGachaInfoByGachaID(int gachaID) const {
  return RatesOf(gachaID, item_gachaRateList, gachaRateList);
}

std::vector<GachaRateInfo> ClientData::GetGachaInfoEnsureByGachaID(int gachaID) const {
  return RatesOf(gachaID, item_gachaEnsureRateList, gachaEnsureRateList);
}

std::shared_ptr<PlayerData> ClientData::GetPlayerInfo(std::string_view uid) const {
  return playerProfile.Get(uid);
}

RecordList<PlayerData> ClientData::GetPlayerInfoByType(std::string_view type) const {
  RecordList<PlayerData> players;
  // The lists hold IDs and the profiles are kept apart. A listed player without a profile is
  // skipped, so the result can be shorter than the list.
  for (const std::string& uid : socialList.Get(type)) {
    if (auto player = GetPlayerInfo(uid)) players.push_back(player);
  }
  return players;
}

// The reverse lookup of GetPlayerInfoByType: a player may stand in several lists, and each adds
// its type.
std::vector<SocialListType> ClientData::GetPlayerStatus(std::string_view UID) const {
  std::vector<SocialListType> types;
  for (const auto& [type, uids] : socialList) {
    if (Contains(uids, UID)) types.push_back(ParseSocialType(type));
  }
  return types;
}

std::shared_ptr<KnightInfo> ClientData::GetKnightInfo(std::string_view uid) const {
  return knightProfile.Get(uid);
}

RecordList<KnightInfo> ClientData::GetKnightInfoByType(std::string_view type) const {
  RecordList<KnightInfo> guilds;
  for (const auto& listed : knightFreeList.Get(type)) {
    // As with players, a guild that is listed but has no profile is left out.
    if (auto guild = GetKnightInfo(listed->knightUID)) guilds.push_back(guild);
  }
  return guilds;
}

std::shared_ptr<RankingKnight> ClientData::GetKnightRanking(std::string_view type, int id,
                                                            std::string_view knightUID) const {
  return FindFirst(rankingKnight.Get(type), [&](const RankingKnight& entry) {
    return entry.id == id && entry.knightUID == knightUID;
  });
}

std::shared_ptr<Ranking> ClientData::GetRanking(std::string_view type, int id,
                                                const RecordListMap<Ranking>* list) const {
  // A list passed in, such as another player's ranking, is searched instead of the account's own.
  return FindFirst((list ? *list : ranking).Get(type),
                   [id](const Ranking& entry) { return entry.id == id; });
}

std::shared_ptr<Benefit> ClientData::GetBenefitByID(int id) const {
  return FindFirst(benefit, [id](const Benefit& entry) { return entry.id == id; });
}

// For places, param1 is the area and param2 the quest; -1 leaves either open. The condition and
// the parameter type have to match exactly.
RecordList<Benefit> ClientData::GetBenefit(std::string_view condition, std::string_view paramType,
                                           int param1, int param2) const {
  RecordList<Benefit> kept;
  Place place{param1, param2};
  for (const auto& entry : benefit) {
    if (entry->condition != condition || entry->paramType != paramType) continue;
    // A benefit may name its place directly or through category and filter; one of the two is
    // enough, and matching both still adds it once.
    if (place.IsNamedBy(*entry) || place.IsOfKindOf(*entry)) kept.push_back(entry);
  }
  return kept;
}

// Goes through the benefits whatever their condition or type, and looks at the lists alone, not at
// the single numbers that GetBenefit also weighs. An empty area or quest list covers every place,
// but the card has to be listed.
bool ClientData::IsBonusCard(int cardID, int areaID, int questID) const {
  auto covers = [](const std::vector<int>& list, int wanted) {
    return wanted == -1 || list.empty() || Contains(list, wanted);
  };
  return std::any_of(benefit.begin(), benefit.end(), [&](const auto& entry) {
    return covers(entry->paramArray1, areaID) && covers(entry->paramArray2, questID) &&
           Contains(entry->paramArray4, cardID);
  });
}

std::shared_ptr<Preset> ClientData::GetPreset(int id) const {
  // Presets are filed under keys such as "id_7". A missing one is answered with a new preset that
  // isn't stored in the account.
  auto held = preset.Get("id_" + std::to_string(id));
  return held ? held : std::make_shared<Preset>(id);
}

std::shared_ptr<CampaignInfo> ClientData::GetPVPInfo(std::string_view type) const {
  return pvpInfo.Get(type);
}

std::shared_ptr<CampaignInfo> ClientData::GetWBInfo(std::string_view type) const {
  return wbInfo.Get(type);
}

std::vector<BattleEnemyData> ClientData::GetBattleList(std::string_view type) const {
  return battleList.Get(type);
}

std::shared_ptr<CampaignInfo> ClientData::GetCampaignInfo(std::string_view type, int id) const {
  // The type finds one candidate in each of the two maps, and the ID has to match as well. If both
  // match, the PVP one wins.
  for (auto campaign : {GetPVPInfo(type), GetWBInfo(type)}) {
    if (campaign && campaign->id == id) return campaign;
  }
  return nullptr;
}

std::shared_ptr<CampaignInfo> ClientData::GetPVPInfoByArea(int areaID) const {
  return FindByArea(pvpInfo, areaID);
}

std::shared_ptr<CampaignInfo> ClientData::GetCampaignInfoByArea(int areaID) const {
  return FindByArea(campaignInfo, areaID);
}

std::shared_ptr<ButtonControllerDataByServer> ClientData::GetButtonControllerData(
    std::string_view key) const {
  return buttonList.Get(key);
}

std::string ClientData::GetEventName() const {
  // An event name that isn't empty takes precedence over the profile's name. Without either, the
  // result is an empty text.
  if (myProfilePrivate && !myProfilePrivate->eventName.empty()) return myProfilePrivate->eventName;
  return myProfile ? myProfile->name : std::string();
}

std::string ClientData::GetNickName(std::string_view key) const {
  auto name = myProfilePrivate ? myProfilePrivate->nickName.Get(key) : std::string();
  // A missing nickname and an empty one are treated alike: both fall back to the event name.
  return name.empty() ? GetEventName() : name;
}

std::vector<int> ClientData::GetMyWarningTagList() const {
  // Tests whether there is a list, not whether it has entries. An empty list is returned as it is,
  // and the story tags stand in only when there is no list or no private profile.
  if (myProfilePrivate && myProfilePrivate->warningStoryTagList) {
    return *myProfilePrivate->warningStoryTagList;
  }
  return TagData::GetInstance().GetTagIDByUsage(TagData::Usage::Story);
}

std::vector<int> ClientData::GetMyProfileTagList() const {
  return myProfile ? myProfile->profileTagList : std::vector<int>();
}
