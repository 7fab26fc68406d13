-- The network goes on the last metres: the result is there all the same, and the ride reaches the service later.
enter_lobby()
device{power = 380, cadence = 95, heart_rate = 160}
pair_trainer()
ride_at_once("route_lagoon")
wait_until(function() return now().DistanceMetres > 1100 end, 300)
service{path = "/sportrecord", absent = true}
service{path = "/activity", absent = true}
expect_error("sportrecord")
end_ride()
picture("result.png")
local distance = text("UI_RiderResult/DATA_HEAD_DISTANCE/Value")

local function check_all_sent()
  run_for(1)
  for _, file in ipairs(files("app/Activity")) do check(not file:find("%.activty$"), "nothing is left to send") end
end
go_home()
local coins <const> = "UI_SimpleInfo/Coin/Value"
local before <const> = tonumber(text(coins))
service{reset = true}
wait_until(function() return service()["PUT /sportrecord/"] end, 60)
check_all_sent()
check(tonumber(text(coins)) > before, "the lobby knows what it has earned")

-- It stays away until the app gives up: then the next ride takes the last one along.
local function ride_a_bit()
  ride_at_once("route_lagoon")
  wait_until(function() return now().DistanceMetres > 250 end, 100)
  end_ride()
  go_home()
end
service{path = "/sportrecord", absent = true}
ride_a_bit()
run_for(60)
service{reset = true}
ride_a_bit()
check_all_sent()

-- Refused: that's told, and the file isn't thrown away.
service{path = "/sportrecord", code = 400}
ride_at_once("route_lagoon")
wait_until(function() return now().DistanceMetres > 250 end, 100)
click("UI_FunBtn/BtnExit")
answer(1)
wait_until(function() return visible("UI_Signal") and text("UI_Signal"):find("refused", 1, true) end, 30)
picture("refused.png")
check(files("app/Activity")[1]:find("%.copyact$"), "a copy stays")
