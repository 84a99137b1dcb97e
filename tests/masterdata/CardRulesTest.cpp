// What a player's card is worth, and what it can become.
#include "core/CoreTest.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "masterdata/AccountPort.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CardPotentialData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/SkillData.h"

// The tables know accounts only from afar.
struct UserInfo {};

namespace {
// UserInfo is empty here, so this object carries no data. The tests hand on its address alone, to
// the status input or as the player's own profile.
const UserInfo kProfile;

class CardRulesTest : public CoreTest {
 protected:
  // The caption pads the first number to five digits and two decimals and the second to four
  // digits, so 2 and 12 give "00002.00_0012". SortByTheShownValue compares its keys with text in
  // this shape.
  CardRulesTest() {
    UseCaptions(R"({"2_lobby_sort_format_8_8": {"en": "{0:00000.00}_{1:0000}"}})");
  }
  // A later call has to pass the full list of settings again, as CapLevelsByLimitBreaks does when
  // it changes one number.
  static void Configure(const std::string& json) { ConfigIntData::GetInstance().SetDataInfo(json); }
  static void ConfigureReal(const std::string& json) {
    ConfigDoubleData::GetInstance().SetDataInfo(json);
  }
  // The brackets turn the text into a table. It may hold several records parted by commas, but the
  // one returned is that with id 1, so one of them needs this id.
  static RecordPtr<CardInformation> Add(const std::string& json) {
    CardData::GetInstance().SetDataInfo("[" + json + "]");
    return CardData::GetInstance().GetDataInfo(1);
  }
  // The assetID tells one owned piece from another, while the id is that of its equipment record,
  // so two pieces may share it. A buildID of 0 leaves the attribute out altogether instead of
  // storing a zero.
  static std::shared_ptr<Asset> Piece(std::string assetID, int id, int buildID = 0) {
    auto piece = std::make_shared<Asset>();
    piece->assetID = std::move(assetID);
    piece->id = id;
    if (buildID) piece->attribute["buildID"] = buildID;
    return piece;
  }
};
}  // namespace

TEST_F(CardRulesTest, GrowStats) {
  // The 100 is spread over the steps from rare 3 to rareMax 5, so each step gives 50. Nothing of
  // it is due at rarity 3.
  Configure(R"([{"key": "ability_add_from_rareUp_hp", "content": 100}])");
  auto info = Add(R"({"id": 1, "rare": 3, "rareMax": 5, "hp": 100, "atk": 7, "agi": 12})");
  // 100 / 20 levels, the card itself, a quarter for each rarity, a sixth for each limit break.
  EXPECT_DOUBLE_EQ(info->GetHP(1, 3, 0, true), 5 + 100 + 75);
  // One step above the card's own rarity: 50 from the setting, 5 for the level, 100 for the card
  // and 4 times 25 for the rarity, 255 in all.
  EXPECT_DOUBLE_EQ(info->GetHP(1, 4, 0, true), 50 + 5 + 100 + 100);
  EXPECT_DOUBLE_EQ(info->GetHP(1, 5, 0, true), 100 + 5 + 100 + 125);
  // Level 40 gives 40 times 5, rarity 3 gives 75 and three limit breaks give three sixths of 100,
  // together 425.
  EXPECT_DOUBLE_EQ(info->GetHP(40, 3, 3, true), 200 + 100 + 75 + 50);
  // Memory cards: 20 levels and 5 limit breaks double them, rarity counts for nothing.
  EXPECT_DOUBLE_EQ(info->GetHP(10, 5, 5, false), 50 + 100 + 100);
  // Twenty levels at 7 / 20 each add 7 to the card's own 7. Rarity and limit breaks are 0 and add
  // nothing.
  EXPECT_DOUBLE_EQ(info->GetATK(20, 0, 0, true), 14);
  EXPECT_EQ(Logged("rareUp_atk"), 0) << "that setting may be absent";
  EXPECT_EQ(info->GetAGI(), 12);
}

