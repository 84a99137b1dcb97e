/*
 * Works out levels, action points, representative cards, VIP benefits and sort texts from a
 * profile, the master data and the configuration. The level is cached on first use, and the action
 * point limits are set by SetLvAndAP, which must run again after the experience or points change.
 * Static methods and card lookups without a list read the signed-in player from ClientData. The
 * lobby methods share `lobbyDisplayList` and fill it with the main card when it is empty.
 */
#include "model/account/UserInfo.h"

#include <algorithm>
#include <cmath>

#include "core/Ports.h"
#include "core/settings/ConfigIntData.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/EnumName.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/DefPointData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"

namespace {
// Passes on a key with or without a default, so both forms of GetConfig can be used.
int Config(auto... keyAndDefault) {
  return ConfigIntData::GetInstance().GetConfig(keyAndDefault...);
}
int PlayerCurve() { return Config("playerExpCurve", 0); }

std::shared_ptr<Card> FindCard(const CardList& cards, std::string_view assetID) {
  return FindFirst(cards, [assetID](const Card& card) { return card.assetID == assetID; });
}
std::shared_ptr<Card> FindCard(const CardList& cards, int id) {
  return FindFirst(cards, [id](const Card& card) { return card.id == id; });
}

using UpdateKey = UserInfo::LAST_UPDATE_KEY;
// The keys under which `lastupdate` holds each time. A new LAST_UPDATE_KEY needs a row here for
// GetLastUpdateTime to find its entry.
constexpr std::pair<UpdateKey, std::string_view> kUpdateNames[] = {
    {UpdateKey::GET_ANY_DATA, "get_any_data"},   {UpdateKey::GOSSIP, "gossip"},
    {UpdateKey::RETURNER, "returner"},           {UpdateKey::VIA_LOGIN_API, "via_login_api"},
    {UpdateKey::TASK_DAILY, "task_daily"},       {UpdateKey::TASK_WEEKLY, "task_weekly"},
    {UpdateKey::KNIGHT_CREATE, "knight_create"}, {UpdateKey::KNIGHT_JOIN, "knight_join"},
};
}  // namespace

UserInfo::UserInfo(std::string name, int birthMonth, int birthDay, Gender gender, int hairID,
                   int faceID)
    : name(std::move(name)),
      birthMonth(birthMonth),
      birthDay(birthDay),
      gender(gender),
      hairID(hairID),
      faceID(faceID) {}

// Whatever is not copied here, such as UID, experience and points, keeps its default in the copy,
// so the copy cannot stand in for the full profile.
UserInfo UserInfo::Duplicate() const {
  UserInfo copy(name, birthMonth, birthDay, gender, hairID, faceID);
  copy.titleID = titleID;
  copy.introduction = introduction;
  copy.reference = reference;
  copy.libraryAbility = libraryAbility;
  copy.libraryAbilityDictionary = libraryAbilityDictionary;
  copy.lobbyDisplayList = lobbyDisplayList;
  copy.profileTagList = profileTagList;
  return copy;
}

void UserInfo::SetLvAndAP() {
  // The level comes first, because the maximum of action points is looked up by it. Setting it
  // directly also replaces a cached level that GetLevel would otherwise go on returning.
  level_ = GetLevelByExp(experience);
  UpdateMaxActionPoint();
  UpdateLastActionPoint();
}

int UserInfo::GetLevel() const {
  if (level_ == -1) level_ = GetLevelByExp(experience);
  return level_;
}

int UserInfo::GetLevelByExp(int exp) {
  return ExpCurveData::GetInstance().GetLevelByExp(exp, PlayerCurve());
}

int UserInfo::GetLevelMax() {
  // A configured maximum below 1 counts as not set and gives 20.
  int most = Config("playerLevelMax");
  return most < 1 ? 20 : most;
}

int UserInfo::GetNowLevelExperience() const {
  return ExpCurveData::GetInstance().GetExpOfNowLevel(PlayerCurve(), experience, GetLevel());
}

int UserInfo::GetNextLevelExperience() const {
  return ExpCurveData::GetInstance().GetExpOfNextLevel(PlayerCurve(), experience, GetLevel());
}

DateTime UserInfo::GetLastUpdateTime(LAST_UPDATE_KEY key) const {
  return lastupdate.Get(NameOf(kUpdateNames, key));
}

