// Every card of the game: the heroines that players collect and fight with, memory cards, servants,
// the player's own avatar and the monsters of quests. What a card has become for its player stands
// in the owned card (Card.h).
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "masterdata/SerialDataInfo.h"
#include "masterdata/ValueRange.h"
#include "masterdata/items/Stuff.h"
#include "masterdata/skills/AbilityStatus.h"

class TemplateAsset;
struct Card;
struct GetStatusInput;

enum class CardType { Unit = 0, MemoryCard = 1, Servant = 2 };

// A skill of a card, and the limit break that opens it.
struct CardSkillLimited {
  int learnLV = 1;
  int learnBreak = 0;
  int id = 0;
};

// A content package and an asset in it.
struct CardAsset {
  std::string bundle;
  std::string asset;
};

struct CardInformation : SerialDataInfo {
  // The avatar's name is that of `profile`, or of the signed-in player.
  std::string GetName(const UserInfo* profile = nullptr) const override;
  std::string GetTitle() const;
  std::string GetJob() const;
  int GetWeightLV() const { return weightLV < 2 ? 1 : weightLV; }
  // The unit's footprint, where it is larger than one cell of the map.
  std::optional<std::pair<float, float>> checkMultiGrid() const;
  bool HasLibraryAbility() const;
  // To be copied; none for a card without one.
  std::shared_ptr<TemplateAsset> Get3DModel() const;

  // ---- Stats. `isUnit` says that the card fights itself; memory cards grow by other rules.
  double GetHP(int level, int rare, int limit, bool isUnit) const;
  double GetMP(int level, int rare, int limit, bool isUnit) const;
  double GetATK(int level, int rare, int limit, bool isUnit) const;
  double GetDEF(int level, int rare, int limit, bool isUnit) const;
  double GetAGI() const { return agi; }
  double GetMAG(int level, int rare, int limit, bool isUnit) const;
  double GetMDEF(int level, int rare, int limit, bool isUnit) const;
  static double GetSkillPowerRate(int limit, bool isUnit);

  using GetStatusInput = ::GetStatusInput;
  // The card's own stats, those of its equipment, all other bonuses, and everything together.
  AbilityStatus::ForDouble GetStatus_base(const GetStatusInput& input) const;
  AbilityStatus::ForDouble GetStatus_equips(const GetStatusInput& input) const;
  AbilityStatus::ForDouble GetStatus_other(const GetStatusInput& input) const;
  AbilityStatus::ForDouble GetStatus_all(const GetStatusInput& input) const;

  // ---- Skills by limit break.
  // Above this limit break a skill gives way to its bonus form.
  static constexpr int LimitBonusValue = 3;
  static int GetSkill1LimitBonusID(int skillID, int limit);
  int GetSkill1(int limit) const;
  int GetUltimateSkill(int limit) const;
  int GetPassiveSkill(int limit) const;
  // -1 for a skill that has no awakened form.
  int GetAwakenSkill(int skillID, int limit) const;
  std::vector<CardSkillLimited> GetAllSkill(int limit) const;

  // ---- What the next step asks for; none when there is no next step.
  std::optional<std::vector<Stuff>> GetLimitBreakRequire(int limit) const;
  std::optional<std::vector<Stuff>> GetRareUpRequire(int rare) const;
  // "awaken_sp" is the special awakening, all else the first one.
  std::vector<Stuff> GetAwakenRequire(std::string_view kind) const;

  // ---- The bond.
  int GetKizunaMax() const;
  int GetKizunaCurve() const;

  // ---- Lists.
  // The text by which a list sorts the player's card. `value` becomes what was sorted by, or -1
  // where the list shows none.
  using SerialDataInfo::GetSortUID;
  std::string GetSortUID(std::string_view sortType, int index, const Card& card,
                         double& value) const;
  // Whether a list filtered by texts as "RARE_3" shows the card; `card` is null for one that the
  // player does not have.
  bool CanDisplay(const std::vector<std::string>& filterList, const Card* card,
                  bool isIntersection) const;
  // Where the first of the player's bonuses for chosen cards stands that names this one; above the
  // number of bonuses when none does.
  int GetBonusBenefitPriority() const;

