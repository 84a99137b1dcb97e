#include "Riches.h"

#include "core/settings/ProjectConfig.h"
#include "localserver/Guilds.h"
#include "localserver/ServerTime.h"

namespace {
struct Stage {
  int level, limit, bond;
};
constexpr Stage kStages[] = {{1, 0, 0}, {30, 2, 300}, {70, 5, 3000}, {70, 6, 3000}};

void GrowCards(Account& account, uint64_t seed) {
  size_t next = seed;
  for (Json& card : EntriesOf(account["card"])) {
    const int curve = account.Data().Thing(card["id"].ToInt())["expCurve"].ToInt();
    if (curve == 0) continue;
    const Stage& stage = kStages[next++ % std::size(kStages)];
    card.Set("experience", account.Data().ExperienceOf(curve, stage.level))
        .Set("limit", stage.limit)
        .Member("attribute")
        .Set("kizuna", stage.bond);
  }
}
}  // namespace

void Enrich(Account& account, uint64_t seed) {
  GrowCards(account, seed);
  for (const Json& item : account.Data()["tables/Item"].Items()) {
    account.AddItem(item["id"].ToInt(), 300);
  }
  // Copies, which a memory's limit takes.
  for (int memory : {15002, 15003}) {
    account.Give(Json::Object({{"id", memory}, {"amount", 2}}));
  }
  // Where sparks are missing, every purse asks for the profile while the player goes on. Those with
  // a slow line have that too.
  account["userdata"].Member("point").Set("ap", seed % 3 == 0 ? 60 : 100000);
  account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
  for (int area : {90002, 91001, 91002, 91003}) account.WinQuests(area, 4);
  // Who has a guild is asked to let somebody in, and who has none waits for an answer.
  const bool hasGuild = seed % 2 == 0;
  if (hasGuild) JoinGuild(account, "K-TIDE", kPresident);
  Json& guild = GuildRecord(account, "K-TIDE");
  const Json asking = hasGuild ? Json("U-PETRA") : Json(account.UID());
  guild.Member("_applies").Set(asking.ToText(), "I bring soup.");
  guild.Member("_asked").Set(asking.ToText(), ServerTime() + 99 * kDay);
}
