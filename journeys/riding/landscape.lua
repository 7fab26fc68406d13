-- A rider's eye follows every route at 35 km/h. Look at the pictures and ask whether you would ride there.
local every = 0         -- a picture every so many metres, at each hour; 0: one or two of each route
local distance = 3000   -- metres, when there are more
local hours = { day = 9.5, evening = 18.3, night = 21.5 }

enter_lobby()

local function settle(route)
  for _ = 1, 60 do
    if call("RouteTour", "IsReady") then break end
    run_for(0.5)
  end
  check(call("RouteTour", "IsReady"), route .. " stands")
  run_for(2)
end

local function look(route, hour, name)
  call("RouteTour", "SetHour", hours[hour])
  run_for(hour == "day" and 0 or 3)  -- shadows turn with the sun
  picture(("%s %s %s.png"):format(route, name, hour))
end

for route, place in pairs { lagoon = 0.6, harbour = 0.4, orchard = 0.5, heather = 2.7, cypress = 2.3, kestrel = 3.2, gannet = 3.4 } do
  check(fetch_route("route_" .. route).outcome == "done", route .. " is here")
  call("RouteTour", "Begin", "route_" .. route)
  if every == 0 then
    call("RouteTour", "GoTo", place)
    settle(route)
    look(route, "day", "")
    if route == "orchard" then look(route, "evening", "") end
    if route == "harbour" then look(route, "night", "") end
  else
    settle(route)
    call("RouteTour", "SetSpeed", 35)
    for metres = 0, distance, every do
      while call("RouteTour", "GetKilometre") * 1000 < metres do run_for(0.2) end
      for hour in pairs(hours) do look(route, hour, ("%04d"):format(metres)) end
    end
  end
end

-- The ground is there wherever the rider goes, also after the origin was shifted under him.
call("RouteTour", "SetSpeed", 300)
for _ = 1, 20 do
  run_for(1)
  check(call("RouteTour", "IsOnGround"), "there's ground at " .. call("RouteTour", "GetKilometre") .. " km")
end