  // ---- Pictures and figures. The standing picture has a second set for all ages.
  double GetTachieNormalX() const;
  double GetTachieNormalHeight() const;
  double GetTachieNormalScale() const;
  float GetTachieNormalRotate() const;
  std::string GetTachieNormalExtraPrefab() const;
  std::string GetTachieSpineNormalDefaultAnimateIdle() const;
  std::string GetTachieSpineDefaultAnimateWink() const;
  std::string GetTachieSpineNormalDefaultSkin() const;
  std::string GetTachieSpineBundle() const;
  std::string GetTachieSpineAsset() const;
  std::string GetTachieFullBodyURL() const;
  std::string GetIdleName() const;
  // The screen with the illustration of an awakening, for the lobby to open.
  CardAsset GetCardCG(std::string_view kind) const;
  // The avatar's asset names hold one for each gender: "girl#boy". `account` is the avatar's, by
  // default the signed-in player's.
  static std::string GetMainCardAsset(std::string_view name, const UserInfo* account = nullptr);

  LanguageTable title;
  // The base card of the same character, this one's own id on a base card.
  int originIDBind = 0;
  // The footprint in cells of the map.
  int gridRangeX = -1, gridRangeY = -1;
  // The player's own avatar, and whether its figures depend on the gender.
  bool isMain = false;
  bool isUsedSkin = false;
  int weightLV = 1;
  int job = -1;
  int elem = -1;
  int role = -1;
  // The icon that some frames show in place of the normal one.
  std::string atlasName_v2, iconName_v2;
  int actionTimes = 0;
  int baseCost = 0;
  double resistance_earth = 1, resistance_water = 1, resistance_fire = 1;
  double resistance_wind = 1, resistance_light = 1, resistance_dark = 1;
  // The card's own id is always among them.
  std::vector<int> tag;
  // The type of equipment that each slot takes; a negative one closes the slot.
  std::vector<int> equipmentType;
  std::vector<int> bufResist;

  int hp = 0, mp = 0, atk = 0, def = 0, agi = 0, mag = 0, mdef = 0;
  int mov = 0;

  // ---- Skills, and the growth that opens them.
  int skill1 = 0;
  std::vector<int> skills;
  std::vector<int> awakenSkills;
  int ultimate = 0, spUltimate = 0, awakenUltimate = 0;
  int classSkill = 0;
  int pskill = 0;
  int counterSkill = 0, comboSkill = 0;
  int breakSkill1 = 0, breakSkill2 = 0, breakSkill3 = 0;
  int breakSkill4 = 0, breakSkill5 = 0, breakSkill6 = 0;
  // Shown for the card as a supporter.
  int sup_skill = 0, sup_pskill = 0;
  // Below 0: the card cannot grow so.
  int refineType_limitBreak = 0, refineType_rareUp = 0;
  int awakenRefineType = 0, awakenLevel = 0, awaken_pskill = 0;
  int awakenSPRefineType = 0, awakenSPLevel = 0, awakenSP_pskill = 0;
  int expCurve = 0;

  // ---- The lane battle.
  int attackRange = 0;
  int initPos = 0;
  int radius = 90;
  // Skills used in this order at the start, and those that then repeat.
  std::vector<int> startSkillSequence, loopSkillSequence;

  // ---- The character.
  // Below 1 the bond follows what all characters have in common.
  int kizunaCurve = 0, kizunaMax = 0;
  std::string expeditionEventStart, expeditionEventEnd;
  // The package of the voice, the set of lines, and the entry in the character information.
  std::string cv;
  int dialog = 0;
  int libraryInfo = 0;
  int potentialType = 0;
  int potentialUnlockLevel = -1;
  std::string previewEvent_eventName;
  int previewEvent_startIndex = -1, previewEvent_endIndex = -1;
  int libraryAbilityLevel = -1, libraryAbilitySkill = -1, libraryAbilityLimit = -1;

