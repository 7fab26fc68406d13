-- Forty minutes at 200 W, with nobody looking. A line a second tells where the rider was, how fast, and what the trainer
-- was told: the same each time. Then the trainer drops out for a while.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()

local function ride(seconds)
  ride_at_once("route_lagoon")
  while now().RecordSeconds < 0.999 do run_for(0) end  -- frame by frame: from here on seconds are whole
  watch(false)
  local trace = {}
  for second = 1, seconds do
    trace[second] = now()
    run_for(1)
  end
  watch(true)
  return trace
end

local trace, lines = ride(40 * 60), {}
for second, n in ipairs(trace) do
  lines[second] = string.format("%4d s %8.1f m %5.2f km/h %5.2f %% %3d W", second, n.DistanceMetres, n.SpeedKmh,
                                n.Target.value, n.PowerWatts)
end
put("trace.txt", table.concat(lines, "\n"))
run_for(0.5)
picture("after 40 minutes.png")
click("UI_SegmentRecord/img_TopMask/btn_Switch")
run_for(1)
picture("parts.png")
local last = trace[#trace]
print(string.format("%.1f km in 40 minutes, %d laps", last.DistanceMetres / 1000, last.Laps))
check(last.Laps == 3 and math.abs(last.RecordSeconds - #trace) < 0.01, "the clock and the laps are right")

end_ride()
go_home()

-- The next ride may begin in the middle of a frame, so it's off by less than one.
for second, n in ipairs(ride(320)) do
  check(math.abs(n.DistanceMetres - trace[second].DistanceMetres) < 1, "not the same after " .. lines[second])
end

-- Uphill the trainer is lost for a while. Then it holds the road's grade again.
local missing = 0
device{lost = "Sim Trainer", seconds = 10}
for _ = 1, 25 do
  run_for(1)
  if now().PowerWatts == 0 then missing = missing + 1 end
end
local n, held = now(), device{}
print(string.format("%d s without power; the trainer holds %.1f %% on a road of %.1f %%", missing, held.value, n.GradePercent))
check(missing >= 5 and missing < 20 and n.PowerWatts == 200 and n.IsRecording, "it was away, and is back")
check(held.kind == "Grade" and n.GradePercent > 1 and math.abs(held.value - n.GradePercent) < 1, "he feels the hill")
local lap <const> = tonumber(text("UI_SegmentRecord/Lap_Scroll View/Viewport/Content/Row/group_avgSpeed/value"))
check(math.abs(lap - n.DistanceMetres / n.RecordSeconds * 3.6) < 0.1, "the lap's speed is his, not " .. lap)