// Each source of health adds an amount of its own size, from 5 for the bond to 77000000 for the
// library, so a source that is lost or counted twice shows in the digits of the sum.
TEST_F(CardRulesTest, SumWhatTheCardAndItsPlayerHave) {
  Configure(R"([{"key": "kizuna_curve", "content": 2}])");
  ConfigureReal(R"([{"key": "card_limitbreak_skillPowerRate", "content": 0.1},
    {"key": "ability_add_from_kizuna_hp", "content": 2.5},
    {"key": "ability_add_from_kizuna_criRate", "content": 0.01}])");
  // A bond of 25 is past the 20 of level 2 and short of the 30 of level 3, so the card stands at
  // level 3. The two levels above the first bring 2 times 2.5 health and 2 times 0.01 critical
  // rate.
  ExpCurveData::GetInstance().SetDataInfo(
      R"([{"curve": 2, "level": 1, "totalExperience": 10},
          {"curve": 2, "level": 2, "totalExperience": 20},
          {"curve": 2, "level": 3, "totalExperience": 30}])");
  // The card's potentialType 8 finds this record. Its two curve types, with the 3 stored under
  // "potential@5" as the ordinal, lead to the ability row worth 1000.
  CardPotentialData::GetInstance().SetDataInfo(
      R"([{"id": 5, "type": 8, "curveAbilityType1": 1, "curveAbilityType2": 2}])");
  CurveAbilityData::GetInstance().SetDataInfo(
      R"([{"type1": 1, "type2": 2, "ordinal": 3, "hp": 1000}])");
  // Usages 101 and 102 count towards the player's cards. Usage 5 does not, and its 7 health must
  // be missing from the sum.
  ItemData::GetInstance().SetDataInfo(
      R"([{"id": 40, "usage": 101, "hp": 10000}, {"id": 41, "usage": 102, "atk": 3},
          {"id": 42, "usage": 5, "hp": 7}])");
  EquipmentData::GetInstance().SetDataInfo(R"([{"id": 60, "hp": 200000}])");
  // The originIDBind is what the port receives as characterID, so the library bonus below becomes
  // 77 times 1000000.
  auto info = Add(R"({"id": 1, "originIDBind": 77, "hp": 100, "potentialType": 8})");

  // After the two ids come the rarity, the limit breaks and the experience: rarity 0, two limit
  // breaks and no experience, hence level 1.
  Card card("a", 1, 0, 2, 0, 0);
  card.attribute = {{"kizuna", 25}, {"potential@5", 3}};
  card.reference = {{"weaponslot@0", "sword"}};
  // The second number is how many the player has. Nine of item 40 count once, and the entry with
  // none of them adds nothing.
  const ItemList items = {std::make_shared<Item>(40, 9), std::make_shared<Item>(41, 1),
                          std::make_shared<Item>(42, 1), std::make_shared<Item>(40, 0)};
  AccountPort& account = AccountPort::Current();
  // The return type is written out because a lambda would otherwise return a copy of the list. The
  // list is captured by reference and has to live as long as the port may be asked.
  account.items = [&items]() -> const ItemList& { return items; };
  // The check inside proves that the piece is looked up by the name in the card's weapon slot.
  account.assets = [](const std::vector<std::string>& ids) {
    EXPECT_EQ(ids, std::vector<std::string>{"sword"});
    return AssetList{Piece("sword", 60)};
  };
  account.cardBonuses = [](const UserInfo&, int characterID) {
    AbilityStatus::ForInt library;
    library.hp = characterID * 1000000;
    return std::vector{library};
  };

  // Level 1 and two limit breaks: 5 + 100 + 33.3.
  auto base = info->GetStatus_base(GetStatusInput(card));
  EXPECT_NEAR(base.hp, 138.33, 0.01);
  EXPECT_DOUBLE_EQ(base.skillPowerRate, 0.2);

  GetStatusInput input(card, true, &kProfile);
  // The base of 138.33 enters as 138, so the total is a whole number, 77211143.
  AbilityStatus::ForDouble all = info->GetStatus_all(input);
  // The bond's third level adds 5, the potential 1000, the title 10000 however many there are.
  EXPECT_EQ(all.hp, 138 + 200000 + 5 + 1000 + 10000 + 77000000);
  EXPECT_EQ(all.atk, 3);
  EXPECT_DOUBLE_EQ(all.criRate, 0.02);
  // Nobody fights without defence.
  EXPECT_EQ(all.def, 1);
  // The input made before this change is used again, so the expected 0 also needs it to see the
  // card's new type. The minimum of 1 does not hold for this type.
  card.cardType = 1;
  EXPECT_EQ(info->GetStatus_all(input).def, 0);

  EXPECT_EQ(Logged("Check!!"), 0);
  // An input made from the card alone, without the flag and the profile, still gets an answer but
  // leaves one message in the log.
  info->GetStatus_all(GetStatusInput(card));
  EXPECT_EQ(Logged("Check!!"), 1);
}

