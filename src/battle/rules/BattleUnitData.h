// One combatant, in the turn-based battle as on the lane. Its base stats are stored; its final ones
// are worked out from them and from the buffs that reach it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/rules/BattleSkillData.h"
#include "battle/rules/BuffManager.h"
#include "battle/rules/MaskedInt.h"
#include "engine/values/OrderedMap.h"

namespace AbilityStatus {
struct ForDouble;
struct ForInt;
}  // namespace AbilityStatus
struct BattleContext;
struct BattleMapInformation;
struct BattleMapPoint;
struct BuffInformation;
struct Card;
struct CardInformation;
struct PlayerData;

// Everything that a unit holds, in one piece so that it is copied in one piece.
struct BattleUnitValues {
  // The battle it fights in.
  BattleContext* context;

  int wave_id = 0;
  int battle_id = 0;
  // -1 gives the unit no fixed lane.
  int laneIndex = -1;
  int attackRange = 100;
  int initPos = 1000;
  int radius = 90;
  // `initPos` was set by the map, not by the card.
  bool isAbsolutePos = false;
  bool isCannotBeMoved = false;
  bool isBoss = false;
  bool isShadow = false;
  // Where it stands on the lane.
  int pos = 0;

  std::shared_ptr<BattleSkillData> ultimateSkill;
  std::vector<std::shared_ptr<BattleSkillData>> SkillList;
  std::vector<std::shared_ptr<BattleSkillData>> passiveSkillList;
  // From memory units that joined this one, by their card's id.
  OrderedMap<int, std::shared_ptr<BattleSkillData>> memorySkillList;
  // The places in `SkillList` that a lane unit attacks with: first these once, then those for ever.
  std::vector<int> startSkillSequence{0};
  std::vector<int> loopSkillSequence{0};

  // What the turn-based battle has chosen for it.
  BattleUnitData* NextTarget = nullptr;
  int NextSkillID = -1;
  // Whom a memory unit belongs to.
  BattleUnitData* HostTarget = nullptr;
  bool IsActionCompelete = false;
  int actionTimes = 0;
  int stayTurn = 0;

  // The owned card's, or one made up for a unit of the map.
  std::string assetID;
  std::string cacheKey;
  // Its place on the map.
  float x = 0;
  float y = 0;
  float z = 0;
  int id = 0;
  int level = 1;
  int rare = 1;
  int limit = 0;
  int elem = 0;
  int job = 0;
  // 0 teammate, 1 enemy, 2 neutral, 10 teammate memory, 11 enemy memory.
  int Team = 0;
  std::string Name;

  MaskedInt hp;
  MaskedInt maxHp;
  MaskedInt mp;
  MaskedInt shield;
  MaskedInt atk;
  MaskedInt def;
  MaskedInt mag;
  MaskedInt mdef;
  MaskedInt agi;
  // The stats before buffs; copies of the unit share them.
  std::shared_ptr<AbilityStatus::ForDouble> status_all;
  // The same with whole base stats.
  std::shared_ptr<AbilityStatus::ForInt> status_all_int;

  std::vector<int> buildIDs;
  std::vector<int> bossKillerTags;

  std::string SpinePath;
  std::string SpineSkin;
  std::string SpineBundlePath;
  std::string IconPath;
  std::string IconBundlePath;
  std::string WeaponPath_main;
  std::string WeaponBundlePath_main;
  std::string WeaponPath_sub;
  std::string WeaponBundlePath_sub;
  std::string cv;

  RecordPtr<CardInformation> infoRef;
  std::shared_ptr<const PlayerData> playerDataRef;
};

class BattleUnitData : public BattleUnitValues {
 public:
  BattleUnitData();
  explicit BattleUnitData(BattleContext& context);
  // A unit for one point of a quest's map. Without the card's record it is looked up by the point.
  // Units of the map itself have no owned card.
  BattleUnitData(const BattleMapInformation* map, const BattleMapPoint* point,
                 RecordPtr<CardInformation> cardInfo, std::shared_ptr<const PlayerData> playerData,
                 std::shared_ptr<Card> cardStatus);
  // Another unit with a key of its own, at the lane's centre.
  BattleUnitData(const BattleUnitData& other);
  BattleUnitData& operator=(const BattleUnitData&) = delete;

  // By this the buff store and the battle scripts name the unit.
  UnitKey Key() const { return key_; }

  // Takes the stats from the stat block and from what the point overrides.
  void SetAbility(const BattleMapPoint& point);
  // A memory unit joins this one; `point` is this one's.
  void MergeBattleUnit(const BattleUnitData& memory, const BattleMapPoint& point);

  // Base stats with buffs, never below 1.
  double final_atk() const;
  double final_def() const;
  double final_mag() const;
  double final_mdef() const;
  double final_agi() const;
  // Rates: 0.05 is 5 %.
  double final_cri_rate() const;
  double final_hit_rate() const;
  double final_flee_rate() const;
  double final_cri_rate_reduce() const;
  double final_cri_dmg_rate() const;
  double final_cri_dmg_reduce() const;
  double final_skill_power() const;
  double final_skill_power_reduce() const;
  double final_damage_reduce_rate() const;
  double final_damage_reduce_rate_reduce() const;
  double final_penetration_reduce_rate() const;
  double cri_rate() const;
  // Factors of damage taken, of damage dealt, and of what is left of damage taken.
  double damage_boost() const;
  double damage_boost_element() const;
  double reduce_damage(double attackerReduce) const;
  // What the buffs add to physical damage, magic damage and healing received, as shares.
  double damage_ad_change() const;
  double damage_ap_change() const;
  double heal_change() const;

  static double CheckAbilityLimit(double value) { return value > 1 ? value : 1; }
  std::vector<int> allTags() const;

  // Some buffs end when their holder moves, others when it has acted.
  void OnMoved();
  void OnActionOver();

 private:
  // What all buffs that reach the unit add up to, worked out anew when any buff or the unit's place
  // has changed.
  struct BuffSums {
    uint32_t version = 0;
    int pos = 0;
    int team = 0;
    int elem = 0;
    double criRate = 0, hitRate = 0, fleeRate = 0;
    double damageBoost = 0, elementBoost = 0;
    double damageAD = 0, damageAP = 0, heal = 0;
    // One of the buffs is in no table.
    bool isBroken = false;
    // Some change base stats.
    bool hasStats = false;
    bool hasReduction = false;
  };
  const BuffSums& Sums() const;
  BuffSums SumUp() const;
  double FinalStat(int base, double BuffInformation::*share) const;
  double FinalRate(double base, double BuffSums::*added) const;
  void RemoveBuffsEndingOn(int condition);

  // How it is built (BattleUnitBuilding.cpp).
  void TakeLooks(const BattleMapPoint& point);
  Card TakeCard(const BattleMapInformation* map, const BattleMapPoint& point, Card* cardStatus);
  void TakeStats(const Card& card, bool isShowIsntEquip);
  void TakeSkills(const BattleMapPoint& point, const Card& card);
  std::shared_ptr<BattleSkillData> MakeSkill(int id, int enhance) const;
  std::shared_ptr<BattleSkillData> MakeCardSkill(int id, const Card& card) const;

  UnitKey key_;
  mutable BuffSums sums_;
};
