// What single entries of the log do to the observable state and to the battlefield.
#include <gtest/gtest.h>

#include <deque>

#include "PlayerInBattle.h"
#include "battle/rules/BattleReplayLog.h"
#include "battle/rules/lane/IBattleSystem.h"
#include "battle/session/AssetDepot.h"
#include "battle/session/scene/BattleSceneSystem.h"
#include "battle/session/scene/CharacterSpineController.h"
#include "battle/session/scene/EffectPools.h"
#include "engine/figures/Figure.h"
#include "player/WorkshopPage.h"

using namespace RBattleSystem;
using Client::kHeroineIndex;
using Type = Data::BattleActionType;
using Result = Data::EffectResult;
using Effect = Result::EffectType;

namespace {

// A battle that is held before anything has happened: the crew is 0 to 3, two gulls are 4 and 5.
class Playback : public testing::Test {
 protected:
  // Holds a real battle still, so that the tests can feed single entries to the playback and read
  // the observable units and the figures afterwards. With a time scale of 0 the battle's own
  // entries stay away, while Wait still lets animations and delayed effects go on. Play hands an
  // entry to HandleAction just as a running battle would, and Strike is Play for a single blow.
  Playback() {
    player.SetOut(PlayerInBattle::kFirstArea, 5);
    playback = player.Playback();
    field = Client::BattleSceneSystem::Instance;
    playback->playbackTimeScale = 0;
    player.Wait(0.1f);
  }
  Client::ObservableBattleUnitData& Unit(int index) {
    return *playback->CurrentBattleStatus()->GetUnit(index);
  }
  // Entries and results are kept in deques, whose elements stay where they are when more are
  // appended. An entry that is still being acted out therefore remains readable until the test
  // ends.
  void Play(Data::BattleLogEntry entry, std::vector<Result> results = {}) {
    entry.effectResults = kept.emplace_back(std::move(results));
    playback->HandleAction(entries.emplace_back(entry));
  }
  void Strike(int actor, Result result) {
    Play({.actType = Type::DealAtkDamage, .actorIdx = actor, .skillEffectID = 600111}, {result});
  }