TEST_F(CardRulesTest, CapLevelsByRarity) {
  AccountPort::Current().level = [] { return 30; };
  AccountPort::Current().levelMax = [] { return 100; };
  // There is no setting for the step to rarity 3, and it counts as 0. The account's highest level
  // 100 with 5 and 10 therefore makes 115 for a card that can reach rarity 4.
  Configure(R"([{"key": "memoryCardLvMax", "content": 60},
    {"key": "2_rareUp_cardLevelMaxExtra_toRare2", "content": 5},
    {"key": "2_rareUp_cardLevelMaxExtra_toRare4", "content": 10}])");
  auto info = Add(R"({"id": 1, "rare": 2, "rareMax": 4})");
  EXPECT_EQ(CardData::GetMaxLevelPossible(*info), 115);
  Card card("a", 1, 3, 0, 0, 0);
  // At rarity 3 only the 5 of the first step is added, to the account's present level 30. With
  // true it is added to the highest level 100 instead.
  EXPECT_EQ(CardData::GetMaxLevel(card, false), 35);
  EXPECT_EQ(CardData::GetMaxLevel(card, true), 105);
  EXPECT_EQ(Logged("toRare"), 0) << "those settings may be absent";
  // Under this rule a level says nothing about limit breaks, so even 90 implies none.
  EXPECT_EQ(CardData::GetLimitFromLevel(90), 0);
  // Cards of this type take their cap of 60 from memoryCardLvMax, whatever the account's level is.
  card.cardType = 1;
  EXPECT_EQ(CardData::GetMaxLevel(card, false), 60);
}

TEST_F(CardRulesTest, CapLevelsByLimitBreaks) {
  // With cardLvMax_rules at 0 the cap is 40 plus a fixed amount for each limit break. The text
  // stops before that amount, so the test can complete it with 10 or with 0.
  const std::string rules = R"([{"key": "cardLvMax_rules", "content": 0},
    {"key": "cardLvMax_limitBreak_defaultLevelMax", "content": 40},
    {"key": "cardLvMax_limitBreak_limitMax", "content": 6},
    {"key": "cardLvMax_limitBreak_levelAddPerLimit", "content": )";
  Configure(rules + "10}]");
  // A negative limit stands for the general maximum of 6, which gives 40 + 6 * 10. A limit of 2
  // gives 60, and 9 is cut down to 6.
  EXPECT_EQ(CardData::GetMaxLevelPossible(*Add(R"({"id": 1, "limit": -1})")), 100);
  EXPECT_EQ(CardData::GetMaxLevelPossible(*Add(R"({"id": 1, "limit": 2})")), 60);
  EXPECT_EQ(CardData::GetMaxLevelPossible(*Add(R"({"id": 1, "limit": 9})")), 100);
  EXPECT_EQ(CardData::GetMaxLevel(Card("a", 1, 3, 1, 0, 0), false), 50);
  // The levels above 40 are divided by 10 and rounded, with halves going to the even number: 45
  // gives 0.5 and so 0, 55 gives 1.5 and so 2, 65 gives 2.5 and so 2 again.
  const std::pair<int, int> limits[] = {{1, 0}, {40, 0}, {45, 0}, {46, 1}, {55, 2}, {65, 2}};
  for (auto [level, limit] : limits) EXPECT_EQ(CardData::GetLimitFromLevel(level), limit) << level;

  // A limit break that adds nothing implies as many as there can be, or none.
  Configure(rules + "0}]");
  EXPECT_EQ(CardData::GetLimitFromLevel(41), std::numeric_limits<int>::max());
  EXPECT_EQ(CardData::GetLimitFromLevel(40), 0);
}

TEST_F(CardRulesTest, ReplaceSkillsFromTheFourthLimitBreak) {
  // Skills 10 and 20 have a bonus skill to be replaced by. Skills 11 and 30 have none and stay
  // themselves at any limit break.
  SkillData::GetInstance().SetDataInfo(R"([{"id": 10, "bonusSkillID": 110}, {"id": 11},
                                           {"id": 20, "bonusSkillID": 120}, {"id": 30}])");
  auto info = Add(R"({"id": 1, "skill1": 99, "skills": [10, 11], "awakenSkills": [210],
    "ultimate": 20, "awakenUltimate": 220, "pskill": 30, "comboSkill": 40, "breakSkill2": 52})");
  // The first entry of "skills" goes before "skill1", whose 99 is not returned.
  EXPECT_EQ(info->GetSkill1(3), 10);
  EXPECT_EQ(info->GetSkill1(4), 110);
  EXPECT_EQ(info->GetPassiveSkill(6), 30);

  // The awakened skill is found through the skill the card has at that limit break. At 4 the
  // ultimate is 120, so asking for 20 gives -1. Skill 11 has no partner at its place in
  // awakenSkills and gives -1 too.
  EXPECT_EQ(info->GetAwakenSkill(20, 0), 220);
  EXPECT_EQ(info->GetAwakenSkill(20, 4), -1);
  EXPECT_EQ(info->GetAwakenSkill(120, 4), 220);
  EXPECT_EQ(info->GetAwakenSkill(10, 0), 210);
  EXPECT_EQ(info->GetAwakenSkill(11, 0), -1);

  std::vector<std::pair<int, int>> all;
  for (const CardSkillLimited& skill : info->GetAllSkill(4)) {
    all.emplace_back(skill.id, skill.learnBreak);
  }
  // The order is the skills, the combo skill, the ultimate, the break skill and the passive one.
  // Only breakSkill2 has to be learnt, at the second limit break.
  EXPECT_EQ(all, (std::vector<std::pair<int, int>>{
                     {10, 0}, {11, 0}, {40, 0}, {120, 0}, {52, 2}, {30, 0}}));
}

