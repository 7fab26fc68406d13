-- A free ride as a rider takes it: a route, a warm-up, two kilometres with the simulated trainer, a pause on the way, and
-- the ride is on the service with what the trainer saw.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()

-- The route, where to start on it, and the warm-up while the world is built.
print("Warming up for the Lagoon Loop")
open_route()
warm_up()
run_for(2)
picture("warm-up.png")
set_off()

-- On the road.
local function tell()
  local n = now()
  print(string.format("%4.1f km   %2.0f:%02.0f   %3.0f W   %4.1f km/h   %4.1f %%", n.DistanceMetres / 1000,
                      n.RecordSeconds // 60, n.RecordSeconds // 1 % 60, n.PowerWatts, n.SpeedKmh, n.GradePercent))
end
local function ride_to(metres)
  for way = now().DistanceMetres // 250 * 250 + 250, metres, 250 do
    wait_until(function() return now().DistanceMetres >= way end, 120)
    tell()
  end
end
run_for(60)
tell()
check(now().PowerWatts == 200 and now().CadenceRpm == 90, "the trainer's values")
check(now().SpeedKmh > 32 and now().SpeedKmh < 34, "200 W on a flat road: " .. now().SpeedKmh .. " km/h")
picture("ride.png")

-- A pause stands still, clock and all.
click("UI_FunBtn/BtnExit")
wait_for("UI_Popup/WindowPopup", 5)
run_for(1)
local before = now()
picture("pause.png")
run_for(20)
check(now().RecordSeconds == before.RecordSeconds and now().MovedMetres == before.MovedMetres, "nothing counts in a pause")
print("A pause, and on again")
answer(0)

-- The app dies in the middle, and the ride goes on where it was.
ride_to(750)
print("Even if the app is killed, the ride goes on")
before = now()
kill()
device{power = 200, cadence = 90}
answer(1)
wait_until(function() return visible("UI_TopInfo") and now().IsRecording end, 60)
local after = now()
check(math.abs(after.PathIndex - before.PathIndex) <= 2 and math.abs(after.RecordSeconds - before.RecordSeconds) < 2.5,
      "it goes on from there")
run_for(1)
picture("goes on.png")

-- The first part of the route is over after two kilometres.
ride_to(2000)
run_for(3)
for _ = 1, 2 do  -- the coach comes first, then the laps
  click("UI_SegmentRecord/img_TopMask/btn_Switch")
  run_for(1)
end
picture("parts.png")
check(text("UI_SegmentRecord/Segment_Scroll View/Viewport/Content/Row") == "Harbour Road", "it's listed")

-- Home with it.
local last = now()
end_ride()
picture("result.png")
local saved = saved_ride()
local function close(a, b, by) return math.abs(a - b) <= by end
check(saved.activity_avgPower_watt == 200 and saved.activity_avgCadence_rpm == 90, "what the trainer gave is what's saved")
check(close(saved.activity_distance_km * 1000, last.MovedMetres, 12), "all of the way: " .. saved.activity_distance_km)
check(close(saved.activity_duration_sec, last.RecordSeconds, 2.5), "all of the time: " .. saved.activity_duration_sec)
check(#files("app/Fit") == 1, "it can be taken home")
go_home()