  // ---- The standing picture, still and animated. Below that limit break it does not move.
  std::string tachieBundle, tachieAsset;
  int tachieSpineUse_limit = 0;
  std::string tachieSpineBundle, tachieSpineAsset;
  double tachieX = 0, tachieHeight = 0, tachieScale = 0;
  float tachieRotate = 0;
  std::string tachieSpineDefaultAnimateIdle, tachieSpineDefaultAnimateWink;
  std::vector<std::string> tachieSpineDefaultAnimateOverride;
  std::string tachieSpineDefaultSkin;
  std::string tachieExtraPrefab;
  bool tachieSpineIsFull = false;
  // The same for all ages.
  std::string tachieFullBodyNormalURL;
  std::string tachieSpineNormalBundle, tachieSpineNormalAsset;
  double tachieNormalX = 0, tachieNormalHeight = 0, tachieNormalScale = 0;
  float tachieNormalRotate = 0;
  std::string tachieSpineNormalDefaultAnimateIdle, tachieSpineNormalDefaultAnimateWink;
  std::string tachieSpineNormalDefaultSkin;
  std::string tachieNormalExtraPrefab;

  // ---- Other pictures: behind the card, of the whole body, and the illustrations.
  std::string bgBundle, bgAsset;
  std::string tachieFullBodyURL;
  std::string cgPrefab1Bundle, cgPrefab1Asset;
  std::string cgPrefab2Bundle, cgPrefab2Asset;
  std::string cgPrefab3Bundle, cgPrefab3Asset;

  // ---- The figures of battles and maps. An animation without a name is that of the edition.
  std::string btSpineBundle, btSpineAsset, btSpineSkin;
  std::string btSpineIdle, btSpineWalk, btSpineRun, btSpineAttack, btSpineWound, btSpineStun;
  double btSpineX = 0, btSpineY = 0;
  float btSpineScale = 0;
  std::string btIconBundle, btIconAsset;
  std::string mapSpineBundle, mapSpineAsset, mapSpineSkin;
  std::string bundle3D, asset3D;
  std::string bt3DBundle, bt3DAsset;
  float bt3DOffsetHeight = 0;

  FIELDS(CardInformation, SerialDataInfo, title, originIDBind, gridRangeX, gridRangeY, isMain,
         isUsedSkin, weightLV, job, elem, role, atlasName_v2, iconName_v2, actionTimes, baseCost,
         resistance_earth, resistance_water, resistance_fire, resistance_wind, resistance_light,
         resistance_dark, tag, equipmentType, bufResist, hp, mp, atk, def, agi, mag, mdef, mov,
         skill1, refineType_limitBreak, refineType_rareUp, ultimate, spUltimate, awakenUltimate,
         awakenSkills, skills, attackRange, initPos, radius, startSkillSequence, loopSkillSequence,
         classSkill, pskill, sup_skill, sup_pskill, counterSkill, comboSkill, awakenRefineType,
         awakenLevel, awaken_pskill, awakenSPRefineType, awakenSPLevel, awakenSP_pskill,
         breakSkill1, breakSkill2, breakSkill3, breakSkill4, breakSkill5, breakSkill6, expCurve,
         kizunaCurve, kizunaMax, expeditionEventStart, expeditionEventEnd, cv, dialog, libraryInfo,
         potentialType, potentialUnlockLevel, tachieBundle, tachieAsset, tachieSpineUse_limit,
         tachieSpineBundle, tachieSpineAsset, tachieHeight, tachieRotate, tachieX, tachieScale,
         tachieSpineDefaultAnimateIdle, tachieSpineDefaultAnimateWink,
         tachieSpineDefaultAnimateOverride, tachieSpineDefaultSkin, tachieExtraPrefab,
         tachieSpineIsFull, bgBundle, bgAsset, tachieFullBodyURL, cgPrefab1Bundle, cgPrefab1Asset,
         cgPrefab2Bundle, cgPrefab2Asset, cgPrefab3Bundle, cgPrefab3Asset, btSpineBundle,
         btSpineAsset, btSpineSkin, btSpineIdle, btSpineWalk, btSpineRun, btSpineAttack,
         btSpineWound, btSpineStun, btSpineX, btSpineY, btSpineScale, btIconBundle, btIconAsset,
         mapSpineBundle, mapSpineAsset, mapSpineSkin, bundle3D, asset3D, bt3DBundle, bt3DAsset,
         bt3DOffsetHeight, previewEvent_eventName, previewEvent_startIndex, previewEvent_endIndex,
         libraryAbilityLevel, libraryAbilitySkill, libraryAbilityLimit, tachieFullBodyNormalURL,
         tachieSpineNormalBundle, tachieSpineNormalAsset, tachieNormalX, tachieNormalHeight,
         tachieNormalScale, tachieNormalRotate, tachieSpineNormalDefaultAnimateIdle,
         tachieSpineNormalDefaultAnimateWink, tachieSpineNormalDefaultSkin, tachieNormalExtraPrefab)
};

