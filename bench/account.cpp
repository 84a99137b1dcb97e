// What a refresh of a large account costs beside reading it: the badges, and the longest frame
// while the battle power of 2,000 cards with 5,000 pieces of equipment is worked out.
#include "Figures.h"
#include "Timing.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "engine/loop/FrameLoop.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CardPotentialData.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "model/HintManager.h"
#include "model/account/UserInfo.h"

namespace {
// Each card gets two pieces of its own, so kPieces has to be at least twice kCards, or the last
// cards would refer to pieces that are not in the reply. Here 4,000 pieces are worn and 1,000 are
// left over.
constexpr int kCards = 2000, kPieces = 5000, kItems = 400;
constexpr int kCardKinds = 300, kPieceKinds = 200;

// Joins the texts that row makes of the numbers from 0 to count - 1 into a JSON array. The comma
// goes before each row but the first, so two rows give "[a,b]" and none give "[]".
template <typename Row>
std::string Rows(int count, Row row) {
  std::string json = "[";
  for (int i = 0; i < count; ++i) json += (i ? "," : "") + row(std::to_string(i));
  return json + "]";
}

// Ids start at 0 in these tables because Replies picks its kinds with a remainder: card 301 is of
// kind 301 % 300 = 1, which has a row.
void FillTables() {
  CardData::GetInstance().SetDataInfo(Rows(kCardKinds, [](const std::string& i) {
    return R"({"id": )" + i + R"(, "rare": 3, "rareMax": 6, "hp": 900, "atk": 120, "def": 80})";
  }));
  EquipmentData::GetInstance().SetDataInfo(Rows(kPieceKinds, [](const std::string& i) {
    return R"({"id": )" + i + R"(, "type": 1, "atk": 30, "criRate": 0.05, "enhanceBonusRate": 2})";
  }));
  // The pieces take their buildID from i % 40 and its suffix from i % 39, so these 40 rows cover
  // both.
  BuildData::GetInstance().SetDataInfo(Rows(40, [](const std::string& i) {
    return R"({"id": )" + i + R"(, "grade": 5, "conditionNumber": 2, "atk": 12, "hp": 40})";
  }));
  // The length of the id decides the usage: 0 to 99 have fewer than three digits and get 101,
  // while 100 to 399 get 1.
  ItemData::GetInstance().SetDataInfo(Rows(kItems, [](const std::string& i) {
    return R"({"id": )" + i + R"(, "usage": )" + (i.size() < 3 ? "101" : "1") + R"(, "hp": 1})";
  }));
  ExpCurveData::GetInstance().SetDataInfo(Rows(100, [](const std::string& i) {
    return R"({"curve": 0, "level": )" + i + R"(, "totalExperience": )" + i + "}";
  }));
  CardPotentialData::GetInstance().SetDataInfo(
      R"([{"id": 1, "type": 0, "curveAbilityType1": 1, "curveAbilityType2": 1}])");
  // Row 0 becomes the key "kizuna_curve"; the other 1,999 have numbered keys, which make the table
  // long.
  ConfigIntData::GetInstance().SetDataInfo(Rows(2000, [](const std::string& i) {
    return R"({"key": ")" + (i == "0" ? "kizuna_curve" : "2_lobby_number_" + i) +
           R"(", "content": 0})";
  }));
  // The array is opened here with its first entry, so that each stat can add its two entries with
  // a comma in front. The closing bracket follows after the loop.
  std::string reals = R"([{"key": "card_limitbreak_skillPowerRate", "content": 0.1})";
  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    reals += R"(, {"key": "ability_add_from_kizuna_)" + std::string(stat.name) +
             R"(", "content": 0.01}, {"key": "build_random_config_)" + std::string(stat.name) +
             R"(", "content": 0.2})";
  }
  ConfigDoubleData::GetInstance().SetDataInfo(reals + "]");
}

