-- Past boards and flags, lanterns at night and the ferry, and round the ring of all models.
enter_lobby()

local function settle()
  for _ = 1, 60 do
    if call("RouteTour", "IsReady") then break end
    run_for(0.5)
  end
  check(call("RouteTour", "IsReady"), "the land stands")
  run_for(2)
end

local function tour(route, kilometre, hour)
  check(fetch_route(route).outcome == "done", route .. " is here")
  call("RouteTour", "Begin", route)
  call("RouteTour", "GoTo", kilometre)
  call("RouteTour", "SetHour", hour)
  settle()
end

tour("route_lagoon", 1.955, 10)
picture("boards.png")
call("RouteTour", "SetHour", 21)
run_for(3)
picture("boards at night.png")
call("RouteTour", "GoTo", 2.24)
run_for(3)
picture("lanterns.png")

-- It sets off when the rider comes by.
tour("route_harbour", 0, 10)
call("RouteTour", "SetSpeed", 30)
run_for(8)
call("RouteTour", "Look", 32, 3)
picture("ferry.png")
check(call("Ferry", "IsMoving"), "the ferry is under way")
call("RouteTour", "End")

call("DevelopmentScene", "Open", "Models")
run_for(3)
local first = text("Page/Ring/Name")
picture("models.png")
click("Page/Ring/Buttons/Next")
run_for(3)
check(text("Page/Ring/Name") ~= first, "the next one is chosen")
click("Page/Ring/Buttons/Turn")
run_for(1.5)
picture("turning.png")
click("Page/Ring/Buttons/Turn")
click("Page/Ring/Buttons/Night")
call("Page/Ring", "Choose", -2)
run_for(3)
picture("a thing at night.png")
call("DevelopmentScene", "Open", "CyclingPowerCalculator")
for field, value in pairs { weight = 75, bikeWeight = 9, slope = 0, windSpeed = 0, windResistanceFactors = 1, speed = 36 } do
  write("Form/" .. field .. "Input", value)
end
click("Form/calculateButton")
check(text("resultText"):find("Power Output"), "the calculator calculates")
picture("calculator.png")
call("DevelopmentScene", "Close")

-- Who builds a route rides it at once, and sees where he is.
call("DevelopmentScene", "Open", "Ride")
run_for(0.5)
click("Routes/Viewport/Content/route_lagoon")
wait_until(function() return now().MayMove end, 60)
key("F3")
run_for(1)
picture("a route for its builders.png")
check(text("UI_Map/text_Position"):find("^%d+°%d%d'%d%d\"N, %d+°"), "his place is shown")
check(text("UI_Map/group_fps/value"):find("^%d+,Index=%d+$"), "and how smooth it is")
click("RideHolder/Hold")
run_for(0.1)
check(text("RideHolder/Title") == "Lagoon Loop" and text("RideHolder/Hold/Text") == "Go on", "he may stop and look")
