-- Over the pass to the finish, and at once again: the second time the rider knows what he has to beat.
enter_lobby()
device{power = 320, cadence = 85}
pair_trainer()
check(fetch_route("route_kestrel").outcome == "done", "the route is here")
local function now() return call("Ride", "GetFrame") end
local function ride_to_finish()
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
  run_for(0.5)
  click("UI_LoadingWarmup/Btn_StartToRide")
  wait_until(function()
    local isThere, frame = pcall(now)
    return isThere and frame.IsRecording
  end, 60)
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
wait_until(function() return not visible("UI_LightLoading") end, 60)
run_for(1)
picture("result.png")
check(math.abs(saved_ride().activity_distance_km - 8) < 0.1, "it's saved")
