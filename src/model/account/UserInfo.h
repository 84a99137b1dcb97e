// A player's public profile: the signed-in player's own, and those that social screens, rankings,
// guilds and battles show. Levels and bonuses that follow from it are worked out when first asked
// for and then kept.
//
// What the account alone knows, action points, VIP levels and cards, is always that of the
// signed-in player, whichever profile is asked.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/DateFields.h"
#include "masterdata/KnightPosition.h"
#include "masterdata/account/VIPCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/Gender.h"
#include "masterdata/skills/AbilityStatus.h"
#include "model/account/SupportTime.h"

struct UserInfo : Asset {
  using Abilities = OrderedMap<std::string, AbilityStatus::ForInt>;
  enum class LAST_UPDATE_KEY {
    GET_ANY_DATA = 0,
    GOSSIP = 2,
    RETURNER = 3,
    VIA_LOGIN_API = 4,
    TASK_DAILY = 10,
    TASK_WEEKLY = 11,
    KNIGHT_CREATE = 20,
    KNIGHT_JOIN = 21,
  };
  // The counter of action points.
  static constexpr char AP_KEY[] = "ap";

  UserInfo() = default;
  // An avatar that is being made or changed.
  UserInfo(std::string name, int birthMonth, int birthDay, Gender gender, int hairID, int faceID);
  // What a player can change of the profile, for the profile screens to change and send.
  UserInfo Duplicate() const;

  // ---- Level and experience.
  // Works levels and action points out again, after `experience` has changed.
  void SetLvAndAP();
  int GetLevel() const;
  static int GetLevelByExp(int exp);
  static int GetLevelMax();
  // How far the present level has come, and how much of it there is.
  int GetNowLevelExperience() const;
  int GetNextLevelExperience() const;

  // ---- Points.
  double GetPoint(std::string_view key) const { return point.Get(key); }
  DateTime GetPointLastUpdateTime(std::string_view key) const { return point_lastupdate.Get(key); }
  DateTime GetLastUpdateTime(LAST_UPDATE_KEY key) const;
  // As the server last counted them, without a fraction.
  int GetActionPoint() const;
  // With those regained since, as the purse shows them.
  static double GetNowAPPoint();
  static int GetNowActionPoint();
  // The most that are regained, and the seconds to the next one; -1 before SetLvAndAP.
  int ap_max() const { return ap_max_; }
  double ap_last() const { return ap_last_; }
  int GetMaxActionPoint() const { return ap_max_; }
  double GetLastActionPoint() const { return ap_last_; }

  // ---- The guild master, a card that always has the account's level.
  static int guildMasterID();
  static std::shared_ptr<const CardInformation> GetGuildMasterCardInfo();
  std::shared_ptr<Card> GetGuildMasterCardData() const;

  // ---- Representative cards. Without a list the signed-in player's cards serve.
  std::shared_ptr<Card> GetRepresentCard(SupportTime timing, const CardList* cardList = nullptr,
                                         bool isMemoryCard = false) const;
  // False when there is no card that could stand there.
  bool SetRepresentCard(SupportTime timing, const std::string& assetID, bool isMemoryCard = false);
  void SetLobbyDisplay(const std::vector<std::string>& assets);
  // Never empty while there is a main card: that one is then added to `lobbyDisplayList`.
  const std::vector<std::string>& GetLobbyDisplayAssetIDs(const Card* mainCard = nullptr);
  // One for each id, null where the list lacks that card.
  CardList GetLobbyDisplayCards(const CardList* refList = nullptr);

  // ---- VIP.
  static int GetVIPCashier();
  // -1: that of the signed-in player's VIP experience.
  static int GetVIPLevel(int vipCashier = -1);
  struct VIPParam {
    int param1 = 0;
    float param2 = 0;
  };
  static VIPParam GetVIPParam(VIPCurveData::TYPE type);
  // How many friends a player of that level may have, with the own VIP level.
  static int MostFriends(int level);

  // ---- The avatar.
  bool isTodayBirthday() const;
  bool HasAvatar() const { return birthMonth && birthDay && hairID && faceID; }

