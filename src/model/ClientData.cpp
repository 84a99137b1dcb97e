/*
 * Holds the one account record of the process, ties it to the event bus and applies local changes
 * to it. A refreshed account triggers CalculateTotalCardBp; the new total comes back as a second
 * event and goes to the server if the profile has another number. Crafting logs and expeditions
 * are merged into the lists here, while the chosen team and guild skill are kept through
 * ClientConfig. Constructing the record clears the bus, so other listeners have to register
 * afterwards.
 */
#include "model/ClientData.h"

#include <algorithm>

#include "core/files/LocalFileHandler.h"
#include "core/scenes/EventNote.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/device/Device.h"
#include "engine/values/SteadyClock.h"
#include "masterdata/FlagTime.h"
#include "masterdata/TaskProgress.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Item.h"
#include "model/HintManager.h"
#include "model/Ports.h"
#include "model/account/FlagTimeData.h"
#include "model/account/LocalDataCacheObject.h"
#include "model/account/PlayLog.h"
#include "model/account/UserInfo.h"
#include "model/battle/BattleEnemyData.h"
#include "model/features/Expedition.h"
#include "model/features/FarmingCraftingLog.h"
#include "model/shop/GachaInfo.h"
#include "model/things/Qualify.h"

namespace {
using EventNote::EventName;
using EventNote::IEventData;

// GetTeamStatus and UpdateTeam have to pass the same name, or a stored choice would not be found
// again.
constexpr char kTeamStatusFile[] = "teamTypeIndex";
constexpr char kLastGuildSkill[] = "last_used_guild_skill";

// Codes -11 and -10 have captions of their own; otherwise the server's text is shown, and the
// message stays empty if there is none.
void ReportFailedBattlePower(int errorCode, const std::string& errorRes) {
  std::string message;
  if (errorCode == -11) {
    message = Caption::Get("error_resultEmpty");
  } else if (errorCode == -10) {
    message = Caption::Get("error_connect");
  } else if (!errorRes.empty()) {
    message = "\n" + errorRes;
  }
  // The server refuses the number for now; the player can do nothing about it.
  if (errorRes.find("60001") != std::string::npos) return LogError("[TODO] " + message);
  ModelPorts::Current().showMessage(Caption::Get("uipop_system"), message);
}

// The account has been refreshed.
void HandleProcessUpdateUserDataFinishCallback(const IEventData*) {
  ClientData::instance().CalculateTotalCardBp();
}

void HandleUpdateLocalTotalCardBpCallback(const IEventData* data) {
  auto change = dynamic_cast<const EventNote::UpdateLocalTotalCardBpEventData*>(data);
  const auto& profile = ClientData::instance().myProfile;
  // An event of another type makes the cast null and is dropped. An equal total needs no request:
  // with 5000 in the profile, 5000 sends nothing and 5200 is sent.
  if (!change || !profile || profile->totalCardBp == change->newBp) return;
  ModelPorts::Current().updateTotalCardBp(
      change->newBp, [](bool isFailed, int errorCode, const std::string& errorRes) {
        if (isFailed) ReportFailedBattlePower(errorCode, errorRes);
      });
}

// Replaces a value that is too low by the fallback instead of raising it to the limit: with lowest
// 1 and fallback 20, 0 gives 20 and 1 stays 1.
int ConfigAtLeast(int lowest, std::string_view key, int fallback) {
  int value = ConfigIntData::GetInstance().GetConfig(key);
  return value < lowest ? fallback : value;
}
}  // namespace

ClientData& ClientData::instance() { return Singleton<ClientData>(); }

// Building the temporary clears the bus and registers both handlers anew. They are free functions
// that ask instance(), so they do not depend on the temporary, and the assignment leaves the
// record at its address.
void ClientData::Reset() { instance() = ClientData(); }

ClientData::ClientData() {
  EventNote::EventNote::ClearAllEvent();
  EventNote::EventNote::RegisterEvent(
      EventName::ProcessUpdateUserDataFinish,
      EventNote::Handler<&HandleProcessUpdateUserDataFinishCallback>());
  EventNote::EventNote::RegisterEvent(EventName::UpdateLocalTotalCardBp,
                                      EventNote::Handler<&HandleUpdateLocalTotalCardBpCallback>());
}
// Defaulted here because the header only forward-declares the element types of several vectors,
// which must be complete to be destroyed or moved.
ClientData::~ClientData() = default;
ClientData::ClientData(ClientData&&) noexcept = default;
ClientData& ClientData::operator=(ClientData&&) noexcept = default;

bool ClientData::NeedUpdate(std::string_view key, int64_t last) const {
  const int64_t* updated = updateTime.Find(key);
  // A key without a recorded time counts as new; equal ticks do not.
  return !updated || *updated > last;
}

