// Everybody whom a player can meet: the captains of the town, whom account/people.json describes,
// and the other players of this server.
#pragma once

#include <functional>
#include <string>

#include "localserver/Account.h"

// One of the town's captains; null when none is called so.
const Json& FindPerson(Account& account, const Json& uid);
// That one as a PlayerData.
Json TellPerson(Account& account, const Json& person);

// The account of a player of this server who has an avatar, to read it; null when there is none.
const Json& FindPlayer(Account& account, const Json& uid);
// Works on another player's account. Nothing happens for any other id.
void ChangePlayer(Account& account, const Json& uid, const std::function<void(Account&)>& change);

// ---- Captains and players alike.
// The ids of all but the account's own.
Json EverybodyElse(Account& account);
// As a PlayerData; null for an unknown id.
Json TellAnybody(Account& account, const Json& uid);
// Several of them; unknown ones are left out.
Json TellPeople(Account& account, const Json& uids);
// The same as a map by id.
Json TellPeopleByID(Account& account, const Json& uids);

// Brings the totals that the own profile shows up to date.
void KeepTotals(Account& account);