TEST_F(CardRulesTest, AskForMaterialsWhileThereIsANextStep) {
  // The enhanceValue is the step the card stands at, so the first row is the price for going on
  // from one limit break.
  RefineData::GetInstance().SetDataInfo(
      R"([{"type": 3, "enhanceValue": 1, "id_require1": 5000, "amount_require1": 4},
          {"type": 6, "enhanceValue": 0, "id_require1": 6000, "amount_require1": 1}])");
  auto info = Add(R"({"id": 1, "limit": 2, "rare": 3, "rareMax": 4, "refineType_limitBreak": 3,
                      "refineType_rareUp": -1, "awakenRefineType": 5, "awakenSPRefineType": 6})");
  auto require = info->GetLimitBreakRequire(1);
  // The test has to stop here if the list is absent or has another size, since the next lines read
  // its first element.
  ASSERT_TRUE(require && require->size() == 1);
  EXPECT_EQ((*require)[0].id, 5000);
  EXPECT_EQ((*require)[0].amount, 4);
  // At the card's limit of 2 there is no next step and so no list. Rarity 3 could still rise to 4,
  // but a refine type of -1 gives no list either.
  EXPECT_FALSE(info->GetLimitBreakRequire(2));
  EXPECT_FALSE(info->GetRareUpRequire(3));
  // Awakening answers with a plain list: type 6 has a row, while type 5 has none and gives an
  // empty list.
  EXPECT_EQ(info->GetAwakenRequire("awaken_sp").size(), 1u);
  EXPECT_EQ(info->GetAwakenRequire("awaken").size(), 0u);
}

TEST_F(CardRulesTest, CountWornPieces) {
  EquipTypeData::GetInstance().SetDataInfo(
      R"([{"id": 1, "isWeapon": true}, {"id": 2, "isntEquipment": true, "isWeapon": true}])");
  EquipmentData::GetInstance().SetDataInfo(
      R"([{"id": 60, "type": 2, "asset3D_main": "banner"},
          {"id": 61, "type": 1, "asset3D_main": "sword"}])");
  // The port ignores which pieces are asked for, so an empty card will do below. Piece "d" has no
  // equipment record and must drop out of the counts.
  AccountPort::Current().assets = [](const std::vector<std::string>&) {
    return AssetList{Piece("a", 60, 7), Piece("b", 61, 8), Piece("c", 61, 8), Piece("d", 99)};
  };
  BuildData::GetInstance().SetDataInfo(
      R"([{"id": 7, "conditionNumber": 2}, {"id": 8, "conditionNumber": 2}])");
  Card card;
  // With true the banner, which is no equipment, is counted along with both swords. The infos are
  // two because the swords share a record.
  EXPECT_EQ(card.GetEquipList(true).equips.size(), 3u);
  EXPECT_EQ(card.GetEquipList(true).infos.size(), 2u);
  EXPECT_EQ(card.GetEquipList(false).equips.size(), 2u);
  // Both builds need two pieces. Build 8 has "b" and "c", build 7 only "a".
  EXPECT_EQ(card.GetActiveBuilds(true), std::vector<int>{8});
  EXPECT_EQ(card.GetWeapon("normal").assetMain, "sword");
  EXPECT_EQ(card.GetWeapon("worldboss").assetMain, "banner");
}

