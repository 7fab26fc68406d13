-- Whoever plans a ride decides who stays: Mei is shown out of it, and hears so.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
plan_group_ride{title = "Around the harbour", route = "Lantern Harbour", ends = 3}
click("UI_GroupRideDetail/Scroll View/Viewport/Content/Facts/Route/Button")
wait_for("popupinfo", 2)
run_for(0.5)
picture("route.png")
check(text("popupinfo/Bg/Scroll View/Viewport/Content/Route name") == "Lantern Harbour", "it's about the route")
click("popupinfo/Bg/Close")
run_for(0.2)

friend("removed")
watch(false)
run_for(200)
watch(true)
start_group_ride()
wait_until(function() return #riders() == 2 end, 120)
run_for(2)

local rows <const> = "UI_GRTTRiderList/Scroll View/Viewport/Content/Row"
local row = rows
for i = 1, 3 do
  if visible(rows .. "#" .. i) and text(rows .. "#" .. i .. "/text_Name") == "Mei Lin" then row = rows .. "#" .. i end
end
click(row .. "/btn_row")
run_for(0.5)
picture("rider.png")
click("UI_ShowPlayerData/btn_Remove")
run_for(0.5)
picture("sure.png")
answer(1)
wait_until(function() return #riders() == 1 end, 30)
await_friend("removed", 60)