class CardData : public Table<CardInformation> {
 public:
  using Type = CardType;
  using CardSkillLimited = ::CardSkillLimited;
  using Infos = std::vector<RecordPtr<CardInformation>>;
  // Answers true for a record to leave out.
  using NeedFilter = std::function<bool(const CardInformation&)>;

  static CardData& GetInstance() { return Singleton<CardData>(); }
  CardData() : Table("Card") {}

  // Adds the records to those that stand here, and replaces those of the same id: cards that a
  // later file lacks stay known.
  bool SetDataInfo(std::string json) override;

  RecordPtr<CardInformation> GetDataInfo(int id) const;
  // The avatar's record: the one marked so, or that of the player's first card.
  RecordPtr<CardInformation> GetDataInfoMain() const;
  // -1 without a record.
  int GetCardBaseID(int cardID) const;
  // Empty without a record.
  static std::string GetCacheName(int cardID);
  // Where that card of the player's starts in a team; behind all others when there is none.
  static int GetInitPosByAssetID(std::string_view assetID);

  // ---- Lists, in the order of the table.
  // The fighting cards that a player can own.
  Infos GetPlayerCardDatas(const NeedFilter& needFilter = {}) const;
  // The first call that finds any decides for all later ones.
  const Infos& GetPlayerMemoryCardData(const NeedFilter& needFilter = {});
  Infos GetMonsterCardDatas(bool needCharInfo, const NeedFilter& needFilter = {}) const;
  // The first so many by their `order`, those that the player owns before the others.
  static Infos GetSortedQuestForSpeedAccess(const Infos& allCards, int displayLimit);
  // What filters can choose from.
  ValueRange GetLimitRange() const;
  ValueRange GetRareRange() const;
  ValueRange GetJobRange() const;
  ValueRange GetElemRange() const;
  ValueRange GetCardTypeRange() const;

  // ---- Levels.
  // The highest level that the card can ever reach.
  static int GetMaxLevelPossible(const CardInformation& info);
  // The highest for the player's card as it is; `accountMaxCheckSystemMax` counts the highest level
  // that accounts can reach in place of the player's own.
  static int GetMaxLevel(const Card& card, bool accountMaxCheckSystemMax);
  // The limit break that a card of that level must have had.
  static int GetLimitFromLevel(int level);

  static std::string GetKizunaNameByCardType(int cardType);
  static std::string GetKizunaNameByCardType(const CardInformation& info);
  // The ids of the cards that the player has marked.
  static std::vector<int> GetFavoriteList();
  // Whether there is another skin for the card.
  static bool CheckCardSkin(int cardID);

  // ---- Names of animations and skins; those of the edition without a record.
  static std::string GetIdleName_tachie(const CardInformation* info);
  static std::string GetWinkName_tachie(const CardInformation* info);
  static std::string GetSkinName_tachie(const CardInformation* info);
  static std::string GetIdleName_battle(const CardInformation* info);
  static std::string GetWalkName_battle(const CardInformation* info);
  static std::string GetRunName_battle(const CardInformation* info);
  static std::string GetAttackName_battle(const CardInformation* info);
  static std::string GetWoundName_battle(const CardInformation* info);
  static std::string GetStunName_battle(const CardInformation* info);
  static std::string GetSpineAssetName_battle(const CardInformation* info,
                                              const UserInfo* avatar = nullptr);

  // ---- The sort texts of the list being shown, by the name that the list has for each card.
  void SnapShotTableByUID(std::string_view sortType, const OrderedMap<std::string, int>& indices,
                          const OrderedMap<std::string, std::shared_ptr<const Card>>& cards);
  void ClearSnapShot() { snapShotTable.clear(); }
  std::unordered_map<std::string, std::string> snapShotTable;

 protected:
  void Loaded(Records& records) override;

 private:
  Infos memoryCardTable_;
  // Records whose names were asked for; they keep them when the table is filled anew.
  std::unordered_map<int, RecordPtr<CardInformation>> cacheNameList_;
};
