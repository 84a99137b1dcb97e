/*
 * Works out what the spoils do to an account and tells the same amounts as a result. Give hands
 * out gifts and loot first, then raises the player's experience, and last goes through the cards,
 * where Teach holds each one to its limit. DrawLoots is separate and picks loot lines from a
 * record.
 */
#include "localserver/Spoils.h"

namespace {
// Cards stop where their limit says; what they cannot learn is lost.
void Teach(Account& account, Json& card, int experience) {
  ServerData& data = account.Data();
  int max = data.Config("cardLvMax_limitBreak_defaultLevelMax") +
            data.Config("cardLvMax_limitBreak_levelAddPerLimit") * card["limit"].ToInt();
  int curve = data.Thing(card["id"].ToInt())["expCurve"].ToInt();
  int most = data.ExperienceOf(curve, max);
  int now = card["experience"].ToInt();
  // A card already at or above the cap is left as it is, never lowered. With a cap of 500, a card
  // at 450 that gains 100 ends at 500.
  if (now < most) card.Set("experience", std::min(most, now + experience));
}
}  // namespace

Json Spoils::Give(Account& account) const {
  Json result = more;
  result.Set("experience", experience).Set("experience_player", experience);
  result.Set("cardExperience", cardExperience)
      .Set("cardAttribute", Json::Object({{"kizuna", bond}}));
  for (size_t i = 0; i < gifts.size(); ++i) {
    // The number comes from the place, so a null second gift leaves "gift1" and "gift3" and no
    // "gift2".
    if (!gifts[i].IsNull()) result.Set("gift" + std::to_string(i + 1), account.Give(gifts[i]));
  }
  Json given = Json::Array();
  for (const Json& loot : loots) given.Add(account.Give(loot));
  result.Set("loots", std::move(given));
  Raise(account["userdata"], "experience", experience);

  Json learned = Json::Array(), bonds = Json::Array();
  for (const Json& assetID : cards) {
    Json* card = account.Find("card", "assetID", assetID);
    if (card) {
      Teach(account, *card, cardExperience);
      Raise(card->Member("attribute"), "kizuna", bond);
    }
    // A card that the account lacks still gets a 0, which keeps both lists in step with `cards`.
    learned.Add(card ? cardExperience : 0);
    bonds.Add(card ? bond : 0);
  }
  result.Set("experience_card", learned);
  return result.Set("attribute_card", Json::Object({{"kizuna", bonds}}));
}

Json::List DrawLoots(const Json& record, int moreLuck) {
  constexpr int kChance = 60;
  Json::List loots;
  for (Json& line : Lines(record, "id_loots{0}")) {
    // `loots` is empty only for the first line. With `moreLuck` at 15, each later one has 75
    // percent.
    if (loots.empty() || Chance(kChance + moreLuck)) loots.push_back(std::move(line));
  }
  return loots;
}
