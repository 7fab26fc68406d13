-- Group rides: which there are, planning one, and riding it.
LogicGroupRide = {}

function LogicGroupRide.EnterGroupRide() Home.Open() end

-- km/h that a rider gains on the one ahead, so that nobody is left behind: the further away, the faster he closes up.
function LogicGroupRide.SpeedBoost(own, ahead, distance)
  local Beside <const>, Far <const>, Most <const> = 5, 60, 15
  if distance <= Beside then return 0 end
  local closing = Most * math.min((distance - Beside) / Far, 1)
  return math.max(0, math.min(ahead + closing - own, Most))
end