  PlayerInBattle player{{.cards = {PlayerInBattle::kWenna, PlayerInBattle::kMarthe,
                                   PlayerInBattle::kMorag, PlayerInBattle::kAurelie}}};
  Ref<Client::BattlePlayer> playback;
  Ref<Client::BattleSceneSystem> field;
  std::deque<Data::BattleLogEntry> entries;
  std::deque<std::vector<Result>> kept;
};

TEST_F(Playback, BlowsCountAsInTheSimulation) {
  const int full = Unit(0).maxHP;
  Play({.actType = Type::EndAttacking, .actorIdx = 0});
  Play({.actType = Type::AddShield}, {{.type = Effect::Shield, .value = 30, .targetIdx = 0}});
  // The shield of 30 takes its part of the 50 first, which leaves 20 for the hit points.
  Strike(4, {.value = 50, .targetIdx = 0});
  EXPECT_EQ(Unit(0).shield.Value(), 0);
  EXPECT_EQ(Unit(0).hp.Value(), full - 20);
  // The gauge of the one who is struck grows by the whole blow, including what the shield took, as
  // a share of 500 and in whole numbers: with 400 hit points, 500 * 50 / 400 gives 62.
  EXPECT_EQ(Unit(0).mp.Value(), 500 * 50 / full);
  EXPECT_EQ(Unit(kHeroineIndex).mp.Value(), 8);
  // Healing comes as a negative value, and what goes beyond the maximum is lost.
  Play({.actType = Type::Healing}, {{.type = Effect::Healing, .value = -999, .targetIdx = 0}});
  EXPECT_EQ(Unit(0).hp.Value(), full);

  // The tick of a buff beats one without filling any gauge; the heroine gets both amounts.
  Strike(1, {.isFromBuff = true, .value = Unit(4).hp.Value(), .targetIdx = 4});
  EXPECT_EQ(Unit(4).hp.Value(), 0);
  EXPECT_EQ(Unit(1).mp.Value(), 0);
  Strike(kHeroineIndex, {.value = 99999, .targetIdx = 5});
  // The 8 from before is unchanged, so the buff's tick gave her nothing either. The blow that
  // fells unit 5 adds 150 and 100, which makes 258.
  EXPECT_EQ(Unit(kHeroineIndex).mp.Value(), 8 + 150 + 100);

  // They fall, whatever else is asked of them.
  Play({.actType = Type::EndAttacking, .actorIdx = 4});
  player.Wait(3);
  EXPECT_FALSE(field->GetCharacter(4)->IsActive());
  EXPECT_EQ(field->GetCharacter(0)->CurrentAnimName(), "idle_f");
}

TEST_F(Playback, AnUltimateThatTakesEffectAtOnceCountsAfterItsHits) {
  playback->skipUlt = true;
  Unit(0).mp.Set(1000);
  const int hp = Unit(5).hp.Value();
  Play({.actType = Type::UltimateSkill, .actorIdx = 0},
       {{.value = 99999, .targetIdx = 4}, {.value = 10, .targetIdx = 5}});
  // The others stand still while the ultimate is shown.
  EXPECT_TRUE(playback->paused.Value());
  EXPECT_EQ(field->GetCharacter(1)->spineAnim->timeScale, 0);
  // The hits must not count yet at 1.3 seconds but must have counted by 1.8.
  player.Wait(1.3f);
  EXPECT_EQ(Unit(5).hp.Value(), hp);
  player.Wait(0.5f);
  EXPECT_FALSE(playback->paused.Value());
  EXPECT_EQ(Unit(5).hp.Value(), hp - 10);
  // The gauge is emptied first and then gets 150 for unit 4, which falls. In the other order
  // nothing would be left.
  EXPECT_EQ(Unit(0).mp.Value(), 150);
  player.Wait(2);
  EXPECT_FALSE(field->GetCharacter(4)->IsActive());
}

TEST_F(Playback, FieldsAndAurasGoWithTheirEndOrTheirOwner) {
  // Counts the effects alive anywhere below the battlefield, whoever owns them.
  auto fields = [&] { return field->GetObject().GetAllInChildren<VFXHandle>().size(); };
  Play({.uniqueActionID = 900, .actType = Type::AOEStart, .actorIdx = 2, .skillIndex = 1});
  player.Wait(0.8f);
  player.Picture("battle-field");
  EXPECT_TRUE(field->GetObject().Find("squall"));

  // One of the heroine's ultimate, whose entry does not name the skill.
  playback->skipUlt = true;
  Play({.uniqueActionID = 901,
        .actType = Type::UltimateSkill,
        .actorIdx = kHeroineIndex,
        .skillIndex = 1});
  // The skill has to be found through the source: 902 points back to 901, whose entry has the
  // skill index.
  Play({.uniqueActionID = 902,
        .sourceActionID = 901,
        .actType = Type::AOEStart,
        .actorIdx = kHeroineIndex,
        .skillIndex = -2});
  EXPECT_TRUE(field->GetObject().Find("heal")) << "the effect of the second stamp";
  Play({.sourceActionID = 902,
        .actType = Type::AOEEnd,
        .actorIdx = kHeroineIndex,
        .skillIndex = -2});
  player.Wait(1);
  // The end names 902, so only that field goes and 900 is still there.
  EXPECT_EQ(fields(), 1u);

  int alight[] = {80001};
  const Object& chest = field->GetCharacter(2)->Middle();
  // The same buff added twice must show a single aura.
  for (int twice = 0; twice < 2; ++twice) {
    Play({.actType = Type::AddBuff}, {{.type = Effect::Buff, .targetIdx = 2, .buffIDs = alight}});
  }
  EXPECT_EQ(chest.ChildCount(), 1u);
  // The owner of field 900 falls. Both the aura and the field go with it, though no entry ends
  // either.
  Strike(4, {.value = 99999, .targetIdx = 2});
  player.Wait(0.6f);
  EXPECT_EQ(chest.ChildCount(), 0u);
  EXPECT_EQ(fields(), 0u);
}

TEST_F(Playback, AFieldOfAnUnknownSkillHasAnEmptyPlaceholder) {
  // Index 99 has no effect to show, so an object with a made-up name takes its place and the entry
  // is still played.
  Play({.uniqueActionID = 900, .actType = Type::AOEStart, .actorIdx = 2, .skillIndex = 99});
  EXPECT_TRUE(field->GetObject().Find("Dummy_AOE_0"));
}

TEST_F(Playback, ARefusedRequestArmsAndOneAfterAWaveBelongsToItsStart) {
  // The gauge is not full, so the first request arms the unit and the second disarms it. Neither
  // is written to the replay log.
  playback->UnitUseUltSkillEvent(1);
  EXPECT_TRUE(Unit(1).autoImmediately.Value());
  playback->UnitUseUltSkillEvent(1);
  EXPECT_FALSE(Unit(1).autoImmediately.Value());
  const auto& commands = BattleDataCache::battleReplayLog->rbattleCommands;
  EXPECT_TRUE(commands.empty());

  playback->playbackTimeScale = 4;
  IBattleSystem& battle = *player.Controller()->GetBattleSystem();
  while (battle.GetCurrentBattleState().wave == 0) player.Wait(0.01f);
  // The simulation is already in the next wave while the shown time still belongs to the old one.
  // A request made now is logged at tick 0 of the new wave, not at the old tick.
  ASSERT_GT(playback->currentTimeStamp.Value(), 100);
  // Fills the gauge in the simulation itself, which decides whether the request is accepted.
  battle.ModifyUnitMP(kHeroineIndex, 1000);
  playback->UnitUseUltSkillEvent(kHeroineIndex);
  ASSERT_EQ(commands.size(), 1u);
  EXPECT_EQ(commands[0].time, 0);
}

TEST_F(Playback, AFigureWithoutATemplateKeepsItsPlaceAndLanesWrapRound) {
  player.ExpectError("battleunitprefabs: nobody");
  // Adds units 6 to 11 as copies of unit 4's data; only the first has an id without a template.
  for (int index = 6; index < 12; ++index) {
    auto unit = std::make_shared<Client::ObservableBattleUnitData>(Unit(4).battleUnit);
    unit->idx = index;
    if (index == 6) unit->id = "nobody";
    field->CreateNewUnit(unit);
  }
  // A blow on the unit without a figure must be borne as well.
  field->HandleDealDamage(6, {.toDie = true});
  // The missing figure leaves a gap, so the later ones are still found under their own index.
  EXPECT_EQ(field->GetCharacter(11)->idx, 11);
  // Unit 9 is five places after unit 4 and stands at the same height again.
  EXPECT_EQ(field->GetCharacterPosition(9).y, field->GetCharacterPosition(4).y);
  EXPECT_EQ(field->GetCharacter(19999), nullptr);
}

TEST_F(Playback, APoolKeepsOnlySoMany) {
  auto& pool = field->battleVFXRoot->Add<BattleVFXObjectPool>();
  // Before Setup there is nothing to copy, so nothing is spawned.
  EXPECT_EQ(pool.SpawnVFX({}), nullptr);
  const auto hit = Client::AssetDepot::GetAssetWithID<TemplateAsset>("bg", "effects/hit");
  pool.Setup(hit, 1, 2, 0.5f);
  const Ref<BattleVFX> first = pool.SpawnVFX({}), second = pool.SpawnVFX({}),
                       third = pool.SpawnVFX({});
  // Longer than the half second an effect lives. All three are back by then, but the pool keeps
  // two and the third is destroyed.
  player.Wait(0.6f);
  EXPECT_FALSE(third);
  // The one returned last is given out first. The first one therefore still lies in the pool, and
  // recycling it again is an error.
  EXPECT_EQ(pool.SpawnObject(), second.Get());
  player.ExpectError("in its pool already");
  pool.Recycle(first);
  // A new setup throws away what the pool was holding.
  pool.Setup(hit, 1, 2, 0.5f);
  EXPECT_FALSE(first);
}

TEST(Pools, StandInTheWorkshop) {
  PlayerOnPage player("pools");
  player.Tap("workshop_light");
  player.Wait(0.5f);
  player.Tap("workshop_strike");
  player.Picture("workshop-pools");
  EXPECT_TRUE(player.Sees("hit") && player.Sees("flame"));
  // Both effects must end by themselves, without another tap.
  player.Wait(2);
  EXPECT_FALSE(player.Sees("hit") || player.Sees("flame"));
}

TEST(Observable, TellsOfRealChangesInOrder) {
  Observable<int> value;
  std::string heard;
  value.OnValueChangedFromTo.Add(
      [&](int from, int to) { heard += std::to_string(from * 10 + to); });
  const int number = value.OnValueChangedTo.Add([&](int to) { heard += "to"; });
  value.OnValueChanged.Add([&] { heard += std::to_string(value.Value()); });
  value.Set(3);
  value.Set(3);
  value.OnValueChangedTo.Remove(number);
  value.Set(4);
  // The listeners are called in the order OnValueChanged, OnValueChangedTo, OnValueChangedFromTo,
  // not as they were added. Going from 0 to 3 writes "3", "to", "3"; the second 3 writes nothing;
  // with the middle one removed, 4 writes "4" and "34".
  EXPECT_EQ(heard, "3to3434");
}

}  // namespace
