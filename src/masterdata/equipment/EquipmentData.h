// The equipment that cards wear. Its record says what a piece is worth when new; how far a player
// has brought one stands in the owned piece (Asset): enhancement, rarity, limit breaks, affixes and
// customisations.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/Table.h"
#include "masterdata/ValueRange.h"
#include "masterdata/items/Asset.h"
#include "masterdata/items/Stuff.h"
#include "masterdata/skills/AbilityStatus.h"

struct Card;
struct CurveInformation;
struct EquipTypeInformation;

struct EquipmentInformation : SerialDataInfo, AbilityStatus::ForInt {
  RecordPtr<EquipTypeInformation> equipType() const;

  // The stats of a piece in that state, without its affixes and customisations.
  AbilityStatus::ForDouble GetStatus(int enhance, int limit_now, int rare_now,
                                     int enhanceBonus) const;
  // Those that are not 0 in the order in which they are shown, rates as percentages.
  OrderedMap<std::string, float> GetAbilityList(int enhance, int limit_now, int rare_now,
                                                int enhanceBonus) const;
  // Those above 0 as one text for the player.
  std::string GetAbilityString(int enhance, int limit_now, int rare_now, int enhanceBonus) const;
  int GetEnhanceMax(int rare_now) const;

  // What a sale brings, `stuffMax_equipSell` lines at most.
  std::vector<Stuff> GetSellResult(int stuffMax_equipSell) const;

  // The text by which a piece takes its place in a sorted list. `abilityValue` is the stat that was
  // sorted by, -1 for other sort types.
  using SerialDataInfo::GetSortUID;
  std::string GetSortUID(std::string_view sortType, int index, const Asset* asset,
                         double& abilityValue) const;
  // The number that such a text begins with, where the sort type is the power or a stat.
  std::optional<double> SortedStat(std::string_view sortType, const Asset& asset) const;
  // Whether a list filtered by texts as "RARE_3" shows the piece.
  bool CanDisplay(const std::vector<std::string>& filterList, const Asset* asset,
                  bool isIntersection) const;

  // Whether the affixes can be drawn anew.
  bool CanRefreshBuild() const;
  bool CanCustomize() const;
  // What the customisations of a piece give; none for a piece that cannot be customised.
  std::optional<AbilityStatus::ForDouble> GetCustomizeAbility(const Asset& asset) const;
  struct Customize {
    // The number of the slot, from 1, and which of `curveAbility_customize` it drew.
    int slot = 0;
    int curveIndex = 0;
    int grade = 0;
  };
  std::optional<AbilityStatus::ForDouble> GetCustomizeAbility(
      int rare, const std::vector<Customize>& specialize) const;
  // One stat of a customisation. In spite of its name it draws nothing: the grade was drawn before.
  double CustomizeRandom(std::string_view ability, int gradeRandom, double origValue,
                         bool isInt) const;

