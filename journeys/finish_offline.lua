-- The network goes on the last metres: the result is there all the same, and the ride reaches the service later.
enter_lobby()
device{power = 380, cadence = 95, heart_rate = 160}
pair_trainer()
start_ride("FreeRide", "route_lagoon", {HasWarmUp = false})
local function now() return call("Ride", "GetFrame") end
wait_until(function()
  local isThere, frame = pcall(now)  -- the road is being built
  return isThere and frame.IsRecording
end, 120)
wait_until(function() return now().DistanceMetres > 900 end, 300)
service{path = "/sportrecord", absent = true}
service{path = "/activity", absent = true}
expect_error("sportrecord")
click("UI_FunBtn/BtnExit")
answer(1)
wait_for("UI_RiderResult", 60)
wait_until(function() return not visible("UI_LightLoading") end, 60)
run_for(1)
picture("result.png")
local distance = text("UI_RiderResult/DATA_HEAD_DISTANCE/Value")

service{reset = true}
run_for(6)
click("UI_RiderResult/BtnClose")
wait_for("UI_Menu", 20)
wait_until(function() return service()["PUT /sportrecord/"] end, 60)
run_for(1)
for _, file in ipairs(files("app/Activity")) do check(not file:find("%.activty$"), "nothing is left to send") end
