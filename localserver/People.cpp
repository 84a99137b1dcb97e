#include "localserver/People.h"

#include "localserver/ServerTime.h"

const Json& FindPerson(Account& account, const Json& uid) {
  return account.Data().Find("account/people", {{"UID", uid}});
}

Json TellPerson(Account& account, const Json& person) {
  ServerData& data = account.Data();
  std::string uid = person["UID"].ToText();
  Json cards = Json::Array(), members = Json::Array();
  for (const Json& known : person["cards"].Items()) {
    const Json& record = data.Thing(known["id"].ToInt());
    Json card = known;
    card.Set("assetID", uid + "-" + std::to_string(cards.Size() + 1));
    card.Set("experience", data.ExperienceOf(record["expCurve"].ToInt(), known["level"].ToInt(1)));
    card.Remove("level");
    members.Add(card["assetID"]);
    cards.Add(std::move(card));
  }
  Json profile = person;
  profile.Remove("cards");
  profile.Remove("level");
  profile.Set("experience",
              data.ExperienceOf(data.Config("playerExpCurve"), person["level"].ToInt(1)));
  profile.Set("updatedAt", ServerDate());
  profile.Set("lobbyDisplayList", Json::List{members.At(0)});
  profile.Set("reference", Json::Object({{"represents_profile", members.At(0)},
                                         {"represents_battle_normal", members.At(0)}}));
  Json team = Json::Object({{"type", "normal"}, {"id", 0}, {"member", members}});
  return Json::Object({{"profile", profile},
                       {"cards", cards},
                       {"items", Json::Array()},
                       {"assets", Json::Array()},
                       {"teams", Json::List{team}}});
}

Json TellPeople(Account& account, const Json& uids) {
  Json people = Json::Array();
  for (const Json& uid : uids.Items()) {
    const Json& person = FindPerson(account, uid);
    if (!person.IsNull()) people.Add(TellPerson(account, person));
  }
  return people;
}

Json TellPeopleByID(Account& account, const Json& uids) {
  Json people = Json::Object(), list = TellPeople(account, uids);
  for (const Json& person : list.Items()) {
    people.Set(person["profile"]["UID"].ToText(), person);
  }
  return people;
}
