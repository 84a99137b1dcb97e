// Answers what the folders below ask of the signed-in account.
#include <algorithm>

#include "core/Port.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "model/Unlocking.h"
#include "model/account/Benefit.h"
#include "model/account/LocalDataCacheObject.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "model/features/Expedition.h"
#include "model/things/Qualify.h"

namespace {
ClientData& Account() { return ClientData::instance(); }

// Without a profile the level counts as 1, so callers needn't ask first whether one is there.
int GetLevel() { return Account().myProfile ? Account().myProfile->GetLevel() : 1; }

AssetList FindAssets(const std::vector<std::string>& assetIDs) {
  // Holds pointers to the map's own entries instead of copies, because the sort below goes by
  // their addresses. The map must not change until the copies are made at the end. IDs that the
  // account doesn't hold are skipped.
  std::vector<const std::shared_ptr<Asset>*> found;
  for (const std::string& assetID : assetIDs) {
    if (auto asset = Account().myAssets.Find(assetID)) found.push_back(asset);
  }
  // The map's entries lie in the order in which the pieces were gained.
  std::sort(found.begin(), found.end());
  // std::unique drops neighbouring repeats only, so it relies on the sort before it. Asking for b,
  // a, b, where a was gained first, sorts to a, b, b and leaves a, b.
  found.erase(std::unique(found.begin(), found.end()), found.end());
  AssetList assets;
  for (const auto* asset : found) assets.push_back(*asset);
  return assets;
}

// The library ability is added only where the profile has one for that character; the other three
// go in regardless. The result therefore has three or four entries, with the library one in front.
std::vector<AbilityStatus::ForInt> GetCardBonuses(const UserInfo& profile, int characterID) {
  std::vector<AbilityStatus::ForInt> bonuses;
  if (auto library = profile.GetLibraryAbility(characterID)) bonuses.push_back(*library);
  bonuses.push_back(profile.GetTeamTrainingAbility(false));
  bonuses.push_back(profile.GetYggdrasillAbility(false));
  bonuses.push_back(profile.GetExpeditionCollectionAbility(false));
  return bonuses;
}

// No benefits at all gives an empty optional, which callers can tell from a list. Otherwise there
// is one inner list per benefit, whatever its condition, and an inner list may itself be empty.
std::optional<std::vector<std::vector<int>>> GetFavouredCards() {
  if (Account().benefit.empty()) return {};
  std::vector<std::vector<int>> favoured;
  for (const auto& benefit : Account().benefit) favoured.push_back(benefit->paramArray4);
  return favoured;
}

// Considers benefits of the parameter type "battle" alone. An areaID or questID of -1 matches any
// place, as Place in Progress.cpp decides.
AccountPort::Benefited GetBenefited(int value, std::string_view condition, int areaID,
                                    int questID) {
  auto benefits = Account().GetBenefit(condition, "battle", areaID, questID);
  auto change = Benefit::CalculateValue(value, benefits);
  return {change.value, change.hasChanged};
}

std::vector<std::string> GetExpeditionAssetIDs(int expeditionID) {
  auto expedition = FindFirst(Account().myExpedition, [expeditionID](const Expedition& held) {
    return held.id == expeditionID;
  });
  return expedition ? expedition->assetIDs : std::vector<std::string>();
}

// The lambdas capture nothing and look up the account when called, so the answers follow later
// changes to it, even where the port was filled before there was a profile.
const FillPort<AccountPort> accountPort([](AccountPort& port) {
  port.eventName = [] { return Account().GetEventName(); };
  // The spelled-out return type keeps this a reference into the account. With a deduced type the
  // lambda would return a copy of the list.
  port.cards = []() -> const CardList& { return Account().myCards; };
  port.items = []() -> const ItemList& { return Account().myItems; };
  port.assets = FindAssets;
  port.amount = [](int id) { return Account().GetAmount(id); };
  port.isItemEnough = [](int id, int amount) { return Account().IsItemEnough(id, amount); };
  port.playLogCount = [](std::string_view key) { return Account().GetPlayLogCount(key); };
  port.myProfile = []() -> const UserInfo* { return Account().myProfile.get(); };
  port.avatar = [](const UserInfo& profile) -> AccountPort::Avatar {
    return {profile.UID,      profile.name,   profile.gender, profile.birthMonth,
            profile.birthDay, profile.faceID, profile.hairID};
  };
  port.cardBonuses = GetCardBonuses;
  port.level = GetLevel;
  port.levelMax = [] { return UserInfo::GetLevelMax(); };
  port.favouredCards = GetFavouredCards;
  // Empty both when there is no private profile and when that profile has no list. Unlike
  // GetMyWarningTagList, this doesn't fall back on the story tags.
  port.warningStoryTags = []() -> std::optional<std::vector<int>> {
    const auto& profile = Account().myProfilePrivate;
    return profile ? profile->warningStoryTagList : std::nullopt;
  };

  port.questProgress = []() -> const QuestProgress& { return Account().myQuestProgress; };
  port.withBenefits = GetBenefited;
  port.point = [](std::string_view key) {
    // Action points come from a static function of UserInfo, so they are answered before the
    // profile is checked. Other points are 0 without one.
    if (key == UserInfo::AP_KEY) return UserInfo::GetNowAPPoint();
    return Account().myProfile ? Account().myProfile->GetPoint(key) : 0;
  };
  port.hasQualify = [](int id) { return Qualify::Find(id) != nullptr; };
  port.hasLoginBonus = [](std::string_view key) { return Account().loginBonus.Contains(key); };
  port.flagEventTime = [](const FlagTime& flag) { return Account().GetFlagEventTime(flag); };
  port.expeditionAssetIDs = GetExpeditionAssetIDs;
  port.knightPosition = [] {
    return Account().myProfile ? Account().myProfile->knightPosition : KnightPosition::Undefined;
  };
  port.isUnlocked = IsUnlocked;
});

const FillPort<CorePorts> corePorts([](CorePorts& ports) {
  ports.playerLevel = GetLevel;
  // Without a profile there is no player, although playerLevel still answers 1.
  ports.player = []() -> std::optional<CorePorts::Player> {
    const auto& profile = Account().myProfile;
    if (!profile) return {};
    bool isMale = profile->gender == Gender::MALE;
    return CorePorts::Player{profile->UID, profile->publicID, profile->name, isMale};
  };
  ports.eventName = [] { return Account().GetEventName(); };
  ports.nickName = [](const std::string& key) { return Account().GetNickName(key); };
  ports.deviceID = []() -> std::optional<std::string> {
    const auto& identity = Account().myLocalDataCache;
    return identity ? std::optional(identity->deviceID) : std::nullopt;
  };
});
}  // namespace
