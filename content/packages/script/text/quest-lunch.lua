-- The staff's shadows have one way each of shortening the queue, and use it every other turn.
local CLERK, COOK, FIDDLER = 19102, 19103, 19104
local DISH_OF_THE_DAY, CHANGE_PARTNERS, WAIT_HERE = 65002, 65003, 65004

local who, isOdd = tovik.GetID(current), turn % 2 == 1
if who == COOK and isOdd then return DISH_OF_THE_DAY, -1 end
if who == CLERK and isOdd then return WAIT_HERE, tovik.ChooseMostHP(0) end
if who == FIDDLER and not isOdd then return CHANGE_PARTNERS, tovik.ChooseMostSP(0) end
return -1, -1
