// Every function of the game server, called by the client as its screens do. A request that is new
// gets a line here; where its reply has a record of its own, that gets one too.
#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "battle/rules/BattleDataCache.h"
#include "battle/session/EventAPI.h"
#include "core/texts/ReplaceAll.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/packages/BuiltInContent.h"
#include "features/cards/CardAPI.h"
#include "features/equipment/EquipmentAPI.h"
#include "features/events/casino/CasinoAPI.h"
#include "features/events/tasks/TaskAPI.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/gacha_shop/draw/GachaAPI.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "features/quests/QuestAPI.h"
#include "features/social/SocialAPI.h"
#include "features/social/gifts/GiftAPI.h"
#include "features/social/guild/GuildAPI.h"
#include "lobby/LobbyAPI.h"
#include "localserver/Account.h"
#include "localserver/Handler.h"
#include "localserver/ServerTime.h"
#include "masterdata/KnightPosition.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "model/account/Notify.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "model/battle/Team.h"
#include "model/social/Castle.h"
#include "model/things/AssetLocker.h"
#include "model/things/Log_Gacha.h"
#include "model/things/Preset.h"
#include "model/things/UseItemCache.h"
#include "net/AccountAPI.h"
#include "net/BattleAPI.h"
#include "net/BattleReplies.h"
#include "net/CasinoData.h"
#include "net/ExpeditionReplies.h"
#include "net/LogResult.h"
#include "net/LoginResult.h"
#include "net/NetTest.h"
#include "net/ServerAPI.h"
#include "net/SignInAPI.h"
#include "net/UserDataResponse.h"
#include "settings/SettingsAPI.h"

namespace {
namespace API = ServerAPI;
using API::callback_sro;
using API::Numbers;
using API::Texts;

// A captain who can afford everything and knows every quest.
class RichCaptain : public NetTest {
 protected:
  // The requests below are expected to succeed, so the captain is made rich straight in the
  // server's account U1 before the test body starts. Doing this by requests would already use what
  // is to be tested.
  RichCaptain() {
    server->ChangeAccount("U1", [](Account& captain) {
      captain["userdata"].Set("experience", 1000);  // enough to found a guild
      // One entry for each row of the item table, a million of each. The list then replaces
      // whatever the account held, so no step has to know what another one spends.
      Json items = Json::Array();
      for (const Json& item : captain.Data()["tables/Item"].Items()) {
        items.Add(Json::Object({{"id", item["id"]}, {"amount", 1'000'000}}));
      }
      captain["item"] = items;
      // Far enough for a higher rank, her potential and an awakening.
      Json& card = captain.Get("card", "assetID", "card-1");
      // How much experience 40 takes depends on the curve that the card's own master data names,
      // so it is looked up there and not written down as a number.
      const int curve = captain.Data().Thing(card["id"].ToInt())["expCurve"].ToInt();
      card.Set("experience", captain.Data().ExperienceOf(curve, 40));
      card.Member("attribute").Set("kizuna", 3000);
      for (const Json& area : captain.Data()["tables/Map/BattleArea"].Items()) {
        captain.WinQuests(area["id"].ToInt(), 999);
      }
    });
  }

