// What a battle in turns says of its skills, and what then happens: with the game's own tables,
// against opponents without an element, a defence or luck.
#include <gtest/gtest.h>

#include <filesystem>
#include <regex>

#include "battle/OwnSettings.h"
#include "battle/classic/UnwatchedBattle.h"
#include "battle/rules/GuildSkillManager.h"
#include "battle/session/BattleSetup.h"
#include "engine/files/Files.h"
#include "engine/objects/Object.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/skills/AbilityStatus.h"
#include "masterdata/skills/SkillData.h"
#include "model/social/PlayerData.h"

namespace {
using Skill = RecordPtr<SkillInformation>;

// The last number of a text.
int NumberIn(const std::string& text) {
  // Stays 0 when the text has no digits. Signs and points are not part of a match, so "12.5" gives
  // 5.
  int number = 0;
  const std::regex digits("[0-9]+");
  for (std::sregex_iterator found(text.begin(), text.end(), digits), end; found != end; ++found) {
    number = std::stoi(found->str());
  }
  return number;
}

// Orders one skill, or one stamp, and hears what is said of it.
class OneOrder : public TurnBaseBattleUIBase {
 public:
  // Asks for the text before the skill is carried out, so that it is a forecast and not read from
  // the outcome.
  void ShowBattleCommand(std::shared_ptr<TurnUnit> unit) override {
    // Silences everyone first, herself included. Only then does she get her skill, so the numbers
    // that rise come from the one order. With a stamp she stays idle.
    for (TurnUnit* other : field->ListUnitData) other->NextSkillID = FixedSkill::kDoNothing;
    if (stamp) {
      field->guildCommand.skill = stamp;
      told = GuildSkillManager::AsUsed(*stamp).GetInfo(*master, *unit);
    } else {
      const ForeseenUnit she(*unit);
      unit->NextSkillID = skill;
      told = unit->FindSkill(skill)->GetInfo(*she, *she);
    }
  }
  // Keeps the numbers in the order in which they rise, because Do compares the first one.
  void ShowDamageObject(const DamageNumber& number) override { shown.push_back(number.value); }

  // Do fills these in between building the battle and running it, for the field exists only once
  // the battle does.
  TurnField* field = nullptr;
  int skill = 0;
  Skill stamp;
  std::shared_ptr<BattleUnitData> master;
  std::string told;
  std::vector<int> shown;

 private:
  FIELDS(OneOrder, TurnBaseBattleUIBase)
};
REGISTER_COMPONENT(OneOrder);

// The outcome of one order: what was said, and what was seen on the field.
struct Deed {
  std::string told;
  // The first number that rose, or the shield that she has.
  int done = 0;
  // What became of both sides.
  bool hurts = false, helps = false;
};

class ToldNumbers : public testing::Test {
 protected:
  void SetUp() override {
    UseOwnSettings();
    // The name of a file decides which table it fills. Folders are passed over, as they cannot be
    // read as a table.
    for (const auto& file : std::filesystem::directory_iterator("content/tables")) {
      if (!file.is_regular_file()) continue;
      ASSERT_TRUE(TableFile::Fill(file.path().filename().string(), ReadFile(file.path()).value()));
    }
  }
  void TearDown() override {
    BattleDataCache::ClearSetting();
    BuffManager::GetInstance().Reset();
    ResetSingletons();
  }

  // Builds her from a card, as a player would own it, with every skill and the ultimate improved
  // equally.
  static std::shared_ptr<BattleUnitData> Heroine(int id, int level, int improved) {
    auto owner = std::make_shared<PlayerData>();
    owner->profile = std::make_shared<UserInfo>();
    const auto info = CardData::GetInstance().GetDataInfo(id);
    auto card = std::make_shared<Card>("C", id, info->rare, 0, 0, 0);
    card->SetLevel(level, info.get());
    const BattleMapPoint place;
    auto she = std::make_shared<BattleUnitData>(nullptr, &place, info, owner, card);
    for (const auto& skill : she->SkillList) skill->Enhance = improved;
    she->ultimateSkill->Enhance = improved;
    // A rate below zero keeps criticals out, which would raise the blow above the number told.
    she->status_all->criRate = -1;
    // Enough MP for her ultimate, too.
    she->mp = TurnUnit::kFullMP;
    // Nearly all her HP are missing, so that a heal has room to show its full amount.
    she->hp = 1;
    return she;
  }

