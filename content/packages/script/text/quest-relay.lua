-- The Hawser goes for whoever is freshest, as long as it has nothing greater in mind.
local HAWSER, HOLDS_ON = 19006, 61061

if tovik.GetID(current) == HAWSER then
  tovik.GetUnit(current)
  if unit.sp < 100 then return HOLDS_ON, tovik.ChooseMostHP(0) end
end
return -1, -1
