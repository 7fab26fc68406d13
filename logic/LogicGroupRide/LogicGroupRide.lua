-- Group rides: which there are, planning one, and riding it.
LogicGroupRide = {}

function LogicGroupRide.EnterGroupRide() LogicGroupRide.OpenGroupRideHome() end

function LogicGroupRide.OpenGroupRideHome() Home.Open() end

-- One that a mail tells of.
function LogicGroupRide.OpenGroupRide(id, isWorkout) Detail.Open(id, isWorkout and Kind.Workout or Kind.Challenge) end

-- Whichever field was filled in: they depend on each other.
function LogicGroupRide.CheckSettingUIInputeValue() Plan.Check() end

-- The room in which the riders of the opened ride meet; none while there's no such ride.
function LogicGroupRide.GetGroupRoomCode() return Detail.GetRoom() end

local max <const>, min <const> = math.max, math.min  -- each frame asks for it

-- km/h that a rider gains on the one ahead, so that nobody is left behind: the further away, the faster he closes up.
-- Behind his wheel the help fades, and he stays there without a jerk. Who has stopped pedalling rolls out and stands.
function LogicGroupRide.SpeedBoost(own, ahead, distance)
  local Beside <const>, Near <const>, Far <const>, Most <const>, Slow <const> = 5, 10, 60, 15, 5
  local gap = max(distance - Beside, 0)
  local closing = Most * min(gap / Far, 1)
  return max(0, min(ahead + closing - own, Most)) * min(gap / Near, 1) * min(own / Slow, 1)
end