void UserInfo::UpdateMaxActionPoint() {
  // Stays in force when there is no rule, or no step at or below the level.
  ap_max_ = 15;
  auto rule = DefPointData::GetInstance().GetDataInfo(AP_KEY);
  if (!rule) return;
  // Not every level has a step of its own.
  for (int level = GetLevel(); level >= 1; --level) {
    if (auto step = CurveData::GetInstance().GetDataInfo(rule->max_value, level)) {
      ap_max_ = step->param;
      return;
    }
  }
}

void UserInfo::UpdateLastActionPoint() {
  double points = GetPoint(AP_KEY);
  // The missing part of the next point, as time: 3.25 points lack 0.75, which at an interval of
  // 300 is 225 seconds. A whole number gives 0.
  ap_last_ = (std::ceil(points) - points) * ClientData::GetAPInterval();
}

int UserInfo::GetActionPoint() const { return SaturatingCast<int>(std::floor(GetPoint(AP_KEY))); }

double UserInfo::GetNowAPPoint() {
  const UserInfo* player = ClientData::instance().myProfile.get();
  if (!player) return 0;
  double points = player->GetPoint(AP_KEY);
  double most = player->ap_max_;
  // Points above the maximum are kept but do not grow. Before SetLvAndAP the maximum is -1, so the
  // stored points come back without any regained ones.
  if (points >= most) return points;
  TimeSpan passed = CorePorts::Current().serverTime() - player->GetPointLastUpdateTime(AP_KEY);
  // The clock may have been set back since.
  double regained = std::max(passed.TotalSeconds(), 0.0) / ClientData::GetAPInterval();
  // Regaining stops at the maximum: 14.5 points and 2 regained, with a maximum of 15, give 15.
  return std::min(points + regained, most);
}

int UserInfo::GetNowActionPoint() { return SaturatingCast<int>(std::floor(GetNowAPPoint())); }

int UserInfo::guildMasterID() { return Config("guild_masterID"); }

RecordPtr<CardInformation> UserInfo::GetGuildMasterCardInfo() {
  return CardData::GetInstance().GetDataInfo(guildMasterID());
}

std::shared_ptr<Card> UserInfo::GetGuildMasterCardData() const {
  // Made once and then handed out again, so callers share one card and see later changes of its
  // level and rarity.
  if (!guildMaster_) {
    guildMaster_ = std::make_shared<Card>(UID + "_C00000000", guildMasterID(), 0, 0, 0, 0);
  }
  auto info = GetGuildMasterCardInfo();
  // Without master data the card is returned as it is, with neither rarity nor level brought up to
  // date.
  if (!info) return guildMaster_;
  guildMaster_->rare = info->rare;
  if (guildMaster_->GetLevel(info.get()) != GetLevel()) {
    guildMaster_->SetLevel(GetLevel(), info.get());
  }
  return guildMaster_;
}

// The chosen card wins if the list has it. Otherwise the configured default card is sought in the
// same list, except for memory cards, which give null.
std::shared_ptr<Card> UserInfo::GetRepresentCard(SupportTime timing, const CardList* cardList,
                                                 bool isMemoryCard) const {
  const CardList& cards = cardList ? *cardList : ClientData::instance().myCards;
  if (const std::string* chosen = reference.Find(::NameOf(timing))) {
    if (auto card = FindCard(cards, *chosen)) return card;
  }
  if (isMemoryCard) return nullptr;
  return FindCard(cards, Config("2_profile_personal_changeDisplay_default"));
}

bool UserInfo::SetRepresentCard(SupportTime timing, const std::string& wanted, bool isMemoryCard) {
  const CardList& cards = ClientData::instance().myCards;
  if (cards.empty()) return false;
  if (isMemoryCard) {
    // Stored without a check that the player has such a card; GetRepresentCard gives null if it is
    // not in the list.
    reference[::NameOf(timing)] = wanted;
    return true;
  }
  auto card = FindCard(cards, wanted);
  // A card that the player does not have is replaced by the main card, whose id is then stored
  // instead of the wanted one.
  if (!card) card = ClientData::instance().GetMainCard();
  if (!card) return false;
  reference[::NameOf(timing)] = card->assetID;
  return true;
}

void UserInfo::SetLobbyDisplay(const std::vector<std::string>& assets) {
  // A negative setting must become 0 before the conversion to size_t, or it would turn into a huge
  // limit.
  size_t most = std::max(Config("2_lobbyDisplaySize"), 0);
  // `assets` must not be `lobbyDisplayList` itself, since that is emptied before `assets` is read.
  lobbyDisplayList.clear();
  for (const std::string& assetID : assets) {
    if (!assetID.empty() && lobbyDisplayList.size() < most) lobbyDisplayList.push_back(assetID);
  }
  // Called for its effect: if nothing was taken over, it puts the main card into the list, even
  // with a limit of 0.
  GetLobbyDisplayAssetIDs();
}

