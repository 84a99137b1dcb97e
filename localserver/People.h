// The other captains of the town, whom account/people.json describes.
#pragma once

#include "localserver/Account.h"

// Null when nobody is called so.
const Json& FindPerson(Account& account, const Json& uid);
// As a PlayerData.
Json TellPerson(Account& account, const Json& person);
// Several of them by their ids, as a PlayerData each; unknown ones are left out.
Json TellPeople(Account& account, const Json& uids);
// The same as a map by id.
Json TellPeopleByID(Account& account, const Json& uids);