void ClientData::UpdateLocalDataCache(std::string UID, std::string pID, std::string deviceID) {
  if (!myLocalDataCache) myLocalDataCache = std::make_shared<LocalDataCacheObject>();
  myLocalDataCache->seqID = std::move(UID);
  myLocalDataCache->publicID = std::move(pID);
  myLocalDataCache->deviceID = deviceID.empty() ? Device::Current().ID() : std::move(deviceID);
  LocalFileHandler::instance().TrySave(WriteJson(*myLocalDataCache),
                                       LOCAL_CACHE_FILE_NAME_USER_DATA, true);
}

int ClientData::GetTeamStatus(std::string_view teamType) {
  return ClientConfig::CustomGet(teamStatus_, kTeamStatusFile, teamType);
}

void ClientData::UpdateTeam(std::string_view teamType, int selectID) {
  ClientConfig::CustomSet(teamStatus_, kTeamStatusFile, teamType, selectID);
}

int ClientData::GetCurrentCombatGuildSkill(const UserInfo* profile) const {
  if (!profile) profile = myProfile.get();
  if (!profile) return 0;
  // The stored choice may not be learned by this profile, so it is checked; the first guild skill
  // stands in, or 0 without any.
  int last = ClientConfig::Get<int>(kLastGuildSkill);
  if (profile->IsLearnedGuildSkill(last)) return last;
  return profile->guildSkills.empty() ? 0 : profile->guildSkills.front();
}

void ClientData::SetCurrentCombatGuildSkill(int id) {
  // Stored even when the skill is not learned, whereas `combatGuildSkills` takes only a learned
  // one.
  ClientConfig::Set(kLastGuildSkill, id);
  if (myProfile && myProfile->IsLearnedGuildSkill(id)) combatGuildSkills = id;
}

void ClientData::AddFarmingCraftingLog(FarmingCraftingLog logData) {
  // New entries go to the front because the trimming cuts from the end. It runs before the event,
  // so listeners find the shortened list.
  farmingCraftingLogs.insert(farmingCraftingLogs.begin(), std::move(logData));
  CheckFarmingCraftingLength();
  EventNote::EventNote::TriggerEvent(EventName::UpdateFarmingCraftingLogs,
                                     EventNote::UpdateFarmingCraftingLogsEventData());
}

void ClientData::UpdateFarmingCraftingLogs(std::vector<FarmingCraftingLog> logList) {
  farmingCraftingLogs = std::move(logList);
  CheckFarmingCraftingLength();
  EventNote::EventNote::TriggerEvent(EventName::UpdateFarmingCraftingLogs,
                                     EventNote::UpdateFarmingCraftingLogsEventData());
}

void ClientData::CheckFarmingCraftingLength() {
  // The lower limit of 1 also keeps a negative setting from becoming a huge size_t. With a limit
  // of 20, a list of 25 loses its last five.
  size_t most = ConfigAtLeast(1, "2_lobby_farmingCrafting_log_amount", 20);
  if (farmingCraftingLogs.size() > most) farmingCraftingLogs.resize(most);
}

void ClientData::UpdateExpeditionList(const RecordList<Expedition>& list, int64_t updateTicks) {
  for (const auto& news : list) {
    // Copy both tests and updates: it answers true once the held record has taken the news over,
    // which ends the search. Held records stay in place, so pointers to them see the new values.
    bool isHeld = std::any_of(myExpedition.begin(), myExpedition.end(),
                              [&news](const auto& held) { return held->Copy(*news); });
    if (!isHeld) myExpedition.push_back(news);
  }
  SetUpdateTime("Expedition", updateTicks == -1 ? SteadyClock::Now().Ticks() : updateTicks);
}

void ClientData::UpdateHint(const std::vector<HintType>& updateList) {
  HintManager::GetInstance().UpdateHint(updateList);
}

void ClientData::AddHintKey(std::string_view key, int addValue) {
  if (!key.empty()) myHints[key] += addValue;
}

void ClientData::UpdateHintKey(std::string_view key, int value) {
  if (!key.empty()) myHints[key] = value;
}

// A configured 0 is valid here and in the two conditions below; only a negative number gives way
// to the fallback.
int ClientData::cardPerRareProvideGuildPoint() {
  return ConfigAtLeast(0, "2_rareUp_addGuildPoint_perRare", 10);
}

int ClientData::cardRareUpCondition_kizunaLv() {
  return ConfigAtLeast(0, "2_rareUp_condition_kizunaLv", 50);
}

int ClientData::cardRareUpCondition_progress() {
  return ConfigAtLeast(0, "2_rareUp_condition_questIDsuffix", 50);
}