  // Plays a single turn with one skill, or with one stamp when it is given, and compares the units
  // on the field with the data from which they were built.
  static Deed Do(std::shared_ptr<BattleUnitData> she, int skill, const Skill& stamp = nullptr) {
    BattleContext& context = BattleContext::Main();
    // Buffs and random numbers start afresh in each call, so the order in which skills are tried
    // does not matter.
    context.buffs.Reset();
    context.buffs.SetGlobalBuff({kInTurns});
    context.random.Seed(1);
    auto map = std::make_shared<BattleMapInformation>();
    map->maxTurn = 1;
    map->AutoSetup();
    auto profile = std::make_shared<UserInfo>();
    // The stamp has to be among the profile's guild skills for the battle to know it.
    if (stamp) profile->guildSkills = {stamp->id};
    auto opponent = std::make_shared<BattleUnitData>();
    opponent->Team = 1;
    opponent->elem = -1;
    // So many HP that no blow ends the battle or is cut short.
    opponent->hp = opponent->maxHp = 1'000'000'000;

    Object& player = Object::Create("Player");
    OneOrder& orders = player.Add<OneOrder>();
    UnwatchedBattle battle({.map = map,
                            .units = {she, opponent},
                            .profile = profile,
                            .script = {"", "function InitRandomSeed() end", ""}},
                           orders);
    orders.field = &battle.field();
    orders.skill = skill;
    orders.stamp = stamp;
    // ShowBattleCommand uses the master only for a stamp, so he is made only then.
    if (stamp) orders.master = BattleSetup::MakeGuildMaster(*map, *profile);
    battle.Run();
    // The list keeps the order of the input: she is at the front, the opponent at the back.
    const TurnUnit& user = *battle.field().OriginListUnitData.front();
    const int shield = user.BuffCount(FixedBuff::kShield);
    // A skill that only shields raises no number, so then the shield itself is what was done.
    Deed deed{orders.told, orders.shown.empty() ? shield : orders.shown.front()};
    deed.hurts = battle.field().OriginListUnitData.back()->hp < opponent->hp;
    deed.helps = user.hp > she->hp || shield > 0 || user.HasBuff(kWoundUp);
    // Removes the player before the next call creates another. The deed holds copies and outlives
    // him.
    player.Destroy();
    return deed;
  }

  static constexpr int kInTurns = 85001, kWoundUp = 83011;
};

// Tries every skill of twelve cards, new and improved, and then six stamps, each in a battle of
// its own.
TEST_F(ToldNumbers, AreWhatThenHappens) {
  // A defence is never less than 1, which takes a little from each blow.
  constexpr int kLost = 4;
  // With the tolerance of 4, a text that says 500 fits any result from 496 to 504. The trace shows
  // the text when it fails.
  const auto compare = [](const Deed& deed) {
    SCOPED_TRACE(deed.told);
    EXPECT_NEAR(NumberIn(deed.told), deed.done, kLost);
  };
  for (int id = 10101; id <= 10112; ++id) {
    for (const auto& [type, level, improved] :
         {std::tuple{"normal", 1, 0}, {"normal", 60, 9}, {"player3v3", 20, 4}}) {
      // Set before she is built, and it holds for all her battles in this round.
      BattleDataCache::SetType(type);
      const auto she = Heroine(id, level, improved);
      // The ultimate is not part of SkillList and has to be added by hand.
      std::vector<int> skills{she->ultimateSkill->ID};
      for (const auto& skill : she->SkillList) skills.push_back(skill->ID);
      for (const int skill : skills) compare(Do(she, skill));
    }
  }
  // The last round has left its own type behind, under which the stamps are not to be tried.
  BattleDataCache::ClearSetting();
  const auto she = Heroine(10101, 20, 0);
  for (const int stamp : {64000, 64001, 64002, 64003, 64004, 64021}) {
    compare(Do(she, 0, SkillData::GetInstance().GetDataInfo(stamp)));
  }
}

// These skills do two things, and NumberIn sees only one number. So here it is checked that the
// opponent lost HP and that she gained HP, a shield or the buff kWoundUp.
TEST_F(ToldNumbers, WhatASkillDoesToTheOtherSideFollows) {
  constexpr std::pair<int, int> kOnBothSides[] = {{10101, 60013}, {10104, 60043}, {10104, 60045},
                                                  {10108, 60085}, {10109, 60095}, {10110, 60105}};
  for (const auto& [id, skill] : kOnBothSides) {
    const Deed deed = Do(Heroine(id, 20, 0), skill);
    SCOPED_TRACE(deed.told);
    EXPECT_TRUE(deed.hurts);
    EXPECT_TRUE(deed.helps);
  }
}
}  // namespace