struct Replies {
  // Card 7 refers to the pieces U0000001_E70 and U0000001_E71. The list of pieces must build the
  // same names: its numbers 14 and 15 give 7 from i / 2, followed by 0 or 1 from i % 2.
  std::string cards = Rows(kCards, [](const std::string& i) {
    std::string kind = std::to_string(std::stoi(i) % kCardKinds);
    return R"({"assetID": "U0000001_C)" + i + R"(", "id": )" + kind +
           R"(, "attribute": {"kizuna": 1200, "gossip": 3, "memoryStory": 1, "skin": 0},
           "reference": {"weaponslot@0": "U0000001_E)" +
           i + R"(0", "weaponslot@1": "U0000001_E)" + i +
           R"(1"}, "bindingAssetID": "", "isLocked": false, "rare": 4, "limit": 2,
           "experience": 40000, "cardType": 0, "extraQualify": {"awaken": true}})";
  });
  std::string pieces = [] {
    std::string json = "{";
    for (int i = 0; i < kPieces; ++i) {
      // Two for each card, and the rest in the storage.
      std::string name =
          i < 2 * kCards ? std::to_string(i / 2) + std::to_string(i % 2) : "S" + std::to_string(i);
      // The S in the names of the remaining pieces keeps the keys of this object unique. Without
      // it piece 4000 would have the same name as the first piece of card 400.
      json += (i ? "," : "") + std::string(R"("U0000001_E)") + name +
              R"(": {"assetID": "U0000001_E)" + name + R"(", "id": )" +
              std::to_string(i % kPieceKinds) + R"(, "attribute": {"enhance": 12, "buildID": )" +
              std::to_string(i % 40) + R"(, "buildID_suffix": )" + std::to_string(i % 39) +
              R"(, "enhanceBonus": 1}, "reference": {}, "bindingAssetID": "U0000001_C)" +
              std::to_string(i / 2) + R"(", "isLocked": false, "rare": 4, "limit": 2})";
    }
    return json + "}";
  }();
  std::string items = Rows(kItems, [](const std::string& i) {
    return R"({"id": )" + i + R"(, "amount": 5, "endTime": ""})";
  });
};

void Take(const Replies& replies) {
  ClientData& account = ClientData::instance();
  ReadJson(replies.cards, account.myCards);
  ReadJson(replies.pieces, account.myAssets);
  ReadJson(replies.items, account.myItems);
}

void SignIn() {
  // The static makes the work happen once in the program, at the first benchmark that signs in;
  // later benchmarks and repetitions find the same account.
  static const bool isDone = [] {
    FillTables();
    Take(Replies());
    ClientData::instance().myProfile = std::make_shared<UserInfo>();
    return true;
  }();
  benchmark::DoNotOptimize(isDone);
}

void TotalCardBp(benchmark::State& state) {
  SignIn();
  ClientData& account = ClientData::instance();
  for (auto _ : state) {
    // -1 stands for a total that is not known yet. Without this the loop below would end at once
    // from the second round on, with the total of the round before.
    account.localTotalCardBp = -1;
    // Made anew in each round, so that a slow frame of one round does not count for the next. It
    // has to exist before the first frame is played.
    const LongestFrame longest;
    const double start = ProcessorSeconds();
    account.CalculateTotalCardBp();
    const double begun = ProcessorSeconds() - start;
    while (account.localTotalCardBp == -1) FrameLoop::Step(0.016f);
    // The call itself runs outside a frame, so it counts like one. If it takes 3 ms and the
    // longest frame 5 ms, the round is 5 ms, however many frames there were.
    state.SetIterationTime(std::max(begun, longest.Seconds()));
  }
  AtMost(state, 8);
}
// The number of rounds is fixed because the library would otherwise go by the reported time, which
// is only one frame of each round, and play far more of them than needed.
BENCHMARK(TotalCardBp)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(50);

void UpdateHints(benchmark::State& state) {
  SignIn();
  for (auto _ : state) {
    ClientData::instance().UpdateHint({HintType::GuildSkill, HintType::TeamTraining,
                                       HintType::Yggdrasill, HintType::ExpeditionCollection,
                                       HintType::Farming, HintType::Crafting, HintType::Shop,
                                       HintType::Character, HintType::Expedition});
  }
  AtMost(state, 8);
}
BENCHMARK(UpdateHints)->Unit(benchmark::kMillisecond);
}  // namespace

FIGURES_MAIN();
