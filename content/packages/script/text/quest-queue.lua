-- The crab pushes in at every third turn. Everybody else does as they like.
local CRAB, I_WAS_HERE_FIRST = 19004, 65001

if tovik.GetID(current) == CRAB and tovik.GetTeamMemberCount(1) > 1 and turn % 3 == 0 then
  return I_WAS_HERE_FIRST, current
end
return -1, -1
