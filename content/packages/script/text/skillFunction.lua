-- The functions that skills name in `func`. Each answers what a hit really does.

-- A tenth more for every turn that the quarrel has lasted.
function Reckoning(turn, caster, target, damage)
  return damage + damage * turn / 10
end