  // The text by which a list sorts the player; `index` is the place in the unsorted list. Both
  // texts are empty for a list without a choice.
  std::string GetSortUID(std::string_view displayType, std::string_view sortType, int index) const;

  // ---- What the account's growth (AccountGrowth.h) adds to every unit of the player. With
  // `calculate` it is worked out again, after the progress has changed; whoever holds the block
  // sees that. Null when the library has nothing for that character.
  const AbilityStatus::ForInt* GetLibraryAbility(int id) const;
  const AbilityStatus::ForInt& GetTeamTrainingAbility(bool calculate) const;
  const AbilityStatus::ForInt& GetYggdrasillAbility(bool calculate) const;
  const AbilityStatus::ForInt& GetExpeditionCollectionAbility(bool calculate) const;

  // Team training goes in layers: a stat waits at the end of its layer until all others are there.
  int GetTeamTrainingLayer() const;
  int GetTotalExpeditionCollectionLevel() const;
  bool IsLearnedAtYggdrasill(int id) const;
  bool IsLearnedGuildSkill(int id) const;
  // Those not spent on guild skills; a `usedPoint` below 0 stands for what the learned ones cost.
  int GetRestGuildPoint(int usedPoint = -1) const;

  // Whether the player could take a next step right now.
  bool CanEnhanceTeamTraining() const;
  bool HasYggdrasillCanLearn() const;
  bool CanEnhanceExpeditionCollection() const;
  bool HasGuildSkillCanLearn() const;

  std::string UID;
  std::string name;
  // Both 0 before the avatar is made.
  int birthMonth = 0, birthDay = 0;
  Gender gender = Gender::FEMALE;
  // Positions in the edition's lists of hair and faces; 0 before the avatar is made.
  int hairID = 0, faceID = 0;
  // The id that other players see and search for.
  std::string publicID;
  int titleID = 0;
  int experience = 0;
  std::string introduction;
  // Counters and when the server last set them. Action points may have a fraction.
  OrderedMap<std::string, double> point;
  OrderedMap<std::string, DateTime> point_lastupdate;
  OrderedMap<std::string, DateTime> lastupdate;
  // The cards shown in the lobby.
  std::vector<std::string> lobbyDisplayList;
  std::vector<int> profileTagList;
  // Learned skills.
  std::vector<int> guildSkills;
  // VIP levels whose gift was received.
  std::vector<int> vipLevelGiftsLog;
  std::string knightUID, knightName;
  KnightPosition knightPosition = KnightPosition::Undefined;
  int knightContribution = 0;
  // The last sign-in and the first.
  DateTime updatedAt, createdAt;
  // Bonuses of the library, all together and by character.
  AbilityStatus::ForInt libraryAbility;
  Abilities libraryAbilityDictionary;
  // Levels of team training, a stat each.
  AbilityStatus::ForInt teamTrainingAbilityLevel;
  std::vector<int> yggdrasillLearnedIDs;
  // Levels of the expedition collection, a stat each, by expedition.
  Abilities expeditionCollectionLevel;
  // The battle power of all cards as the server knows it; -1 before it does.
  int totalCardBp = -1;

 private:
  using Bonus = std::optional<AbilityStatus::ForInt>;
  void UpdateMaxActionPoint();
  void UpdateLastActionPoint();

  // -1: not worked out yet.
  mutable int level_ = -1;
  int ap_max_ = -1;
  double ap_last_ = -1;
  mutable std::shared_ptr<Card> guildMaster_;
  mutable Bonus cachedTeamTrainingAbility_, cachedYggdrasillAbility_;
  mutable Bonus cachedExpeditionCollectionAbility_;

  FIELDS(UserInfo, Asset, UID, name, birthMonth, birthDay, gender, hairID, faceID, publicID,
         titleID, experience, introduction, point, point_lastupdate, lastupdate, lobbyDisplayList,
         profileTagList, guildSkills, vipLevelGiftsLog, knightUID, knightName, knightPosition,
         knightContribution, updatedAt, createdAt, libraryAbility, libraryAbilityDictionary,
         teamTrainingAbilityLevel, yggdrasillLearnedIDs, expeditionCollectionLevel, totalCardBp)
};
