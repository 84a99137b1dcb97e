// What a battle's script can see and do, and what it cannot.
#include "battle/classic/PreparedBattle.h"

namespace {
// Each battle is played out while its PreparedBattle is being constructed, so a test looks
// afterwards at the printed text, the events of a turn and the errors.
class BattleScripts : public TurnTest {
 protected:
  // What the script prints when X acts, who is the fastest. C has fallen, and W still waits.
  std::string Prints(const std::string& code, int seed = 1) {
    // X comes first in members, so A and B are the second and third. C and W are not listed there,
    // and their hashes are found by adding one to that of the neighbour on their side. The closing
    // 69997 makes X pass, so that only the code under test acts.
    PreparedBattle battle(
        {.allies = {{.name = "A", .hp = 300, .mp = 5, .elem = 2, .buffs = {7, 1, 6}},
                    {.name = "B", .hp = 400, .maxHp = 900, .mp = 40, .card = 2},
                    {.name = "C", .hp = 0, .maxHp = 10, .card = 9}},
         .enemies = {{.name = "X", .agi = 99, .card = 3}, {.name = "W", .wave = 1}},
         .script = "local A, B = members[2].hash, members[3].hash local C, W = B + 1, current + 1\n"
                   "local function say(...) print('>' .. table.concat({...}, ' ')) end\n" +
                   code + "\nreturn 69997, -1",
         .seed = seed});
    std::string said;
    // Each say leaves a '>' in front and the print a ';' behind, so ">3;>2;" becomes "3; 2".
    // Neither sign may be part of what a script says.
    for (size_t at = 0; (at = printed.find('>', at)) != printed.npos; ++at) {
      said += (said.empty() ? "" : "; ") + printed.substr(at + 1, printed.find(';', at) - at - 1);
    }
    // Otherwise the next call in the same test would return this text again.
    printed.clear();
    return said;
  }
};

TEST_F(BattleScripts, ChooseForTheEnemies) {
  // A fraction is cut off, so 5.9 plays skill 5, and the target may come as a text. With -1 for
  // the skill, or for the target of skill 3, X falls back on its own skill 9. 69997 and 69998 let
  // it pass.
  const std::pair<std::string, std::string> cases[] = {
      {"return 1, tovik.ChooseMostHP(0)", "skill X s1, damage B d100"},
      {"return 5.9, tostring(tovik.ChooseLestestHP(0))", "skill X s5, damage A d100, kill A"},
      {"return -1, tovik.ChooseMostHP(0)",
       "skill X s9, damage A d100, kill A, skill X s9, damage B d100"},
      {"return 69997, -1", ""},
      {"return 69998, 12", ""},
      {"return 3, -1", "skill X s9, damage A d100, kill A, skill X s9, damage B d100"},
  };
  for (const auto& [script, events] : cases) {
    // The buff 88011 keeps both allies from acting, so whatever follows the two blocks is the
    // script's doing. With 50 HP, A falls to a single hit of 100.
    PreparedBattle battle(
        {.allies = {{.name = "A", .hp = 50, .buffs = {88011}}, {.name = "B", .buffs = {88011}}},
         .enemies = {{.name = "X", .agi = 1, .skills = {9}}},
         .script = script});
    EXPECT_EQ(battle.Turn(1),
              "blocked A b88011, blocked B b88011" + (events.empty() ? "" : ", " + events));
  }
}

TEST_F(BattleScripts, SeeTheField) {
  // A is at 300 of 300 HP and B at 400 of 900, so B has the most HP but the lowest rate, 44%. C
  // with 0 HP is never chosen, though its ID can still be asked for. W, numbers that are no hash,
  // and a team that does not exist give -1 or an empty table, while a text that is no number
  // raises an error.
  const std::pair<std::string, std::string> cases[] = {
      {"say(turn, #members, tovik.GetTeamMemberCount(0), tovik.GetTeamMemberCount(1))", "1 3 2 1"},
      {"say(tovik.GetID(C), tovik.GetID(W), tovik.GetID(1e300), tovik.GetID(0/0))", "9 -1 -1 -1"},
      {"for _, how in ipairs{'LestestHP', 'MostHP', 'LestestHPRate', 'MostHPRate', 'LestestSP',"
       "'MostSP'} do say(tovik.GetID(tovik['Choose' .. how](0))) end say(tovik.ChooseMostHP(7))",
       "1; 2; 2; 1; 1; 2; -1"},
      {"say(tovik.GetUnit(A) - A, unit.hp, unit.maxHp, unit.sp, unit.atk, unit.team, unit.elem,"
       "unit.tag[2], unit.equipmentType[1], unit.penetrationReduce)",
       "0 300 300 0 30 0 2 7 2 0"},
      {"tovik.GetUnit(W) tovik.GetMember(0) say(tostring(next(unit)), #member, member[2].id)",
       "nil 2 2"},
      {"tovik.GetBuff(A) local b = buffs[1] say(#buffs, b.buffID, b.turn, b.maxStack, b.stack,"
       "b.leftTurn)",
       "2 1 3 3 1 2"},
      {"say(tostring(tovik.GetUnitSurvive(3, -1)), tostring(tovik.GetUnitSurvive(3, 0)),"
       "tostring(tovik.GetUnitSurvive(9, 0)))",
       "true false false"},
      {"say(tostring((pcall(tovik.GetID, 'anyone'))))", "false"},
  };
  for (const auto& [code, said] : cases) EXPECT_EQ(Prints(code), said) << code;
}

TEST_F(BattleScripts, ChangeBuffs) {
  // Buff 7 stops at 5 stacks. A negative count to remove adds stacks: buff 1 goes from 1 to its
  // limit of 3, then loses one, and a count of 0 takes off the rest. With -1 as the buff, the 6
  // goes too. Huge numbers of turns are clamped to the range of an int, and far below zero the
  // buff ends.
  const std::pair<std::string, std::string> cases[] = {
      {"tovik.AddBuff(B, A, 7) tovik.AddBuffMultiStacks(B, A, 7, 9) say(tovik.GetBuffCount(B, 7))",
       "5"},
      {"tovik.AddBuff(B, W, 7) tovik.AddBuff(B, A, 404) tovik.AddBuffMultiStacks(B, A, 7, 0)"
       "tovik.GetBuff(B) say(#buffs)",
       "0"},
      {"tovik.RemoveBuff(A, 1, -1e99) say(tovik.GetBuffCount(A, 1))"
       "tovik.RemoveBuff(A, 1, 1) say(tovik.GetBuffCount(A, 1))"
       "tovik.RemoveBuff(A, 1, 0) say(tovik.GetBuffCount(A, 1), tovik.GetBuffCount(A, 6))"
       "tovik.RemoveBuff(A, -1, 0) say(tovik.GetBuffCount(A, 6))",
       "3; 2; 0 1; 0"},
      {"tovik.UpdateBuffTurn(A, 1, 1e99) say(buff.leftTurn)"
       "tovik.UpdateBuffTurn(A, 1, -1e99) say(tostring(next(buff)))",
       "2147483647; nil"},
  };
  for (const auto& [code, said] : cases) EXPECT_EQ(Prints(code), said) << code;
}

TEST_F(BattleScripts, MembersTellHowThingsStoodWhenTheCallBegan) {
  for (const std::string before : {"", "setmetatable(_G, {})\n"}) {
    printed.clear();
    // A hits X for 100 before each call, hence 900 and then 800. The table kept in last still says
    // 900, so a later call must not write into the members of an earlier one. Replacing the
    // metatable of the globals must change nothing.
    PreparedBattle battle({.allies = {{"A"}},
                           .enemies = {{"X"}},
                           .maxTurn = 2,
                           .script = "tovik.AddBuff(current, current, 7)\n" + before +
                                     "print(members[2].atk, members[2].hp, last and last[2].hp)\n"
                                     "last = members return 69997, -1"});
    EXPECT_EQ(printed, "30\t900\tnil;30\t800\t900;");
  }
}

TEST_F(BattleScripts, DrawFromAGeneratorOfTheirOwn) {
  const std::string code = "say(math.random(), math.random(1e6), math.random(-9, -9))";
  const std::string first = Prints(code);
  const int draws = BattleContext::Main().random.GetCursor();
  EXPECT_EQ(Prints(code), first);
  EXPECT_NE(Prints(code, 2), first);
  EXPECT_TRUE(first.ends_with(" -9"));
  Prints("");
  // The last battle drew nothing in its script, yet the cursor stands where it did after three
  // draws, so scripts do not shift the battle's own random numbers.
  EXPECT_EQ(BattleContext::Main().random.GetCursor(), draws);
}

TEST_F(BattleScripts, ReachNothingOutsideTheBattle) {
  EXPECT_EQ(Prints("for _, name in ipairs{'io', 'os', 'debug', 'package', 'coroutine', 'dofile',"
                   "'loadfile', 'loadstring', 'module', 'csharpLib'} do\n"
                   "  if _G[name] then say(name) end end"),
            "");
  // 6 and 3 share only the bit 2. The library is no global but comes by require, compiled chunks
  // are refused, and xpcall takes native functions as handlers and passes on further arguments.
  EXPECT_EQ(Prints("say(load('return bit32.band(6, 3)')(), tostring(require 'csharpLib' == tovik),"
                   "tostring(load(string.dump(function() end), 'compiled', 'b')),"
                   "tostring((pcall(require, 'os'))),"
                   "select(2, xpcall(error, string.upper, 'caught', 0)),"
                   "select(2, xpcall(math.max, print, 1, 4)))"),
            "2 true nil false CAUGHT 4");
}

TEST_F(BattleScripts, SearchTextsAsUsual) {
  // A lone ')' is no special sign to find, whereas the unclosed '[a' raises an error.
  EXPECT_EQ(Prints("say(('Tide golem'):find('(%a+) (%a+)')) say(('a.b'):find('.', 2, true))"
                   "say(('  8 bells '):match('^%s*(.-)%s*$')) say(('x=1, y=2'):gsub('(%w)=(%w)', "
                   "'%2=%1')) for k, v in ('x=1, y=2'):gmatch('(%w)=(%w)') do say(k, v) end "
                   "say(tostring((pcall(string.find, 'a', '[a'))), ('a)'):find(')'))"),
            "1 10 Tide golem; 2 2; 8 bells; 1=x, 2=y 2; x 1; y 2; false 2 2");
}

TEST_F(BattleScripts, ThatFailOrRunAwayLeaveTheChoiceToTheRules) {
  // The limit must hold where pcall or an error handler would swallow it, and inside native
  // functions, where no Lua instruction is counted: four '.-' over 300 letters can be tried in
  // about 300^5 / 120, or 2 * 10^10, ways. The sum in down() keeps it from being a tail call, so
  // the stack really grows.
  const std::pair<std::string, std::string> cases[] = {
      {"error('no idea')", "no idea"},
      {"error({})", "(no error message)"},
      {"while true do end", "too long"},
      {"while true do pcall(function() while true do end end) end", "too long"},
      {"local function spin() while true do end end xpcall(spin, spin) spin()", "too long"},
      {"local x = (('a'):rep(300)):find(('.-'):rep(4) .. 'b')", "too long"},
      {"for x in (('a'):rep(30)):gmatch(('a?'):rep(30) .. ('a'):rep(30) .. 'b') do end",
       "too long"},
      {"local x = (('a'):rep(3e6)):find(('a'):rep(1e6) .. 'b', 1, true)", "too long"},
      {"while true do local x = ('x'):rep(1e6) end", "too long"},
      {"setmetatable({}, {__gc = function() while true do end end})", "__gc"},
      {"local text = 'x' while true do text = text .. text end", "memory"},
      {"local function down() return 1 + down() end down()", "failed"},
  };
  for (const auto& [code, error] : cases) {
    PreparedBattle battle({.allies = {{"A"}},
                           .enemies = {{"X"}},
                           .maxTurn = 2,
                           .script = "if turn == 2 then return 1, -1 end\n" + code});
    // Skill 2 is what the rules choose for X when its script gives no answer.
    EXPECT_EQ(battle.Turn(1), "skill A s1, damage X d100, skill X s2") << code;
    // The script is asked again in the next turn and obeyed, so one failure does not switch it
    // off.
    EXPECT_EQ(battle.Turn(2), "skill A s1, damage X d100, skill X s1, damage A d100") << code;
    EXPECT_NE(TakeErrors().find(error), std::string::npos) << code;
  }
}

TEST_F(BattleScripts, OneThatCannotBeReadStopsTheSetUp) {
  PreparedBattle battle({.allies = {{"A"}}, .enemies = {{"X"}}, .script = "if then"});
  // The battle does not begin at all, in contrast to a script that fails while running.
  EXPECT_EQ(battle.result, BATTLE_RESULT::NONE);
  EXPECT_EQ(battle.log, "");
  EXPECT_NE(TakeErrors().find("script:3"), std::string::npos);
}

TEST_F(BattleScripts, WithoutTheSharedFilesAnEmptyOneAnswersZero) {
  LuaBattleController script(nullptr);
  ASSERT_TRUE(script.Setup({.code = "left = #members"}));
  EXPECT_TRUE(script.InitRandomSeed(5));
  // A script that returns nothing counts as skill 0.
  EXPECT_EQ(script.Call(1, 1).skill, 0);
  ASSERT_TRUE(script.Setup({.code = "return left or 1e99, -1e99"}));
  // Had left outlived the second Setup, it would be returned. As it is nil, 1e99 is taken and
  // clamped to the largest int.
  EXPECT_EQ(script.Call(1, 1).skill, std::numeric_limits<int>::max()) << "no global survives";
}
}  // namespace
