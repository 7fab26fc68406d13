-- One plans a ride, two others find it and come. They ride together, the rooms are gone for a minute, one leaves early,
-- and the others see the same results.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
check(fetch_route("route_harbour").outcome == "done", "the route is here")

plan_group_ride{title = "Around the harbour", route = "Lantern Harbour", ends = 3}  -- half a lap is enough
picture("planned.png")

friend("joins")
friend("leaves")
watch(false)
run_for(200)
watch(true)
check(text("UI_GroupRideDetail/RideList/RideCount/Text"):find("3"), "the page tells who comes")
start_group_ride()
wait_until(function() return #riders() == 3 end, 120)
run_for(2)
picture("line.png")
check(not now().MayMove, "all wait for the start")
check(not visible("SubUI_CloseCountDown"), "one count-down at a time")
skip_until(function() return now().MayMove end, 400)
run_for(30)
picture("together.png")
check(visible("SubUI_CloseCountDown"), "now it's about the end")
check(visible("UI_FunBtn/IsGather"), "whoever rides behind somebody sees what it brings")

-- A kilometre in sight of each other.
local function gap()
  local far = 0
  for _, rider in ipairs(riders()) do
    if rider.MemberID ~= 1 then far = math.max(far, math.abs(rider.Distance - now().DistanceMetres)) end
  end
  return far
end
watch(false)
wait_until(function() return now().DistanceMetres > 400 end, 200)
check(gap() < 120, "nobody is left behind: " .. gap())

service{path = "/rooms", absent = true}
run_for(60)
service{reset = true}
wait_until(function() return #riders() == 2 end, 120)
wait_until(function() return now().RemainingMetres < 200 end, 900)
watch(true)
wait_for("UI_ArenaFinishPopup", 120)
run_for(1)
picture("finish.png")
watch(false)
await_friend("leaves", 60)
wait_until(function()
  for _, rider in ipairs(riders()) do
    if rider.MemberID ~= 1 then return rider.Finish and rider.Power == 0 end
  end
end, 120)
watch(true)
run_for(1)
picture("alone.png")
check(text("UI_GRTTRiderList/Scroll View/Viewport/Content/Row/text_Name") == "Mei Lin", "Mei has gone home, and stays on the list")
click("UI_ArenaFinishPopup/WindowPopup/btn_Right")
local results = group_results()
run_for(2)
picture("results.png")
await_friend("joins", 120)
check(results == read("joins/results.txt"), "all see the same:\n" .. results .. "\n\n" .. read("joins/results.txt"))
check(results:find("Robin Rider") and results:find("Mei Lin"), "both have finished")
check(results:find("DNF"), "and how far the third one came is known")