  // Its EquipTypeData record.
  int type = 0;
  // Tags that other records name; the piece's own id is always among them.
  std::vector<int> tag;
  // The cap of the enhancement; 0 or less: the common one for the piece's rarity.
  int max_enhance = 0;
  // The refine type of each kind of upgrade; 0 or less: there is no such upgrade.
  int refineType_enhance = 0;
  int refineType_rare = 0;
  int refineType_limit = 0;
  int refineType_enhanceBonus = 0;
  int max_enhanceBonus = 0;
  // The stat curves of enhancement, limit breaks and bonus enhancement (-1: none).
  int curveAbilityType1_enhance = 0;
  int curveAbilityType2_enhance = 0;
  int curveAbilityType1_limitBreak = 0;
  int curveAbilityType2_limitBreak = 0;
  int abCurve_enhanceBonus = -1;
  // What each enhancement adds to every base stat that the piece has, and to each rate.
  double enhanceBonusRate = 1;
  double criRateEnhanceBonusRate = 0;
  double criRateReduceEnhanceBonusRate = 0;
  double criDamageRateEnhanceBonusRate = 0;
  double criDamageRateEnhanceBonusRateReduce = 0;
  double skillPowerRateEnhanceBonusRate = 0;
  double skillPowerRateReduceEnhanceBonusRate = 0;
  double damageReduceRateEnhanceBonusRate = 0;
  double damageReduceRateReduceEnhanceBonusRate = 0;
  double penetrationReduceEnhanceBonusRate = 0;
  // The weapons that the card's battle figure shows.
  std::string bundle3D_main;
  std::string asset3D_main;
  std::string bundle3D_sub;
  std::string asset3D_sub;
  bool canSell = false;
  int id_sell1 = -1;
  int amount_sell1 = -1;
  int id_sell2 = -1;
  int amount_sell2 = -1;
  // Above 0 the first or second affix can be drawn anew.
  int regachaID_prefix = 0;
  int regachaID_suffix = 0;
  std::vector<int> refineType_regacha;
  // Customisation: its slots, its price, the grade that changes nothing, and the stat curves that a
  // slot can draw.
  int max_customize = 0;
  int refineType_customize = 0;
  int grade_customize = 0;
  std::vector<int> curveAbility_customize;
  FIELDS(EquipmentInformation, SerialDataInfo, ABILITY_STATS, type, tag, max_enhance,
         refineType_enhance, refineType_rare, refineType_limit, refineType_enhanceBonus,
         max_enhanceBonus, curveAbilityType1_enhance, curveAbilityType2_enhance,
         curveAbilityType1_limitBreak, curveAbilityType2_limitBreak, abCurve_enhanceBonus,
         enhanceBonusRate, criRateEnhanceBonusRate, criRateReduceEnhanceBonusRate,
         criDamageRateEnhanceBonusRate, criDamageRateEnhanceBonusRateReduce,
         skillPowerRateEnhanceBonusRate, skillPowerRateReduceEnhanceBonusRate,
         damageReduceRateEnhanceBonusRate, damageReduceRateReduceEnhanceBonusRate,
         penetrationReduceEnhanceBonusRate, bundle3D_main, asset3D_main, bundle3D_sub, asset3D_sub,
         canSell, id_sell1, amount_sell1, id_sell2, amount_sell2, regachaID_prefix,
         regachaID_suffix, refineType_regacha, max_customize, refineType_customize, grade_customize,
         curveAbility_customize)
};

class EquipmentData : public Table<EquipmentInformation> {
 public:
  using Infos = std::vector<RecordPtr<EquipmentInformation>>;

  static EquipmentData& GetInstance() { return Singleton<EquipmentData>(); }
  EquipmentData() : Table("Equipment") {}

  // In the order of the table, each once.
  Infos GetDataInfos(const std::vector<int>& ids) const { return FindByIDs(ids); }
  // One piece of each kind, as if the player owned them all.
  AssetList GetFakeAssetList() const;
  // From the lowest to the highest rarity that players get to see.
  ValueRange GetRareRange() const;

  // What a card has from the pieces that it wears.
  static AbilityStatus::ForDouble GetAbilityByCard(const Card& card, bool isShowIsntEquip);
  // What pieces give together, affixes and customisations included. `infos` holds their records;
  // without any they are looked up. Pieces that are no equipment count only with `isShowIsntEquip`.
  static AbilityStatus::ForDouble GetAbility(const AssetList& equips, const Infos& infos,
                                             bool isShowIsntEquip);
  // A rate raised by the step of a growth curve; as it is when there is no such step.
  static double GetEnhanceBonusRate(double origEnhanceBonusRate, int curveType, int enhanceBonus);
  // The same with the curve's row at hand; the rate as it is without one.
  static double GetEnhanceBonusRate(double origEnhanceBonusRate, const CurveInformation* curveInfo);

  // The detail screen of a piece: the package and the asset, for the lobby to open.
  struct DetailUI {
    std::string bundle;
    std::string asset;
  };
  static DetailUI GetEquipDetailUI(int equipID, const EquipmentInformation* info = nullptr);

 protected:
  void Loaded(Records& records) override;
};
