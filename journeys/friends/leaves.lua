-- Jonas has to go after half a kilometre.
enter_lobby("jonas")
device{power = 160, cadence = 85}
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
wait_until(function() return now().DistanceMetres > 500 end, 300)
watch(true)
click("UI_FunBtn/BtnExit")
answer(1)
wait_for("UI_GroupRideHistory", 120)
