-- What every battle's script can rely on.

-- Called once with the battle's seed, so that a replay draws what the battle drew.
function InitRandomSeed(seed)
  math.randomseed(seed)
end
