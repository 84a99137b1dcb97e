// Requests whose parameters a line of the catalogue cannot say.
#include "core/settings/ConfigIntData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/social/KnightInfo.h"
#include "model/things/Preset.h"
#include "model/things/UseItemCache.h"
#include "net/ServerAPI.h"

namespace ServerAPI {

// Fills one parameter from the player's own profile instead of from an argument. Without a profile
// the key is still added, with an empty text.
void AddKnightUID(RequestParameters& parameters, const char* key) {
  const auto& profile = ClientData::instance().myProfile;
  parameters.Add(key, profile ? profile->knightUID : std::string());
}

// Ignores the key it is given, because it writes two parameters under fixed names, both read from
// the shared cache at the time of the call.
void AddUsedItems(RequestParameters& parameters, const char*) {
  parameters.Add("stuffs", UseItemCache::instance().stuffs);
  parameters.Add("assetID", UseItemCache::instance().assetID);
}

bool SetPreset(const Preset& preset, callback_sro cb) {
  // The text in Unless is the JSON form of an empty name, quotation marks included.
  constexpr Request<int, std::string, OrderedMap<std::string, std::string>> kRequest{
      "SetPreset", {"id", {"name", Unless{"\"\""}}, "reference"}, kBusy};
  return kRequest(preset.id, preset.name, preset.reference, std::move(cb));
}

bool RecoverPoint(const std::string& key, const Numbers& paramList, callback_sro cb) {
  constexpr Request<std::string, std::unique_ptr<Numbers>> kRequest{
      "RecoverPoint", {"key", "paramList"}, kBusy};
  // An empty list goes out as a null pointer, any other as a copy of its own.
  return kRequest(key, paramList.empty() ? nullptr : std::make_unique<Numbers>(paramList),
                  std::move(cb));
}

bool EnterPVP(const std::string& type, const std::string& targetUID, callback_sro cb) {
  // Passes -1 for no castle, as this is not a simulation.
  return EnterPVP(type, targetUID, -1, false, std::move(cb));
}

bool EnterPVP(const std::string& type, const std::string& targetUID, int castleID, bool isSimulate,
              callback_sro cb) {
  constexpr Request<std::string, std::string, bool, int> kRequest{
      "EnterPVP", {"type", "targetUID", "isSimulate", {"castleID", Unless{"-1"}}}};
  // The castle counts in a simulation alone: castleID 7 with isSimulate false is passed as -1, the
  // value that Unless names, and with true as 7. The request takes isSimulate before castleID, the
  // other way round from the signature; as bool and int convert into each other, a swap would
  // still compile.
  return kRequest(type, targetUID, isSimulate, isSimulate ? castleID : -1, std::move(cb));
}

bool SettleExpeditionFormMainQuest(callback_sro cb) {
  int id = ConfigIntData::GetInstance().GetConfig("1_forceGoExpeditionID");
  return SettleExpedition({id}, true, std::move(cb));
}

bool Gacha(RequestParameters param, callback_sro cb) {
  // The caller brings the parameters complete, so there is a bare kind here and no list of names.
  constexpr RequestKind kKind{.endpoint = "Gacha", .lock = kBusy};
  return Send(kKind, std::move(param), std::move(cb));
}

bool UpdateChat(ChatType type, ChatTag tag, const std::string& uid, const std::string& msg,
                callback_sro cb) {
  constexpr Request<int, std::string, std::string, std::string, std::string> kRequest{
      "UpdateChat", {"talkID", "chatType", "target", "msg", "tag"}};
  // The talkID is looked up under a key made of both type and uid. Type and tag travel as their
  // names, not as numbers.
  return kRequest(ClientData::instance().talkID.Get(GetTalkIDKey(type, uid)),
                  std::string(NameOf(type)), uid, msg, std::string(NameOf(tag)), std::move(cb));
}

bool ChangeRecruitmentOfKnight(const std::optional<KnightInfo::Recruit>& recruit,
                               const std::optional<KnightInfo::Flag>& flag,
                               const std::string& bulletinBoard, callback_sro cb) {
  // Four names but three types: AddKnightUID gets the first value by itself, so the call below
  // passes no argument for it.
  constexpr Request<std::optional<KnightInfo::Recruit>, std::optional<KnightInfo::Flag>,
                    std::optional<std::string>>
      kRequest{"ChangeRecruitmentOfKnight",
               {{"knightUID", AddKnightUID}, "recruitment", "flag", "bulletinBoard"}};
  const auto& knight = ClientData::instance().myKnightInfo;
  std::optional<std::string> notice = bulletinBoard;
  // A notice that has not changed is dropped: with "Hi" on the board, "Hi" becomes no value, while
  // an empty text stays a value of its own. If the knight's data is not there, nothing can be
  // compared and the text is kept.
  if (knight && knight->bulletinBoard == bulletinBoard) notice.reset();
  return kRequest(recruit, flag, notice, std::move(cb));
}

bool GetCasinoResult(const std::string& type, const Bets& dice_card, callback_sro cb) {
  constexpr Request<std::string, Bets, Bets> kRequest{
      "GetCasinoResult", {"type", "dice", "cardList"}, kBusy};
  // One set of bets serves two parameters, chosen by type: "Dice" fills dice, "Race" fills
  // cardList, and the other one gets empty Bets. Any other type leaves both empty.
  return kRequest(type, type == "Dice" ? dice_card : Bets(), type == "Race" ? dice_card : Bets(),
                  std::move(cb));
}

}  // namespace ServerAPI
