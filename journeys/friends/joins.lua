-- Mei comes along to the end.
enter_lobby("mei")
device{power = 205, cadence = 92}
pair_trainer()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
join_group_ride("Around the harbour")
watch(false)
run_for(175)
watch(true)
start_group_ride()
watch(false)
local function now() return call("Ride", "GetFrame") end
wait_until(function() return now().MayMove end, 900)
wait_until(function() return now().RemainingMetres < 50 end, 900)
wait_for("UI_ArenaFinishPopup", 120)
run_for(90)  -- until the others are there
watch(true)
click("UI_ArenaFinishPopup/WindowPopup/btn_Right")
put("results.txt", group_results())
