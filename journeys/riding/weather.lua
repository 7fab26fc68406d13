-- People by the road, snow on the pass, clouds in the valleys and the sea. Look at the pictures.
enter_lobby()
click("UI_FunBtn/BtnSetting")
wait_for("UI_Settings", 10)
run_for(0.5)
click("UI_Settings/Scroll View/Viewport/Content/GraphicsQuality/btn")
run_for(0.5)
click("UI_MenuList/Window/Viewport/Content/2")  -- medium, which has clouds in the valleys
run_for(0.5)
click("UI_Settings/BTN_LABEL_HOME")
wait_for("UI_Menu", 10)

local function visit(route, kilometre, hour, turn, height)
  check(fetch_route("route_" .. route).outcome == "done", route .. " is here")
  call("RouteTour", "Begin", "route_" .. route)
  call("RouteTour", "SetHour", hour or 10)
  call("RouteTour", "GoTo", kilometre)
  call("RouteTour", "Look", turn or 0, height or 1.8)
  for _ = 1, 60 do
    if call("RouteTour", "IsReady") then break end
    run_for(0.5)
  end
  run_for(4)  -- trees have grown, and everybody has seen who comes
end
local function go_to(kilometre, hour, turn, height)
  call("RouteTour", "SetHour", hour)
  call("RouteTour", "GoTo", kilometre)
  call("RouteTour", "Look", turn, height)
  run_for(8)
end

visit("lagoon", 5.985)
picture("crowd in summer.png")
visit("harbour", 0.35, 17.5)
picture("walkers in town.png")

visit("gannet", 7.0, 10, -25, 4)
picture("sea.png")

visit("kestrel", 0, 10)
picture("crowd in the last village.png")
check(call("Main", "IsSnowEnabled"), "it's the season for snow on the pass")
go_to(5.9, 10, 160, 1.8)
picture("where snow begins.png")
go_to(7.5, 10, 150, 4)
picture("clouds in the valley.png")
go_to(7.93, 10, 0, 1.8)
picture("the pass.png")
go_to(7.93, 21.5, 0, 1.8)
picture("the pass at night.png")
call("RouteTour", "End")

-- On the way up the road goes through a cloud.
device{power = 420, cadence = 95}
pair_trainer()
ride_at_once("route_kestrel", {SegmentStartIndex = 3})
wait_until(function() return now().ElevationMetres > 2570 end, 900)
run_for(5)
picture("in a cloud.png")
end_ride()
go_home()

-- Others are on the road of a loop, slower than this rider: he comes past them.
ride_at_once("route_lagoon")
check(call("Main", "CountRiders") == 9, "two groups are on their way")
wait_until(function() return call("Main", "GetNearest") < 7 end, 600)
picture("a group ahead.png")
run_for(2)
picture("past a group.png")