  // All that the server keeps of the captain, but for what reading itself fills.
  std::string Kept() {
    // ChangeAccount serves for reading here: it hands over the captain, whose stored record is
    // then gone through member by member, and nothing is set on her.
    Json kept = Json::Object();
    server->ChangeAccount("U1", [&](Account& captain) {
      for (const auto& [member, value] :
           captain.Server().Records().Edit("accounts", "U1").Entries()) {
        // A member that is null counts the same as one that is missing. So a request that merely
        // leaves a null behind is not taken for a change.
        if (!value.IsNull()) kept.Set(member, value);
      }
    });
    // These members are left out of the comparison made around a query. If reading comes to fill
    // another one, it has to be added here, or the query that fills it fails the test.
    for (const char* filled : {"taskList", "hints", "_visited", "_opponents", "_ranking"}) {
      kept.Remove(filled);
    }
    // Only the search results go; the other lists under "_friends" stay, so a query that changed a
    // friendship would still be noticed.
    kept.Member("_friends").Remove("searchlist");
    // As text the two states can be compared with EXPECT_EQ, and a failure shows where they
    // differ.
    return kept.WritePretty();
  }
};

// One request to try out. The endpoint is the path under which the server is asked what arrived,
// and the key into kRecords. The call sends the request and has to pass a response to cb, since
// the checks are made on that. With onlyReads set, the account kept by the server is compared
// before and after.
struct Step {
  const char* endpoint;
  std::function<void(callback_sro cb)> call;
  bool onlyReads = false;
};

// Tells by the type of the request whether it is a Query, so that nobody has to mark it in the
// list. Overload resolution prefers this template for an API::Query, as it is more specialized
// than the one below.
template <typename... Arguments>
constexpr bool IsQuery(const API::Query<Arguments...>&) {
  return true;
}
// Takes whatever is not itself a Query. A type derived from Query would end up here too, because
// it matches const auto& exactly and the other overload only through its base.
constexpr bool IsQuery(const auto&) { return false; }

// Makes a step from a request object of the API. The request is a template argument, so its
// endpoint and the question whether it only reads come from the object itself and cannot disagree
// with what is sent.
template <const auto& kRequest, typename... Arguments>
Step Asking(Arguments... arguments) {
  // The arguments are captured by copy because the step is run long after Asking has returned.
  // They keep the type they were written with, "code" for instance stays a const char*, and are
  // converted when the request is called. A shared pointer is copied as a pointer, so the step
  // sees the same object.
  return {kRequest.Kind().endpoint, [=](callback_sro cb) { kRequest(arguments..., cb); },
          IsQuery(kRequest)};
}

// A step for DoAction, with target and json left empty unless given. The steps made this way share
// one endpoint; type and action tell them apart.
Step Do(const char* type, const char* action, Json assetID, Json target = {}, Json json = {}) {
  return Asking<API::DoAction>(type, action, assetID, target, json);
}

// For requests that tell something else than how they have ended.
void Succeed(const callback_sro& cb, std::string reply = "{}") {
  // Builds the successful response that such a request does not hand out itself, so that the loop
  // of the test can treat each step alike. Without a reply given, "{}" has no members that could
  // count as unread.
  ServerResponseObject response;
  response.IsFailed = false;
  response.Result = std::move(reply);
  cb(response);
}

// ---- What the client makes of a reply.

template <typename Record>
Json ReadAs(const std::string& reply) {
  // Reads the reply into the record and writes the record out again. What the record has no member
  // for gets lost on the way, so the result shows which parts of the reply the client takes in.
  Record record;
  ReadJson(reply, record);
  return Json::Parse(WriteJson(record));
}

// The records of replies that tell more than the account's own.
const std::map<std::string_view, Json (*)(const std::string& reply)> kRecords = {
    {"GetClientInfo", ReadAs<APIData::ClientInfo>},
    {"Login", ReadAs<APIData::LoginResult>},
    {"CreateAvatar", ReadAs<APIData::LoginResult>},
    {"SDKFailedWarning", ReadAs<APIData::SDKFailedWarningResult>},
    {"GetTransferID", ReadAs<APIData::GetTraansferResult>},
    {"SetTransferPassword", ReadAs<APIData::UseTransferResult>},
    {"UseTransferID", ReadAs<APIData::UseTransferResult>},
    {"CheckCaptcha", ReadAs<APIData::CaptchaResult>},
    {"GetWebviewContent", ReadAs<APIData::WebviewContentResult>},
    {"GetAnnouncement", ReadAs<APIData::WebviewContentResult>},
    {"GetAreaListAndProgress", ReadAs<APIData::AreaListAndProgress>},
    {"UpdateTeam", ReadAs<APIData::UpdateTeamResult>},
    {"EnterBattle", ReadAs<APIData::EnterBattleResult>},
    {"ExitBattle", ReadAs<APIData::ExitBattleResult>},
    {"MopUpBattle", ReadAs<APIData::ExitBattleResult>},
    {"EnterPVP", ReadAs<APIData::OverwriteMapResult>},
    {"EnterPVE", ReadAs<APIData::OverwriteMapResult>},
    {"ReceiveTaskGift", ReadAs<APIData::EnterBattleResult>},
    {"RetrieveTaskGift", ReadAs<APIData::EnterBattleResult>},
    {"GetExpedition", ReadAs<APIData::GetExpeditionResult>},
    {"StartExpedition", ReadAs<APIData::StartExpeditionResult>},
    {"SettleExpedition", ReadAs<APIData::StartExpeditionResult>},
    {"RecoverPoint", ReadAs<APIData::StartExpeditionResult>},
    {"FarmingCrafting", ReadAs<APIData::FarmingCraftingResult>},
    {"FarmingCraftingLog", ReadAs<APIData::LogResult<FarmingCraftingLog>>},
    {"Gacha", ReadAs<APIData::GachaResult>},
    {"QueryLog", ReadAs<APIData::LogResult<Log_Gacha>>},
    {"CashierForNotRealMoney", ReadAs<APIData::ExitBattleResult>},
    {"GetCasinoData", ReadAs<APIData::GetCasinoData_dice>},
    {"GetCasinoResult", ReadAs<APIData::GetCasinoResult>},
};

// Adds the members for which the record has no place, each with its way from the top. What begins
// with an underscore is the server's own.
void FindUnread(const Json& told, const Json& read, const std::string& way,
                std::set<std::string>& unread) {
  // Entries of a list are paired by their index but keep the way of the list, without the index.
  // If "x" is unread in each entry of "list" in a reply of "Gacha", the set holds "Gacha.list.x"
  // once.
  for (size_t i = 0; i < told.Items().size(); ++i) {
    FindUnread(told.At(i), read.At(i), way, unread);
  }
  for (const auto& [key, value] : told.Entries()) {
    // Whatever lies below such a member is skipped along with it, as the walk does not go into it.
    if (key.starts_with('_')) continue;
    // What counts is that the record has a member of this name. Its value is not compared, only
    // searched further for members of its own.
    const Json* place = read.Find(key);
    // A missing member is noted without going deeper, so one entry stands for all that it
    // contains. The cast to void is needed because both branches of the conditional must have the
    // same type, and insert returns a pair.
    place ? FindUnread(value, *place, way + "." + key, unread)
          : void(unread.insert(way + "." + key));
  }
}

// Gives the members of a reply that the client has no place for. A reply may carry parts of the
// account besides its own content, so it is read both as a UserDataResponse and, if the endpoint
// has one, as its record in kRecords.
std::set<std::string> FindUnread(const char* endpoint, const std::string& reply) {
  Json read = ReadAs<APIData::UserDataResponse>(reply);
  const auto record = kRecords.find(endpoint);
  if (record != kRecords.end()) {
    const Json more = record->second(reply);
    // The two readings are joined at the top level. Where both know a member, the one from the
    // endpoint's own record replaces the other whole, and its shape is what the reply is held
    // against.
    for (const auto& [key, value] : more.Entries()) read.Set(key, value);
  }
  std::set<std::string> unread;
  // The way begins with the endpoint, so that a failure names the request as well as the member.
  FindUnread(Json::Parse(reply), read, endpoint, unread);
  return unread;
}

// ---- What the server makes of a request.

// The members that no line of the local server's code names, but for those that it can do without.
std::set<std::string> FindUnused(const Json& told) {
  // Read once, on the first call, and kept for the later ones. The path is relative: the test has
  // to run in the directory that contains "localserver", or the iterator throws.
  static const std::string code = [] {
    std::string all;
    for (const auto& file : std::filesystem::recursive_directory_iterator("localserver")) {
      // The iterator yields the subdirectories as well as the files. What gives no content adds an
      // empty text and does not stop the search.
      all += ReadFile(file.path().string()).value_or("");
    }
    return all;
  }();
  std::set<std::string> unused;
  for (const auto& [key, value] : told.Entries()) {
    // The quotes belong to what is searched for, so "UID" is not found just because "knightUID"
    // occurs. A name counts as used wherever it stands in quotes in the code. Only the members at
    // the top of the request are looked up, not those nested in them.
    if (code.find('"' + key + '"') == code.npos) unused.insert(key);
  }
  for (const char* needless :
       {"device_platform", "device_os", "game_version", "originSeqID", "loginCode", "failedAPI",
        "thirdPartyData_user_id", "thirdPartyData_isBound", "thirdPartyData_token", "inviterUID",
        "isClientCrossDay", "battleTime", "battleTurn"}) {
    unused.erase(needless);
  }
  return unused;
}

// Fills in the battle that EnterBattle and ExitBattle take from the static BattleDataCache, as
// they have no parameters for it. Clearing comes first, since it would otherwise undo what is set
// here. The ExitBattle step does not prepare anything and relies on what the EnterBattle step has
// left.
void PrepareQuest() {
  BattleDataCache::ClearSetting();
  BattleDataCache::areaID = 90000;
  BattleDataCache::questID = 1;
  BattleDataCache::result = BATTLE_RESULT::WIN;
  BattleDataCache::starType = {0, 1};
}
}  // namespace