TEST_F(CardRulesTest, SortByTheShownValue) {
  Configure(R"([{"key": "kizuna_curve", "content": 2}])");
  // Both records share originIDBind 2. The CHAR_ID key shows 5, the order of record 2, and not the
  // 9 of the card itself.
  auto info = Add(R"({"id": 1, "originIDBind": 2, "order": 9, "role": 0, "mov": 4, "hp": 100,
                      "rare": 3}, {"id": 2, "originIDBind": 2, "order": 5})");
  AccountPort::Current().favouredCards = [] {
    return std::optional(std::vector<std::vector<int>>{{7}, {1, 8}, {1}});
  };
  AccountPort::Current().myProfile = [] { return &kProfile; };
  // The HP case follows from this card: 5 for level 1, 100 for itself, 100 for rarity 4 and 33.3
  // for two limit breaks, shown as 238.
  Card card("a", 1, 4, 2, 0, 0);
  struct {
    const char* sortType;
    const char* key;
    double value;
  } cases[] = {
      {"ROLE", "00002.00_0012", 2},          {"MOV", "00004.00_0012", 4},
      {"RARE", "00004.00_0012", -1},         {"LIMIT", "00002.00_0012", -1},
      {"LEVEL", "00001.00_0012", -1},        {"CHAR_ID", "00005.00_0012", -1},
      {"BONUSCARD", "00003.00_0012", 3},     {"HP", "00238.00_0012", 238},
      {"CRIDAMAGERATE", "00000.00_0012", 0}, {"", "00009.00_0001_0012", -1},
  };
  for (const auto& test : cases) {
    // Starting from 0 makes sure that an expected -1 was written by the call.
    double value = 0;
    EXPECT_EQ(info->GetSortUID(test.sortType, 12, card, value), test.key) << test.sortType;
    EXPECT_EQ(value, test.value) << test.sortType;
  }
}

TEST_F(CardRulesTest, ShowTheEditionsPictures) {
  ConfigStringData::GetInstance().SetDataInfo(
      R"([{"key": "2_lobby_fullBody_URL", "content": "https://pictures/"}])");
  // This record names only the figure without "Normal", so tachieX is used although tachieNormalX
  // is set.
  auto info = Add(R"({"id": 1, "tachieX": 3, "tachieNormalX": 4, "tachieSpineAsset": "ilse",
    "tachieSpineBundle": "cards", "tachieSpineDefaultSkin": "red", "tachieFullBodyURL": "ilse",
    "btSpineBundle": "figures", "btSpineAsset": "girl#boy", "btSpineIdle": "wait",
    "cgPrefab2Asset": "second", "cgPrefab3Asset": "third"})");
  EXPECT_EQ(info->GetTachieNormalX(), 3);
  EXPECT_EQ(info->GetTachieSpineAsset(), "ilse");
  // A bare name is completed with the configured address and ".png". The second record's full
  // address comes back as it is.
  EXPECT_EQ(info->GetTachieFullBodyURL(), "https://pictures/ilse.png");
  EXPECT_EQ(CardData::GetSkinName_tachie(info.get()), "red");
  EXPECT_EQ(CardData::GetIdleName_battle(info.get()), "wait");
  EXPECT_EQ(CardData::GetIdleName_battle(nullptr), "idle_f");
  EXPECT_EQ(info->GetCardCG("awaken_sp").asset, "third");
  EXPECT_EQ(info->GetCardCG("awaken").asset, "second");

  auto both = Add(R"({"id": 1, "tachieX": 3, "tachieNormalX": 4, "tachieSpineAsset": "ilse",
    "tachieSpineNormalAsset": "ilse_all", "tachieSpineNormalBundle": "cards_all",
    "tachieFullBodyURL": "http://elsewhere/a.jpg", "tachieFullBodyNormalURL": "b"})");
  EXPECT_EQ(both->GetTachieNormalX(), 4);
  EXPECT_EQ(both->GetTachieSpineAsset(), "ilse_all");
  EXPECT_EQ(both->GetTachieSpineBundle(), "");
  EXPECT_EQ(both->GetTachieFullBodyURL(), "http://elsewhere/a.jpg");
}

TEST_F(CardRulesTest, DressTheAvatarByGender) {
  // The two names are for the two genders. Without a profile neither is chosen, with a profile but
  // no avatar it is the first, and a name without "#" is returned whole.
  EXPECT_EQ(CardInformation::GetMainCardAsset("girl#boy"), "");
  AccountPort& account = AccountPort::Current();
  account.myProfile = [] { return &kProfile; };
  EXPECT_EQ(CardInformation::GetMainCardAsset("girl#boy"), "girl");
  account.avatar = [](const UserInfo&) { return AccountPort::Avatar{.gender = Gender::MALE}; };
  EXPECT_EQ(CardInformation::GetMainCardAsset("girl#boy"), "boy");
  EXPECT_EQ(CardInformation::GetMainCardAsset("both"), "both");
  auto info = Add(R"({"id": 1, "isMain": true, "isUsedSkin": true, "btSpineAsset": "girl#boy"})");
  EXPECT_EQ(CardData::GetSpineAssetName_battle(info.get()), "boy");
}
