-- The porter clears the tired crew away, and does not go down at the first asking. The fencer
-- answers blows.
local PORTER, FENCER, OMARA = 19101, 19105, 10102
local ON_GUARD, HEAVY_LIFTING = 65005, 65006
local RIPOSTE, NOT_YET = 85004, 89956

local who = tovik.GetID(current)
if who == PORTER then
  if turn == 1 then tovik.AddBuff(current, current, NOT_YET) end
  tovik.GetUnit(current)
  if unit.hp == 1 then tovik.RemoveBuff(current, NOT_YET, 0) end
  if not tovik.GetUnitSurvive(OMARA, 0) then return HEAVY_LIFTING, -1 end
end
if who == FENCER and tovik.GetBuffCount(current, RIPOSTE) == 0 and turn % 2 == 1 then
  return ON_GUARD, current
end
return -1, -1
