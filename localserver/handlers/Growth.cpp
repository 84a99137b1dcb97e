// What all of the player's cards grow by: training, souvenirs of voyages, the tree, guild skills.
#include <algorithm>
#include <array>
#include <cmath>

#include "localserver/Account.h"
#include "localserver/Regulars.h"

namespace {
// In the order in which the tables number their costs.
constexpr std::array kStats = {"hp",   "atk",     "def",           "mag",
                               "mdef", "criRate", "criDamageRate", "skillPowerRate"};

// Raises stats step by step up to the levels that are wanted; `pay` pays one step.
template <typename PayStep>
void RaiseLevels(Json& levels, const Json& wanted, PayStep pay) {
  for (size_t stat = 0; stat < kStats.size(); ++stat) {
    int target = wanted[kStats[stat]].ToInt();
    // Pays for each step before noting it: from level 2 to 4 it calls `pay` with 2 and then 3. A
    // target at or below the present level does nothing, so levels cannot be lowered, and a level
    // of -1 starts from 0.
    for (int level = std::max(0, levels[kStats[stat]].ToInt()); level < target; ++level) {
      pay(static_cast<int>(stat), level);
      levels.Set(kStats[stat], level + 1);
    }
  }
}

// The rates are not trained. With a level of -1 they do not hold the next layer back.
constexpr size_t kTrainedStats = 5;

// The highest level that the account's layer of training allows.
int TopOfLayer(ServerData& data, const Json& levels) {
  // The lowest trained stat decides the layer. With an interval of 10 and three layers, levels of
  // 10, 12, 10, 15 and 10 give layer 1 and a top of 20; a single 9 among them gives layer 0 and a
  // top of 10. Past the last layer the top stays at 30.
  const int interval = data.Config("2_lobby_teamTraining_layerInterval", 10);
  int layer = data.Config("2_lobby_teamTraining_maxLayer", 1) - 1;
  for (size_t stat = 0; stat < kTrainedStats; ++stat) {
    layer = std::min(layer, levels[kStats[stat]].ToInt() / interval);
  }
  return (layer + 1) * interval;
}

const Action upgradeTeamTraining("UpgradeTeamTraining", [](Account& account, const Json& wanted) {
  int item = account.Data().Config("2_lobby_teamTraining_consumeItemID");
  auto factor = static_cast<float>(
      account.Data()
          .Find("tables/ConfigDouble", {{"key", "teamTraining_consumeFactor"}})["content"]
          .ToDouble(1));
  // A copy, so nothing is stored until every step has been paid for.
  Json levels = account["userdata"]["teamTrainingAbilityLevel"];
  // Taken once, before anything is raised, so one request cannot climb through two layers even if
  // all stats catch up on the way.
  const int top = TopOfLayer(account.Data(), levels);
  RaiseLevels(levels, wanted["abilityUpgradeObject"], [&](size_t stat, int level) {
    if (stat >= kTrainedStats || level >= top) throw Refusal("The others have to catch up first.");
    account.Count("ability", "teamTraining");
    // The price grows with the level and is rounded up: level 4 with a factor of 1.5 costs 7.5, so
    // 8. Rounding up is sensitive to precision, so doing this in double could change some prices.
    account.Pay(item, static_cast<int>(std::ceil(static_cast<float>(level + 1) * factor)));
  });
  for (size_t stat = kTrainedStats; stat < kStats.size(); ++stat) levels.Set(kStats[stat], -1);
  account["userdata"].Set("teamTrainingAbilityLevel", levels);
});

const Action souvenirs("UpgradeExpeditionCollection", [](Account& account, const Json& wanted) {
  for (const auto& [id, stats] : wanted["areaAbilityUpgradeObject"].Entries()) {
    const Json& record = account.Data().Find("tables/Expedition", std::atoi(id.c_str()));
    Json levels = account["userdata"]["expeditionCollectionLevel"][id];
    RaiseLevels(levels, stats, [&](int stat, int level) {
      // Each stat has its own cost type, counted on from the area's first. With a "refineType" of
      // 20, mdef is stat 4 and pays by type 24, so the order of kStats must not change.
      account.Pay(account.Costs(record, record["refineType"].ToInt(-1) + stat, level));
      account.Count("ability", "expeditionCollection", 1, record["id"].ToInt());
    });
    account["userdata"].Member("expeditionCollectionLevel").Set(id, levels);
  }
});

// ---- The tree, each node after the one before it or together with it.

const Action upgradeYggdrasill("UpgradeYggdrasill", [](Account& account, const Json& wanted) {
  int item = account.Data().Config("2_lobby_yggdrasill_consumeItemID");
  for (const Json& id : wanted["yggdrasillIDs"].Items()) {
    const Json& node = account.Data().Find("tables/Yggdrasill", id.ToInt());
    const Json& learned = account["userdata"]["yggdrasillLearnedIDs"];
    const Json& before = node["requireID"];
    // A node is within reach if it needs none before it, or if that one is learned or comes in the
    // same request. The ids may therefore come in any order.
    bool isReached = before.ToInt(-1) < 0 || Contains(learned, before) ||
                     Contains(wanted["yggdrasillIDs"], before);
    // What was learned is read anew for each id, so an id that comes twice is refused the second
    // time.
    if (node.IsNull() || !isReached || Contains(learned, id)) throw Refusal("Not that one yet.");
    account.Pay(item, node["consumeNeed"].ToInt());
    account["userdata"].Member("yggdrasillLearnedIDs").Add(id);
    account.Count("ability", "yggdrasill");
  }
});

const Action resetYggdrasill("ResetYggdrasill", [](Account& account, const Json&) {
  ServerData& data = account.Data();
  account.Pay(data.Config("2_lobby_yggdrasill_resetConsumeItemID"),
              data.Config("2_lobby_yggdrasill_resetConsumeItemAmount"));
  int spent = 0;
  for (const Json& id : account["userdata"]["yggdrasillLearnedIDs"].Items()) {
    // Gives back what the table asks for now, not what was once paid: nodes of 3 and 5 return 8.
    // The sum has to be made before the list is emptied.
    spent += data.Find("tables/Yggdrasill", id.ToInt())["consumeNeed"].ToInt();
  }
  account.AddItem(data.Config("2_lobby_yggdrasill_consumeItemID"), spent);
  account["userdata"].Set("yggdrasillLearnedIDs", Json::Array());
});

// ---- Skills that help in battle.

// Each level of a card gives one; more come for the rarities that cards have gained, and to
// regulars.
int GuildPointsLeft(Account& account) {
  // Nothing stores these points; they are worked out anew each time. Levels of 40 in all, a perk
  // of 5 and a card raised by two rarities at 2 points each make 49, and learned skills worth 10
  // leave 39.
  ServerData& data = account.Data();
  int points = account["userdata"]["attribute"]["cardLevelSummary"].ToInt() +
               PerkOf(account, Perk::GuildPoints)["param1"].ToInt();
  for (const Json& card : account["card"].Items()) {
    const int gained = card["rare"].ToInt() - data.Thing(card["id"].ToInt())["rare"].ToInt();
    // A card below the rarity in its table takes no points away.
    points += std::max(gained, 0) * data.Config("2_rareUp_addGuildPoint_perRare");
  }
  for (const Json& skill : data["tables/Skill"].Items()) {
    // Goes through the table and not the learned list, so each skill is subtracted once.
    if (!Contains(account["userdata"]["guildSkills"], skill["id"])) continue;
    points -= skill["learnPoint"].ToInt();
  }
  return points;
}

const Action changeGuildSkill("ChangeGuildSkill", [](Account& account, const Json& wanted) {
  const Json& skill = account.Data().Find("tables/Skill", wanted["skillID"].ToInt());
  if (skill["learnPoint"].ToInt() <= 0) throw Refusal("The Office gull does not teach that.");
  Json& learned = account["userdata"].Member("guildSkills");
  bool isLearned = Contains(learned, wanted["skillID"]);
  bool isForgetting = wanted["changeType"] == 1;
  // Learning needs a skill that is not yet known, forgetting one that is.
  if (isLearned != isForgetting) throw Refusal("That has been done already.");
  // The points are only compared. Adding the skill to the list is what spends them, and removing
  // it gives them back.
  if (!isForgetting && GuildPointsLeft(account) < skill["learnPoint"].ToInt()) {
    throw Refusal("Not enough guild marks. Every level of a card brings one.");
  }
  const char* refine = isForgetting ? "forgetRefineType" : "learnRefineType";
  // Skills without a cost type are learned or forgotten for free.
  if (skill[refine].ToInt() > 0) account.Pay(account.Costs(skill, skill[refine].ToInt(), 0));
  if (isForgetting) {
    Remove(learned, wanted["skillID"]);
  } else {
    learned.Add(wanted["skillID"]);
  }
});
}  // namespace
