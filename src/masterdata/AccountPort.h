// What the master data's rules ask of the signed-in account and of the screens above them. Whoever
// answers fills it in (see core/Port.h); a test fills in what it needs. Until then each question
// has the answer of a client that nobody has signed in to.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Ports.h"
#include "masterdata/KnightPosition.h"
#include "masterdata/QuestProgress.h"
#include "masterdata/cards/Gender.h"
#include "masterdata/skills/AbilityStatus.h"

struct Asset;
struct Card;
struct FlagTime;
struct Item;
struct UnlockConditions;
struct UserInfo;

struct AccountPort {
  AccountPort();
  static AccountPort& Current();

  // The server's time.
  std::function<DateTime()> serverTime = [] { return CorePorts::Current().serverTime(); };
  // The player's name in stories; none while there is no profile.
  std::function<std::string()> eventName = [] { return std::string(); };

  // A story's text with the player's names, and those of places and things, in place of their tags.
  std::function<std::string(std::string text)> storyText;

  // What the player owns.
  std::function<const std::vector<std::shared_ptr<Card>>&()> cards;
  std::function<const std::vector<std::shared_ptr<Item>>&()> items;
  // Those of the player's assets, in the order in which they were gained.
  std::function<std::vector<std::shared_ptr<const Asset>>(const std::vector<std::string>& assetIDs)>
      assets;
  // How many of an item, a currency or a kind of equipment.
  std::function<int(int id)> amount;
  // Whether there are so many; unlike `amount` it also knows points, stamina and experience.
  std::function<bool(int id, int amount)> isItemEnough;

  // How often the player has used something in its present period (PlayLogLimit.h).
  std::function<int(std::string_view key)> playLogCount = [](std::string_view) { return 0; };

  // ---- Accounts. Their records stay closed to the master data, which hands them back to be read.
  // The signed-in player's; null before the server has sent it.
  std::function<const UserInfo*()> myProfile = []() -> const UserInfo* { return nullptr; };
  struct Avatar {
    std::string UID, name;
    Gender gender = Gender::FEMALE;
    int birthMonth = 0, birthDay = 0;
    // Positions in the edition's lists of faces and hair.
    int faceID = 0, hairID = 0;
  };
  std::function<Avatar(const UserInfo& profile)> avatar = [](const UserInfo&) { return Avatar(); };
  // What the account's library, team training, ability tree and expeditions add to the cards of
  // that character.
  std::function<std::vector<AbilityStatus::ForInt>(const UserInfo& profile, int characterID)>
      cardBonuses = [](const UserInfo&, int) { return std::vector<AbilityStatus::ForInt>(); };
  // The signed-in player's level, and the highest that the account can reach.
  std::function<int()> level = [] { return 1; };
  std::function<int()> levelMax = [] { return 1; };
  // The cards that each of the player's benefits favours; none without a list of benefits.
  std::function<std::optional<std::vector<std::vector<int>>>()> favouredCards = [] {
    return std::optional<std::vector<std::vector<int>>>();
  };
  // The story tags that the player has chosen to be warned of; none before any choice.
  std::function<std::optional<std::vector<int>>()> warningStoryTags = [] {
    return std::optional<std::vector<int>>();
  };

  // ---- Quests, areas, tasks, expeditions and what else opens as the player gets on.
  std::function<const QuestProgress&()> questProgress;
  // What the player's benefits of that condition make of a number, there; `hasChanged` tells
  // whether there were any. -1 stands for any quest.
  struct Benefited {
    int value;
    bool hasChanged;
  };
  std::function<Benefited(int value, std::string_view condition, int areaID, int questID)>
      withBenefits = [](int value, std::string_view, int, int) {
        return Benefited{value, false};
      };
  // A point of the profile, such as "ap".
  std::function<double(std::string_view key)> point = [](std::string_view) { return 0.0; };
  // Whether the player has been given that qualification.
  std::function<bool(int id)> hasQualify = [](int) { return false; };
  std::function<bool(std::string_view key)> hasLoginBonus = [](std::string_view) { return false; };
  // When that has last happened; the smallest date for never.
  std::function<DateTime(const FlagTime& flag)> flagEventTime = [](const FlagTime&) {
    return DateTime();
  };
  // The cards that are away on the expedition.
  std::function<std::vector<std::string>(int expeditionID)> expeditionAssetIDs = [](int) {
    return std::vector<std::string>();
  };
  // In the player's guild.
  std::function<KnightPosition()> knightPosition = [] { return KnightPosition::Undefined; };
  // The test of the locks that lie over the buttons of the lobby. `hint`, where empty, becomes what
  // the player has to do.
  std::function<bool(std::string& hint, const UnlockConditions& conditions)> isUnlocked =
      [](std::string&, const UnlockConditions&) { return false; };
};
