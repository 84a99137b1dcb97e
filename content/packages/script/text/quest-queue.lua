-- The crab pushes in at once, and again for as long as there is somebody to stand in front of.
local CRAB, I_WAS_HERE_FIRST, IN_THE_WAY = 19004, 65001, 89901

if tovik.GetID(current) ~= CRAB or tovik.GetBuffCount(current, IN_THE_WAY) > 0 then
  return -1, -1
end
if hasPushedIn and tovik.GetTeamMemberCount(1) == 1 then return -1, -1 end
hasPushedIn = true
return I_WAS_HERE_FIRST, current