const std::vector<std::string>& UserInfo::GetLobbyDisplayAssetIDs(const Card* mainCard) {
  if (!lobbyDisplayList.empty()) return lobbyDisplayList;
  // Keeps the account's main card alive while the plain pointer to it is in use.
  auto own = mainCard ? nullptr : ClientData::instance().GetMainCard();
  if (!mainCard) mainCard = own.get();
  if (mainCard) lobbyDisplayList.push_back(mainCard->assetID);
  return lobbyDisplayList;
}

CardList UserInfo::GetLobbyDisplayCards(const CardList* refList) {
  const CardList& cards = refList ? *refList : ClientData::instance().myCards;
  CardList shown;
  for (const auto& assetID :
       GetLobbyDisplayAssetIDs(ClientData::instance().GetMainCard(&cards).get())) {
    shown.push_back(FindCard(cards, assetID));
  }
  return shown;
}

int UserInfo::GetVIPCashier() {
  const ClientData& account = ClientData::instance();
  int bought =
      account.myProfile ? account.myProfile->GetAttribute(AttributeKey::Account::totalCashier) : 0;
  int item = ItemData::GetInstance().GetIDByUsage(ItemData::UsageType::VIP_EXP);
  // VIP experience is the total of the profile's cashier attribute and the amount held of the VIP
  // experience item; without a profile the first part is 0.
  return bought + account.GetItemAmount(item);
}

int UserInfo::GetVIPLevel(int vipCashier) {
  if (vipCashier == -1) vipCashier = GetVIPCashier();
  int level = ExpCurveData::GetInstance().GetLevelByExp(vipCashier, Config("vipExpCurve"));
  int most = Config("vipMaxLevel");
  // The cap applies only if the configuration really has one.
  return ConfigIntData::IsValidConfig(most) ? std::min(level, most) : level;
}

UserInfo::VIPParam UserInfo::GetVIPParam(VIPCurveData::TYPE type) {
  auto info = VIPCurveData::GetInstance().GetDataInfo(type, GetVIPLevel());
  if (info) return {info->param1, static_cast<float>(info->param2)};
  // Without an entry for the level nothing is granted; battle speed is a factor, so its neutral
  // value is 1 instead of 0.
  return {0, type == VIPCurveData::TYPE::BattleSpeed ? 1.0f : 0.0f};
}

int UserInfo::MostFriends(int level) {
  const int curve = ConfigIntData::GetInstance().GetConfig("2_lobby_social_friendCurve");
  const auto step = CurveData::GetInstance().GetDataInfo(curve, level);
  // A level without a step on the curve counts as 0, leaving just the VIP bonus.
  return (step ? step->param : 0) + GetVIPParam(VIPCurveData::TYPE::FriendLimit).param1;
}

bool UserInfo::isTodayBirthday() const {
  // The server's clock decides, not the device's. Before the avatar is made, month and day are 0
  // and match no date.
  DateTime today = CorePorts::Current().serverTime();
  return today.Month() == birthMonth && today.Day() == birthDay;
}

// Numbers are padded with zeros so that sorting as text follows their size. The index breaks ties
// in favour of the earlier place, and the UID ends each text.
std::string UserInfo::GetSortUID(std::string_view displayType, std::string_view sortType,
                                 int index) const {
  if (displayType == "KnightMember") {
    if (sortType == "POSITION") {
      // Subtracting from 99 turns the order round: position 3 at index 5 gives "96_0005_" and the
      // UID.
      return Format("{0:00}_{1:0000}_{2}", 99 - static_cast<int>(knightPosition), index, UID);
    }
    if (sortType == "CONTRIBUTE") {
      return Format("{0:0000000000}_{1:0000}_{2}", knightContribution, index, UID);
    }
    if (sortType == "JOIN_TIME") {
      return Format("JOIN_{0:yyMMddHHmmss}_{1:0000}_{2}",
                    GetLastUpdateTime(LAST_UPDATE_KEY::KNIGHT_JOIN), index, UID);
    }
  }
  // Also reached by guild member lists whose choice is not one of those above; an unknown choice
  // keeps the unsorted order.
  if (sortType == "LOGIN_TIME") {
    return Format("LOGIN_{0:yyMMddHHmmss}_{1:0000}_{2}", updatedAt, index, UID);
  }
  if (sortType == "ACCOUNT_LEVEL") return Format("{0:000}_{1:0000}_{2}", GetLevel(), index, UID);
  return Format("{0:0000}_{1}", index, UID);
}
