-- Over the pass to the finish, and at once again: the second time the rider knows what he has to beat.
enter_lobby("jonas")
device{power = 320, cadence = 85}
pair_trainer()
check(fetch_route("route_kestrel").outcome == "done", "the route is here")
local function ride_to_finish()
  set_off()
  check(now().DistanceMetres < 20 and now().RecordSeconds < 2, "from the start")
  watch(false)
  for _ = 1, 600 do
    run_for(5)
    if now().RemainingMetres < 60 then break end
  end
  watch(true)
  run_for(0.5)
  picture("finish.png")
  wait_for("UI_Popup/WindowPopup", 30)
  check(now().ClimbMetres > 560, "all of the climb: " .. now().ClimbMetres)
end

start_ride("FreeRide", "route_kestrel", {HasWarmUp = true})
ride_to_finish()
answer(0)
ride_to_finish()
answer(1)
wait_for("UI_RiderResult", 60)
wait_for("UI_LevelUp", 10)
check(text("UI_LevelUp/Level/Value") == "3", "with the group's rides sixteen kilometres are enough for the third level")
run_for(1)
picture("new level.png")
click("UI_LevelUp/BtnOK")
settle()
picture("result.png")
check(math.abs(saved_ride().activity_distance_km - 8) < 0.1, "it's saved")
