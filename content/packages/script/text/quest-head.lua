-- The wall leans on the weakest, draws breath, and then brings up all that it has been through.
-- Once it gets up again.
local WALL = 19005
local ELEVEN_STONES, WITH_INTEREST, HINT = 61051, 65008, 69998
local SECOND_TICKET = 89966

if tovik.GetID(current) ~= WALL then return -1, -1 end
if not hasTicket then
  hasTicket = true
  tovik.AddBuff(current, current, SECOND_TICKET)
end
if turn % 3 == 2 then return HINT, 1 end
if turn % 3 == 0 then return WITH_INTEREST, -1 end
return ELEVEN_STONES, tovik.ChooseLestestHP(0)
