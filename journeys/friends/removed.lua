-- Mei comes to the line, and no further.
enter_lobby("mei")
device{power = 205, cadence = 92}
pair_trainer()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
join_group_ride("Around the harbour")
watch(false)
run_for(175)
watch(true)
start_group_ride()
wait_for("UI_Popup/WindowPopup", 200)
run_for(0.5)
picture("removed.png")
answer(0)
leave_group_rides()

-- Who tries to come back is sent away again, while his road is still being built.
join_group_ride("Around the harbour")
click("UI_GroupRideDetail/Panel/Btn_Start")
answer(0)
wait_for("UI_GroupRideHome", 60)
