// Everything that the client asks of the game server. The catalogue below has a line for each
// request; net/Request.h says how to call them. What a request changes comes back in its reply,
// which ProcessUpdateUserData merges into the account. A screen does not do that by hand: it waits
// with Ask (ui/framework/screens/Ask.h).
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "model/social/KnightInfo.h"
#include "net/ChatType.h"
#include "net/Request.h"

class Json;
enum class KnightPosition;
struct AssetLocker;
struct Castle;
struct MopupInfomation;
struct Notify;
struct Preset;
struct Stuff;
struct Team;
struct UserInfo;
struct UserInfoPrivate;

namespace APIData {
struct Response;
struct UserDataResponse;
}  // namespace APIData

namespace ServerAPI {

// ---- Callbacks.
using callback = std::function<void()>;
using callback_json = std::function<void(const std::string& json)>;
// `errorRes` is the server's text for the player. There is a record only after a success.
using callback_process =
    std::function<void(bool isFailed, int errorCode, const std::string& errorRes,
                       const std::shared_ptr<APIData::UserDataResponse>& userDataRes)>;

// What the client itself reports in place of the server's numbers.
struct ERROR {
  static constexpr int NO_ERROR = 0;
  static constexpr int WARNING = -1;
  static constexpr int BACK_LOBBY = -2;
  static constexpr int BACK_TITLE = -3;
  static constexpr int BIND_GUEST_FAILED = -5;
  static constexpr int BIND_GUEST_SDK_FAILED = -6;
  // The request failed, its reply was empty, was no record, or could not be read.
  static constexpr int CONNECT = -10;
  static constexpr int RESULT_EMPTY = -11;
  static constexpr int RESULT_NULL = -12;
  static constexpr int RESULT_UNREADABLE = -13;
  static constexpr int NOT_ENOUGH_DEF_POINT = -20;
  static constexpr int OUT_OF_LIMIT_PLAYLOG = -21;
  static constexpr int ALREADY_TRANSFERRED = -30;
  static constexpr int CREATE_AVATAR_NAME_ERROR = -110;
};

// ---- The account's data.
// Asks for those collections, for what others have put into UserDataAdditionUpdateList, and for the
// daily ones until the day's announcement has been seen. `cb` is called once all is merged.
struct Refresh {
  // Otherwise a failure takes the player to the title.
  bool needRetryWhenFailed = false;
  // Lets the lobby show what is new.
  bool triggerLobbyThings = false;
  // Off: gives way to a refresh that is on its way already.
  bool forceRequest = true;
  bool isClientCrossDay = false;
};
bool GetUserData(std::vector<std::string> collectionList, Refresh how, callback cb = {});
// Collections that the next refresh brings along.
std::vector<std::string>& UserDataAdditionUpdateList();

// Takes a reply into ClientData and tells whoever listens. `cb` hears nothing when the server sends
// the player to the title or back to the lobby.
void ProcessUpdateUserData(const ServerResponseObject& SRO, bool triggerLobbyThings,
                           const callback_process& cb);

// ---- Replies that are no part of the account.
// Answers whether the server agreed, with the reply's text. Nothing is called when the player has
// to sign in again.
using CheckedReply = std::function<void(bool isSuccess, const std::string& json)>;
void ProcessResponse(const ServerResponseObject& response, const CheckedReply& endCB);
// Shows why a request failed. The record may be null.
void ProcessResponseFailed(const ServerResponseObject& response, const APIData::Response* record,
                           std::string_view key, callback closeCB = {});
void ProcessResponseFailed(int errorCode, const std::string& errorRes, std::string_view key,
                           callback closeCB = {});

// ---- Requests that stand in each other's way.
bool IsDoingAPI();
bool IsAPILocked(Lock name);
void SetAPILocker(Lock name, bool value);
// For a new start at the title.
void UnlockAPI();

// ---- Sources of what many requests tell.
// This device's memory of who the player is, or its user id alone.
void AddLocalIdentity(RequestParameters& parameters, const char* key);
void AddLocalUserID(RequestParameters& parameters, const char* key);
// What the portal knows of the player.
void AddPortalParameters(RequestParameters& parameters, const char*);
void AddPortalAccount(RequestParameters& parameters, const char*);
// The player's guild.
void AddKnightUID(RequestParameters& parameters, const char* key);
// What the player is about to use, and on whom (UseItemCache).
void AddUsedItems(RequestParameters& parameters, const char*);

// ---- Signing in. The replies are in net/APIData.h and net/LoginResult.h.
inline constexpr Request<> DownloadClientInfo{
    "GetClientInfo", {}, kFree, Tell::NobodySignedInElsewhere, 0.5f};
inline constexpr Request<std::string> Login{
    "Login",
    {{"userCache", AddLocalIdentity}, "loginCode", AddPortalParameters},
    kFree,
    Tell::Always};
// The avatar is a JSON object.
inline constexpr Request<std::string, std::string, Json> CreateAvatar{
    "CreateAvatar",
    {{"UID", AddLocalUserID}, "name", "eventName", "avatar"},
    "CreateAvatar",
    Tell::NobodySignedInElsewhere,
    0.5f};
// Reports that signing in through the portal has failed, with anything more that may help.
bool SDKFailedWarning(const std::string& failedAPI, const RequestParameters& extraParam,
                      callback_sro cb);

// ---- Moving an account to another device.
inline constexpr Request<> GetTransferID{"GetTransferID"};
inline constexpr Request<std::string, std::string> SetTransferPassword{"SetTransferPassword",
                                                                       {"transferID", "password"}};
inline constexpr Request<std::string, std::string> CheckTransferStatus{
    "CheckTransferStatus", {{"originSeqID", AddLocalUserID}, "transferID", "password"}};
// Without a device the one that this is.
bool UseTransferID(const std::string& transferID, const std::string* deviceID,
                   const std::string& transferPassword, callback_sro cb);
inline constexpr Request<std::string, std::string> BindDeviceID{
    "BindDeviceID", {"deviceID_old", "deviceID_new", AddPortalParameters}};

// ---- The player's profile.
inline constexpr Request<std::shared_ptr<UserInfo>, std::shared_ptr<UserInfoPrivate>> ChangeProfile{
    "ChangeProfile", {"userdata", "userdataprivate"}};
inline constexpr Request<std::shared_ptr<UserInfo>, std::shared_ptr<UserInfoPrivate>>
    ChangeProfileFirst{"ChangeProfileFirst", {"userdata", "userdataprivate"}};

// ---- The system.
// Never asked twice at once, and again until it is answered.
bool GetServerTime(callback_json cb);
// Flags are sent one after the other.
void SetFlag(const std::string& flag, callback_sro cb = {});
inline constexpr Request<std::string> UseCoupon{"UseCoupon", {"code"}, kBusy};
inline constexpr Request<Notify> SetNotifyFinish{"SetNotifyFinish", {"notify"}};
// Numbers of WebViewParam.
inline constexpr Request<int, int> GetWebviewContent{"GetWebviewContent", {"type", "state"}};
inline constexpr Request<> GetAnnouncement{"GetAnnouncement"};
// The puzzle has to close however its answer ends.
inline constexpr Request<std::string> CheckCaptcha{
    "CheckCaptcha", {"captcha"}, kFree, Tell::Always};

// ---- Cards, equipment and items.
using Numbers = std::vector<int>;
using Texts = std::vector<std::string>;
// The collection is "Card", or "Asset" for equipment.
inline constexpr Request<std::string, std::vector<AssetLocker>> LockAssets{
    "LockAssets", {"collection", "list"}, kBusy};
inline constexpr Request<std::string, int> LimitBreakCard{
    "LimitBreakCard", {"assetID", "cardType"}, kBusy};
inline constexpr Request<std::string> RareUpCard{"RareUpCard", {"assetID"}, kBusy};
// Everything else that can be done to a "card" or a piece of "equip": {} for what an action does
// not need.
//   DoAction("card", "refine", card.assetID, {}, Json::Object({{"id", skillID}}), ...)
inline constexpr Request<std::string, std::string, Json, Json, Json> DoAction{
    "DoAction", {"assetType", "action", "assetID", "targetAssetID", "json"}, kBusy};
// Sends what UseItemCache holds. The number is that of the thing picked from a choice box, else -1.
inline constexpr Request<std::string, int> UseItem{
    "UseItem", {"type", AddUsedItems, {"playerChoiceID", Unless{"-1"}}}, kBusy};
bool SetPreset(const Preset& preset, callback_sro cb);

// ---- Quests and battles. The replies are in net/BattleReplies.h.
// These two speak of the battle in BattleDataCache.
bool EnterBattle(callback_sro cb);
// Sends the same report again for as long as no answer has come.
bool ExitBattle(callback_sro cb);
bool MopUpBattle(const std::vector<MopupInfomation>& list, const std::string& type, int teamID,
                 callback_sro cb);
inline constexpr Request<> GetAreaListAndProgress{"GetAreaListAndProgress"};
inline constexpr Request<std::shared_ptr<Team>> UpdateTeam{"UpdateTeam", {"team"}};
inline constexpr Request<int> UpdateTotalCardBp{"UpdateTotalCardBp", {"totalCardBp"}};
// Refills a counter: "ap", the plays of a quest ...
bool RecoverPoint(const std::string& key, const Numbers& paramList, callback_sro cb);

// ---- Arenas and events, by their type.
inline constexpr Request<std::string> GetPVPInfo{"GetPVPInfo", {"type"}};
// Brings new opponents.
inline constexpr Request<std::string> RefreshPVPInfo{"RefreshPVPInfo", {"type"}};
inline constexpr Request<std::string> GetCampaignInfo{"GetCampaignInfo", {"type"}};
bool EnterPVP(const std::string& type, const std::string& targetUID, callback_sro cb);
// For practice; also against one of the opponent's castles, unless that is -1.
bool EnterPVP(const std::string& type, const std::string& targetUID, int castleID, bool isSimulate,
              callback_sro cb);
inline constexpr Request<std::string, int, int, bool> EnterPVE{
    "EnterPVE", {"type", "id", "questID", "isSimulate"}};
inline constexpr Request<> GetCastle{"GetCastle"};
inline constexpr Request<Castle> EditCastle{"EditCastle", {"castle"}};

// ---- Gifts and tasks.
inline constexpr Request<> GetGiftList{"GetGiftList"};
inline constexpr Request<Texts> ReceiveGifts{"ReceiveGifts", {"uuid"}, kBusy};
// "gift_log": the gifts already received.
inline constexpr Request<Texts> GetExtraData{"GetExtraData", {"types"}};
inline constexpr Request<> GetTaskList{"GetTaskList", {}, "GetTaskList"};
inline constexpr Request<Numbers> ReceiveTaskGift{"ReceiveTaskGift", {"id"}, kBusy};
// Rewards that were missed, by task.
inline constexpr Request<OrderedMap<std::string, Numbers>> RetrieveTaskGift{
    "RetrieveTaskGift", {"retrieveList"}, kBusy};

// ---- Expeditions and growth. The replies are in net/ExpeditionReplies.h.
inline constexpr Request<> GetExpedition{"GetExpedition"};
inline constexpr Request<int, Texts> StartExpedition{"StartExpedition", {"id", "assetIDs"}};
inline constexpr Request<Numbers, bool> SettleExpedition{"SettleExpedition",
                                                         {"idList", "isContinue"}};
// The one on which the main quest sends the player.
bool SettleExpeditionFormMainQuest(callback_sro cb);
using Levels = OrderedMap<std::string, int>;
inline constexpr Request<OrderedMap<std::string, Levels>> UpgradeExpeditionCollection{
    "UpgradeExpeditionCollection", {"areaAbilityUpgradeObject"}};
inline constexpr Request<Levels> UpgradeTeamTraining{"UpgradeTeamTraining",
                                                     {"abilityUpgradeObject"}};
inline constexpr Request<> ResetYggdrasill{"ResetYggdrasill"};
inline constexpr Request<Numbers> UpgradeYggdrasill{"UpgradeYggdrasill", {"yggdrasillIDs"}};
// With the kind of change: 0 learns, 1 forgets; a guild forgets all at once, -1.
inline constexpr Request<int, int> ChangeGuildSkill{
    "ChangeGuildSkill", {"changeType", "skillID"}, kBusy};
inline constexpr Request<int, int> ChangeKnightSkill{
    "ChangeKnightSkill", {"changeType", "skillID"}, kBusy};

// ---- The farm.
inline constexpr Request<Numbers> FarmingReceive{"FarmingReceive", {"slotIDList"}};
inline constexpr Request<int, int> FarmingSpeedUp{"FarmingSpeedUp", {"slotID", "speedUpItemID"}};
inline constexpr Request<int, int> FarmingPlanting{"FarmingPlanting", {"slotID", "seedID"}};
inline constexpr Request<std::vector<Stuff>> FarmingCrafting{"FarmingCrafting", {"stuffs"}};
inline constexpr Request<> FarmingCraftingLog{"FarmingCraftingLog"};

// ---- Gachas and shops. Histories are in net/LogResult.h.
// All gachas where none is named.
inline constexpr Request<Numbers> GetGachaList{"GetGachaList", {{"gachaIDs", Unless{"[]"}}}};
bool Gacha(RequestParameters param, callback_sro cb);
// Puts the gachas behind items into the account before it answers whether that has worked.
using callback_gacha = std::function<void(ServerResponseObject& response, bool isSuccess)>;
bool GetGachaBoxList(callback_gacha cb, const Numbers& gachaIDs = {});
inline constexpr Request<> GetCommerceData{"GetCommerceData"};
inline constexpr Request<> GetShopList{"GetShopList"};
inline constexpr Request<int, int, int> BuyGoods{"BuyGoods", {"shopID", "id", "quantity"}, kBusy};
// With the "id" and the "quantity" of each.
inline constexpr Request<int, std::vector<OrderedMap<std::string, int>>> BuyMultiGoods{
    "BuyGoods", {"shopID", "items"}, kBusy};
// The token names the pack; the same one serves both requests.
inline constexpr Request<std::string> CashierPreCheck{"CashierPreCheck", {"verify"}};
inline constexpr Request<std::string> CashierForNotRealMoney{
    "CashierForNotRealMoney", {"verify"}, kBusy, Tell::NobodySignedInElsewhere};
// "gacha" for draws, "stuff" for a currency.
inline constexpr Request<std::string, Numbers, Json> QueryLog{
    "QueryLog", {"action", "ids", "json"}, kBusy};

// ---- Other players. Lists go by the names of SocialListType.
inline constexpr Request<Texts> GetFriendList{"GetFriendList", {"type"}};
inline constexpr Request<std::string, std::string> DeleteFriend{"DeleteFriend",
                                                                {"targetUID", "type"}};
inline constexpr Request<std::string> SearchFriend{"SearchFriend", {"searchContent"}};
inline constexpr Request<std::string, std::string, std::string> AddFriend{
    "AddFriend", {"targetUID", "applyMsg", "type"}};
inline constexpr Request<Texts> SendFriendsGift{"SendFriendsGift", {"targetUIDs"}};
// Without a message it only brings what others have written.
bool UpdateChat(ChatType type, ChatTag tag, const std::string& uid, const std::string& msg,
                callback_sro cb);
inline constexpr Request<std::string, int, bool> GetRankingList{"GetRankingList",
                                                                {"type", "id", "isPlayer"}};

// ---- Guilds: finding one.
inline constexpr Request<> GetRecommandOfKnightList{"GetRecommandOfKnightList"};
inline constexpr Request<> GetInvitationOfKnightList{"GetInvitationOfKnightList"};
inline constexpr Request<> GetApplyOfKnightList{"GetApplyOfKnightList",
                                                {{"knightUID", AddKnightUID}}};
// By ids, which may be none, or by name; `None` stands for any mode or policy.
inline constexpr Request<std::shared_ptr<Texts>, std::string, KnightInfo::Recruit::Mode,
                         KnightInfo::Recruit::Policy>
    SearchKnight{"SearchKnight",
                 {"knightUID", "name", {"mode", Unless{"-1"}}, {"policy", Unless{"-1"}}}};
inline constexpr Request<std::string, bool> ReplyInvitationOfKnight{"ReplyInvitationOfKnight",
                                                                    {"knightUID", "agree"}};
inline constexpr Request<std::string, std::string> SendKnightApply{"SendKnightApply",
                                                                   {"knightUID", "applyMsg"}};
inline constexpr Request<std::string> CancelKnightApply{"CancelKnightApply", {"knightUID"}};
inline constexpr Request<std::string, KnightInfo::Recruit, KnightInfo::Flag, std::string>
    CreateKnight{"CreateKnight", {"name", "recruitment", "flag", "bulletinBoard"}};

// ---- Guilds: the player's own.
inline constexpr Request<> GetMyKnightInfo{"GetMyKnightInfo", {{"knightUID", AddKnightUID}}};
inline constexpr Request<std::string> SendKnightInvitation{
    "SendKnightInvitation",
    {{"inviterUID", AddLocalUserID}, "inviteeUID", {"knightUID", AddKnightUID}}};
inline constexpr Request<Texts> CancelKnightInvitation{
    "CancelKnightInvitation", {{"knightUID", AddKnightUID}, "inviteeUIDs"}};
inline constexpr Request<> GetKnightApplyAndInvitationOfPlayers{
    "GetKnightApplyAndInvitationOfPlayers", {{"knightUID", AddKnightUID}}};
inline constexpr Request<Texts, bool> ReplyApplyOfKnight{
    "ReplyApplyOfKnight", {"senderUIDs", "agree", {"knightUID", AddKnightUID}}};
inline constexpr Request<Texts> KickOutFromKnight{"KickOutFromKnight",
                                                  {"kickedUIDs", {"knightUID", AddKnightUID}}};
inline constexpr Request<> LeaveKnight{"LeaveKnight", {{"knightUID", AddKnightUID}}};
inline constexpr Request<> DonateKnight{"DonateKnight", {}, kFree, Tell::Always};
inline constexpr Request<Texts, KnightPosition> ChangePositionOfKnight{
    "ChangePositionOfKnight", {"changedUIDs", {"knightUID", AddKnightUID}, "knightPosition"}};
// Sends only what is given and new.
bool ChangeRecruitmentOfKnight(const std::optional<KnightInfo::Recruit>& recruit,
                               const std::optional<KnightInfo::Flag>& flag,
                               const std::string& bulletinBoard, callback_sro cb);
inline constexpr Request<> GetActionLogOfKnight{"GetActionLogOfKnight",
                                                {{"knightUID", AddKnightUID}}};

// ---- The casino. The replies are in net/CasinoData.h.
inline constexpr Request<std::string> GetCasinoData{"GetCasinoData", {"type"}, kBusy};
// The bets stand on the sums of the "Dice" or on the runners of a "Race"; other games have none.
using Bets = std::optional<OrderedMap<std::string, int>>;
bool GetCasinoResult(const std::string& type, const Bets& dice_card, callback_sro cb);

}  // namespace ServerAPI