// Sends the steps one after the other as the same captain, and their order matters. The transfer
// ID is fetched before it is used, a battle is entered before it is left, and a guild is founded
// before its applicants are answered. A new step has to stand where the account is in the state it
// needs.
TEST_F(RichCaptain, GetsASoundAnswerToEverythingThatCanBeAsked) {
  // Captured by reference below, because it is still empty while the list is built and gets its
  // value only when the GetTransferID step runs.
  std::string transferID;
  auto me = std::make_shared<UserInfo>("Ann", 2, 3, Gender::FEMALE, 1, 1);
  auto team = std::make_shared<Team>(1, Texts{"card-1", "", "", ""}, Texts{"", "", "", ""});
  team->SetType("normal");
  const Json avatar =
      Json::Object({{"birthMonth", 2}, {"birthDay", 3}, {"hairID", 1}, {"faceID", 1}});
  const Json screw = Json::Object({{"customize_times", 1}});

  // The whole list is built before the first request goes out. What depends on an earlier reply,
  // or has to be put into shared state just before sending, therefore belongs inside a lambda and
  // not among the arguments of Asking.
  const std::vector<Step> steps = {
      // ---- Signing in.
      Asking<API::DownloadClientInfo>(),
      {"GetServerTime",
       [](auto cb) { API::GetServerTime([cb](const std::string& json) { Succeed(cb, json); }); }},
      Asking<API::Login>("code"),
      Asking<API::CreateAvatar>("Ann", "Cap", avatar),
      {"SDKFailedWarning", [](auto cb) { API::SDKFailedWarning("Login", {}, cb); }},
      {"GetTransferID",
       [&](auto cb) {
         API::GetTransferID([&, cb](ServerResponseObject& response) {
           // Stored before the response is passed on, so that the three steps that follow find it.
           transferID = Json::Parse(response.Result)["transferID"].ToText();
           cb(response);
         });
       }},
      {"SetTransferPassword",
       [&](auto cb) { API::SetTransferPassword(transferID, "secret", cb); }},
      {"CheckTransferStatus",
       [&](auto cb) { API::CheckTransferStatus(transferID, "secret", cb); }},
      {"UseTransferID",
       [&](auto cb) { API::UseTransferID(transferID, nullptr, "secret", cb); }},
      {"BindDeviceID",
       [](auto cb) { API::BindDeviceID(Device::Current().ID(), std::string("other"), cb); }},
      Asking<API::ChangeProfile>(me, nullptr),
      Asking<API::ChangeProfileFirst>(me, std::make_shared<UserInfoPrivate>()),
      Asking<API::CheckCaptcha>("120"),

      // ---- The system.
      {"GetUserData",
       [](auto cb) {
         // The callback of GetUserData gets no response, so Succeed supplies an empty one. What
         // remains to be checked is that the request arrived and what it told.
         API::GetUserData({"UserData", "Item", "Card", "Asset", "Team", "Shop", "Cashier", "Task",
                           "campaign", "Expedition", "Farming", "KnightData"},
                          {}, [cb] { Succeed(cb); });
       }},
      {"SetFlag", [](auto cb) { API::SetFlag("seen", cb); }},
      Asking<API::UseCoupon>("NINTHBELL"),
      Asking<API::SetNotifyFinish>(Notify{.type = "hint", .title = "shop"}),
      Asking<API::GetWebviewContent>(0, 0),
      Asking<API::GetAnnouncement>(),

      // ---- Cards.
      Asking<API::LockAssets>("Card", std::vector<AssetLocker>{{"card-1", true}}),
      Asking<API::LimitBreakCard>("card-1", 0),
      Asking<API::RareUpCard>("card-1"),
      Do("card", "refine", "card-1", {}, Json::Object({{"id", 60011}})),
      Do("card", "potential", "card-1", {}, Json::Object({{"id", 21}})),
      Do("card", "awaken", "card-1", {}, Json::Object({{"qualify", "awaken"}})),
      Do("card", "changeSkin", "card-1", {}, Json::Object({{"id", 0}})),
      {"UseItem",
       [](auto cb) {
         // UseItem takes the items, as pairs of ID and amount, and the card from this cache and
         // not from its arguments. They have to be set right before the call.
         UseItemCache::instance().stuffs = {{20033, 5}, {20031, 1}, {20055, 2}, {20028, 1}};
         UseItemCache::instance().assetID = "card-1";
         API::UseItem("use", -1, cb);
       }},
      Do("card", "resetLevel", "card-1"),

      // ---- Equipment.
      Do("equip", "bind", {}, "card-1", Json::Object({{"asset-1", 0}, {"asset-3", 2}})),
      Do("equip", "unbind", {}, "card-1", Json::Object({{"slotIDs", Json::List{1}}})),
      Do("equip", "refine", "asset-1"),
      Do("equip", "refineBonus", "asset-1"),
      Do("equip", "rareup", "asset-1"),
      Do("equip", "regacha", "asset-1"),
      Do("equip", "sell", "", {}, Json::Object({{"assetIDs", Json::List{"asset-2"}}})),
      {"SetPreset",
       [](auto cb) {
         Preset preset;
         preset.name = "Dry days";
         preset.reference = {{"weaponslot@0", "asset-1"}};
         API::SetPreset(preset, cb);
       }},

      // ---- Quests.
      Asking<API::GetAreaListAndProgress>(),
      Asking<API::UpdateTeam>(team),
      Asking<API::UpdateTotalCardBp>(1234),
      {"EnterBattle", [](auto cb) { PrepareQuest(), API::EnterBattle(cb); }},
      {"ExitBattle", [](auto cb) { API::ExitBattle(cb); }},
      {"MopUpBattle",
       [](auto cb) {
         // The request asks for the quest as master data, but its area and its number are enough
         // here. It is the quest that PrepareQuest names.
         auto quest = std::make_shared<BattleMapInformation>();
         quest->areaID = 90000;
         quest->questID = 1;
         API::MopUpBattle({{quest, 2}}, "normal", 0, cb);
       }},
      {"RecoverPoint", [](auto cb) { API::RecoverPoint("ap", {}, cb); }},
      {"RecoverPoint", [](auto cb) { API::RecoverPoint("sp_quickidlegame", {1, 71001}, cb); }},

      // ---- Arenas and events.
      Asking<API::GetPVPInfo>("playercpu"),
      Asking<API::RefreshPVPInfo>("playercpu"),
      {"EnterPVP", [](auto cb) { API::EnterPVP("playercpu", "U-OSWIN", cb); }},
      Asking<API::GetCampaignInfo>("worldboss"),
      Asking<API::EnterPVE>("worldboss", 301, 0, false),
      Asking<API::GetRankingList>("playercpu", 201, true),
      Asking<API::GetRankingList>("playercpu", 201, false),
      Asking<API::EditCastle>(Castle{.id = 1}),
      Asking<API::GetCastle>(),

      // ---- Gifts and tasks.
      Asking<API::GetGiftList>(),
      Asking<API::ReceiveGifts>(Texts{"welcome"}),
      Asking<API::GetExtraData>(Texts{"gift_log"}),
      Asking<API::GetTaskList>(),
      Asking<API::ReceiveTaskGift>(Numbers{70001}),
      Asking<API::RetrieveTaskGift>(OrderedMap<std::string, Numbers>()),

      // ---- Expeditions and growth.
      Asking<API::StartExpedition>(71001, Texts{"card-1"}),
      Asking<API::GetExpedition>(),
      Asking<API::SettleExpedition>(Numbers{71001}, true),
      Asking<API::UpgradeExpeditionCollection>(
          OrderedMap<std::string, API::Levels>{{"71001", {{"atk", 2}}}}),
      Asking<API::UpgradeTeamTraining>(API::Levels{{"hp", 3}, {"atk", 1}}),
      Asking<API::UpgradeYggdrasill>(Numbers{1, 2}),
      Asking<API::ResetYggdrasill>(),
      Asking<API::ChangeGuildSkill>(0, 64000),

      // ---- The farm.
      Asking<API::FarmingPlanting>(1, 20045),
      Asking<API::FarmingSpeedUp>(1, 20047),
      Asking<API::FarmingReceive>(Numbers{1}),
      Asking<API::FarmingCrafting>(
          std::vector<Stuff>{{20015, 2}, {20014, 1}, {20020, 1}, {20006, 1}}),
      Asking<API::FarmingCraftingLog>(),

      // ---- Gachas and shops.
      Asking<API::GetGachaList>(Numbers{}),
      {"Gacha",
       [](auto cb) {
         // The draws come before QueryLog further down, so its reply can hold entries to compare
         // with Log_Gacha. An empty log would have no members to look at.
         RequestParameters param;
         param.Add("id", 1);
         param.Add("amount", 10);
         API::Gacha(param, cb);
       }},
      {"GetGachaBoxList",
       [](auto cb) {
         API::GetGachaBoxList(
             [cb](ServerResponseObject& response, bool isSuccess) {
               // This callback also gets a flag for success, which cb has no parameter for. It is
               // checked here, before the response goes on to the common checks.
               EXPECT_TRUE(isSuccess);
               cb(response);
             },
             {601});
       }},
      Asking<API::GetCommerceData>(),
      Asking<API::GetShopList>(),
      Asking<API::BuyGoods>(1, 2, 3),
      Asking<API::BuyMultiGoods>(
          1, std::vector<OrderedMap<std::string, int>>{{{"id", 3}, {"quantity", 2}}}),
      Asking<API::CashierPreCheck>("2_1712145600"),
      Asking<API::CashierForNotRealMoney>("2_1712145600"),
      Asking<API::QueryLog>("gacha", Numbers{1}, Json()),

      // ---- Other players.
      Asking<API::GetFriendList>(Texts{"mylist", "recommandlist"}),
      Asking<API::SearchFriend>("#T4RR0003"),
      Asking<API::AddFriend>("U-OSWIN", "Good evening", "searchlist"),
      Asking<API::SendFriendsGift>(Texts{"U-OSWIN"}),
      Asking<API::DeleteFriend>("U-OSWIN", "applylist"),
      {"UpdateChat",
       [](auto cb) { API::UpdateChat(ChatType::global, ChatTag::all, "", "Anyone up?", cb); }},

      // ---- Guilds.
      Asking<API::GetRecommandOfKnightList>(),
      Asking<API::GetInvitationOfKnightList>(),
      Asking<API::SearchKnight>(nullptr, "", KnightInfo::Recruit::Mode::None,
                              KnightInfo::Recruit::Policy::Free),
      Asking<API::SendKnightApply>("K-TIDE", "I bring soup"),
      Asking<API::GetApplyOfKnightList>(),
      Asking<API::CancelKnightApply>("K-TIDE"),
      Asking<API::ReplyInvitationOfKnight>("K-LAMPS", true),
      Asking<API::GetMyKnightInfo>(),
      Asking<API::LeaveKnight>(),
      Asking<API::CreateKnight>("The Ninth", KnightInfo::Recruit(), KnightInfo::Flag(), "Sit anywhere"),
      Asking<API::GetKnightApplyAndInvitationOfPlayers>(),
      Asking<API::ReplyApplyOfKnight>(Texts{"U-PETRA"}, true),
      Asking<API::ChangePositionOfKnight>(Texts{"U-PETRA"}, KnightPosition::Member1),
      Asking<API::KickOutFromKnight>(Texts{"U-PETRA"}),
      Asking<API::SendKnightInvitation>("U-WILLA"),
      Asking<API::CancelKnightInvitation>(Texts{"U-WILLA"}),
      {"ChangeRecruitmentOfKnight",
       [](auto cb) { API::ChangeRecruitmentOfKnight({}, KnightInfo::Flag(), "Wipe your feet", cb); }},
      Asking<API::DonateKnight>(),
      Asking<API::ChangeKnightSkill>(0, 82001),
      Asking<API::GetActionLogOfKnight>(),

      // ---- The casino.
      Asking<API::GetCasinoData>("Dice"),
      {"GetCasinoResult", [](auto cb) { API::GetCasinoResult("Dice", {{{"7", 5}}}, cb); }},
      {"GetCasinoResult", [](auto cb) { API::GetCasinoResult("Roulette", {}, cb); }},
      {"GetCasinoResult", [](auto cb) { API::GetCasinoResult("Slot", {}, cb); }},
      {"GetCasinoResult", [](auto cb) { API::GetCasinoResult("Race", {{{"10107", 5}}}, cb); }},
  };

  // Not sent by screens.
  std::set<std::string> asked = {"CreateSession", "GetClientDataMD5", "QueryBattleReplay",
                                 "SaveProblemReplay"};
  for (const Step& step : steps) {
    SCOPED_TRACE(step.endpoint);
    // The state is taken only around queries; other requests are free to change the account.
    const std::string before = step.onlyReads ? Kept() : "";
    ServerResponseObject response = Ask(step.call);
    // A Query does not change what its lost answer would then keep from the player.
    if (step.onlyReads) EXPECT_EQ(Kept(), before);
    // Ends the test at once, because the checks below parse the reply and the later steps build on
    // this one.
    ASSERT_FALSE(response.HasNoReply()) << response.Result << " " << log.back();
    // A refusal carries a negative code. A reply without the member passes, as the "{}" from
    // Succeed has to.
    EXPECT_GE(Json::Parse(response.Result)["errorCode"].ToInt(), 0) << response.Result;
    // Shows that the endpoint written in the step is the one the request really went to. This
    // matters for the steps that spell it out by hand.
    EXPECT_GT(Asked(step.endpoint), 0);
    asked.insert(step.endpoint);
    // Comparing with an empty set, and not asking for emptiness, makes a failure print the names
    // of the members.
    EXPECT_EQ(FindUnread(step.endpoint, response.Result), std::set<std::string>());
    EXPECT_EQ(FindUnused(server->Told(step.endpoint)), std::set<std::string>());
    // The account takes it in. Only "UpdateTeam" tells something else under a member's name.
    if (std::string_view(step.endpoint) == "UpdateTeam") continue;
    // Requests may be built from the client's account, as ChangeRecruitmentOfKnight is with its
    // guild. So each reply is taken in before the next step is sent.
    API::ProcessUpdateUserData(response, false, [&](bool isFailed, int code, auto&, auto&) {
      EXPECT_FALSE(isFailed) << code << " " << log.back();
    });
  }
  // Holds the list of steps against the paths that the server handles. A path without a slash that
  // is neither asked above nor excused in the initial set fails here under its name, which is how
  // a new request is noticed.
  for (const std::string& path : Handler::Paths()) {
    if (path.find('/') == path.npos) EXPECT_TRUE(asked.contains(path)) << path;
  }
}
