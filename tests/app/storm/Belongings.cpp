/*
 * Sets down the account as JSON texts under the server's names, once from the client's live data
 * and once from the server's record, so that two equal maps mean that both sides agree.
 * OnTheServer reads its record into the client's response type first, so the same WriteJson writes
 * both. Teams alone pass through Write, which evens out differences without meaning.
 */
#include "Belongings.h"

#include <algorithm>

#include "core/texts/LangMaintainData.h"
#include "core/texts/ReplaceAll.h"
#include "localserver/Words.h"
#include "model/ClientData.h"
#include "net/UserDataResponse.h"

namespace {
// Their order means nothing, and neither do empty places behind the last member.
std::string Write(RecordList<Team> teams) {
  std::ranges::sort(teams, {}, [](const auto& team) { return std::pair(team->type(), team->id); });
  std::string json = WriteJson(teams);
  // One round may take just one empty place from the end of a list: ["5","",""] becomes ["5",""]
  // and then ["5"]. Each replacement shortens the text, so the loop ends with the first round that
  // changes nothing.
  for (size_t before = 0; before != json.size();) {
    before = json.size();
    json = ReplaceAll(ReplaceAll(std::move(json), ",\"\"]", "]"), "[\"\"]", "[]");
  }
  return json;
}
}  // namespace

Belongings OnTheClient() {
  const ClientData& account = ClientData::instance();
  return {{"item", WriteJson(account.myItems)},
          {"itemAsset", WriteJson(account.myItemAsset)},
          {"card", WriteJson(account.myCards)},
          {"asset", WriteJson(account.myAssets)},
          {"team", Write(account.myTeams)},
          {"qualify", WriteJson(account.myQualifies)},
          {"userdata", WriteJson(account.myProfile)},
          {"myQuestProgress", WriteJson(account.myQuestProgress)},
          {"taskList", WriteJson(account.myTask)},
          {"playLogs", WriteJson(account.playLogs)},
          {"flags", WriteJson(account.flags)},
          {"giftList", WriteJson(account.giftList)},
          {"myFarming", WriteJson(account.myFarming)}};
}

Belongings OnTheServer(PlayerInStorm& player) {
  std::string record;
  player.OnServer([&](Account& account) {
    Json members = Json::Object();
    // The client's names decide what is asked of the server; their values are not used here. A
    // name added there needs its line in the list below as well.
    for (const auto& [name, json] : OnTheClient()) members.Set(name, account[name]);
    const Json language = Json::Object({{"system_language", LangMaintainData::GetLangTag()}});
    record = Spoken({player.Server(), {}, language, {}}, members).Write();
  });
  APIData::UserDataResponse read;
  if (!ReadJson(record, read)) throw std::runtime_error("the server's record cannot be read");
  // A record without teams counts as an empty list.
  return {{"item", WriteJson(read.item)},
          {"itemAsset", WriteJson(read.itemAsset)},
          {"card", WriteJson(read.card)},
          {"asset", WriteJson(read.asset)},
          {"team", Write(read.team.value_or(RecordList<Team>()))},
          {"qualify", WriteJson(read.qualify)},
          {"userdata", WriteJson(read.userdata)},
          {"myQuestProgress", WriteJson(read.myQuestProgress)},
          {"taskList", WriteJson(read.taskList)},
          {"playLogs", WriteJson(read.playLogs)},
          {"flags", WriteJson(read.flags)},
          {"giftList", WriteJson(read.giftList)},
          {"myFarming", WriteJson(read.myFarming)}};
}
