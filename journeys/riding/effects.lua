-- What comes and goes in the world: sparks, dust, waters, the cloud below a pass, fireworks and the screen at a finish.
enter_lobby()

call("DevelopmentScene", "Open", "Effects")
run_for(3)
local names = {}
for _ = 1, call("Page/Stage", "Count") do
  local name = call("Page/Stage", "GetChosen")
  names[name] = true
  call("Page/Stage", "SetHour", (name == "Fireworks" or name == "Beacon") and 21 or 10)
  run_for(name == "Fireworks" and 7 or 2)
  picture("effect " .. name .. ".png")
  click("Page/Stage/Buttons/Next")
end
check(names.Dust and names.Fireworks and names.sea, "all have been shown")
call("DevelopmentScene", "Close")

-- The road goes into a cloud and comes out above it.
tour("route_kestrel", 5.85, 10)
picture("below the cloud.png")
call("RouteTour", "SetSpeed", 90)
run_for(30)
picture("in the cloud.png")
call("RouteTour", "SetSpeed", 0)
call("RouteTour", "GoTo", 7.45)
run_for(4)
picture("500 metres to go.png")

-- The road ends up there, and so does its film: each call takes 100 pictures.
local calls = 0
while film{route = "route_kestrel", part = 200, parts = 200} do
  calls = calls + 1
  check(calls < 5, "the film goes on without a road")
end

tour("route_harbour", 4.15, 21)
run_for(12)  -- they begin after ten seconds
picture("fireworks over the finish.png")
call("RouteTour", "End")

-- Planks over water are wet.
device{power = 230, cadence = 90}
pair_trainer()
ride_at_once("route_lagoon")
skip_until(function() return now().DistanceMetres > 4360 end, 900)
key("8")
run_for(4)
picture("spray.png")
