-- The network goes on the last metres: the result is there all the same, and the ride reaches the service later.
enter_lobby()
device{power = 380, cadence = 95, heart_rate = 160}
pair_trainer()
ride_at_once("route_lagoon")
wait_until(function() return now().DistanceMetres > 900 end, 300)
service{path = "/sportrecord", absent = true}
service{path = "/activity", absent = true}
expect_error("sportrecord")
end_ride()
picture("result.png")
local distance = text("UI_RiderResult/DATA_HEAD_DISTANCE/Value")

service{reset = true}
run_for(6)
go_home()
wait_until(function() return service()["PUT /sportrecord/"] end, 60)
run_for(1)
for _, file in ipairs(files("app/Activity")) do check(not file:find("%.activty$"), "nothing is left to send") end
