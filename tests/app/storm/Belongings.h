// What the player owns and has done, as the client has it and as the server does.
#pragma once

#include <map>
#include <string>

#include "PlayerInStorm.h"

// JSON by the names that the server's records have. Both are written by the client's own types.
using Belongings = std::map<std::string, std::string>;
Belongings OnTheClient();
Belongings OnTheServer(PlayerInStorm& player);
