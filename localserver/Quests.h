// The quests that the tables know.
#pragma once

#include "localserver/Account.h"

// Refuses when there is no such quest.
const Json& FindQuest(Account& account, const Json& areaID, const Json& questID);
