-- What all files of this library use.
function Say(key) return LanguageManager.Instance():GetValue(key) end

function SayOffline() VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3) end

-- Something to pick from a few; hears the place in the list, from 1 on.
function Pick(titles, chosen, action)
  TrainingTools.ShowList(titles, (chosen or 0) - 1, {}, function(index) action(index + 1) end)
end

-- As the service counts them.
Kind = {Challenge = 0, Workout = 1, Smart = 2}
Sport = {Cycling = 0, Running = 1}
Access = {Public = 0, Private = 1}
KindNames = {[0] = "GROUPRIDE_KIND_ROUTE", "DATA_HEAD_WORKOUT", "GROUPRIDE_KIND_SMART"}
KindInfo = {[0] = "ITT", "WORKOUT", "SMART"}
SpeedNames = {[0] = "DATA_HEAD_POWER", "DATA_HEAD_CADENCE", "DATA_HEAD_SPEED"}
RaceNames = {RR = "GROUPRIDE_RACE_RR", ITT = "GROUPRIDE_RACE_ITT"}

function RouteOf(id)
  for _, route in ipairs(GroupRideTools.GetRoutes()) do
    if route.ID == id then return route end
  end
end

function NameOfPlace(route, place) return route and route.Places[place + 1] or "" end

-- A ride without a finish of its own (-1) ends where it began on a loop, else where the route does.
function NameOfFinish(route, from, to)
  if not route or to >= 0 then return NameOfPlace(route, to) end
  return NameOfPlace(route, route.IsLoop and from or #route.Places - 1)
end

-- On a loop the finish may lie elsewhere than the start. Whoever rides past it once has ridden no whole lap by then.
function LoopsOf(laps, to) return to < 0 and laps or laps - 1 end
function LapsOf(loops, to) return math.max(to < 0 and loops or loops + 1, 1) end
