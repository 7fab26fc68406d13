-- Ten minutes of riding, second by second: recorded, sent, counted by the service, and taken home as a FIT file. The next
-- ride is cut off in the middle, and the service has it all the same once the app is back.
local function enter()
  wait_for("UI_Menu", 30)
  run_for(1)
end
local function ride(seconds)
  for second = 1, seconds do
    local angle = second / 300 * math.pi
    record{
      Latitude = call("C_PlayerRecord", "DegToSemi", 45 + 0.005 * math.sin(angle)),
      Longitude = call("C_PlayerRecord", "DegToSemi", 7 + 0.007 * math.cos(angle)),
      Altitude = 200, HeartRate = 140, Cadence = 90, Power = 200, Speed = 36, Distance = second * 10,
      TotalTime = second}
    run_for(1)
  end
end
local function recordings()
  local found = {}
  for _, file in ipairs(files("app/Activity")) do
    if file:find("%.activty$") then found[#found + 1] = file end
  end
  return found
end

enter_lobby()
enter()

call("C_PlayerRecord", "StartRecordData", "FreeRide", "Cycling", "route_lagoon", 1, 0)
ride(600)
check(#recordings() == 1, "the ride is on the disk while it lasts")
call("C_PlayerRecord", "StopRecordData", true, true, nil)
wait_until(function() return #recordings() == 0 end, 10)

-- What the service made of it. A ride is as long as the way from its first second to its last.
local saved = saved_ride()
check(saved.activity_duration_sec == 599 and math.abs(saved.activity_distance_km - 5.99) < 0.001, "nothing is missing")
check(saved.activity_avgPower_watt == 200 and saved.activity_nPower_watt == 200, "steady power")
check(saved.activity_avgPulse_bpm == 140 and saved.activity_avgCadence_rpm == 90, "pulse and cadence")
check(saved.activity_avgSpeed_kph == 36 and saved.activity_work == 119.8, "speed and work")
check(files("app/Fit")[1]:find("^1/202506110800%d%d%.fit$"), "it can be taken home")

-- The next one ends with the app.
call("C_PlayerRecord", "StartRecordData", "FreeRide", "Cycling", "route_lagoon", 1, 0)
ride(300)
local cut = recordings()[1]
kill()
enter()
wait_until(function() return #recordings() == 0 end, 10)
local id = cut:match("/20(%d+)") .. call("MemberInfo", "ID")
saved = saved_ride(math.tointeger(id))
check(saved.activity_duration_sec == 299 and math.abs(saved.activity_distance_km - 2.99) < 0.001,
      "every second is there up to the last")
