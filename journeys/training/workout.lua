-- Half an hour of sprints with the trainer setting the pace: it's asked for each block's power as that begins, also after a
-- rest, a change of intensity and a drop-out. What was ridden is the service's in the end.
enter_lobby()

device{cadence = 90, heart_rate = 140}
pair_trainer()

call("MemberInfo", "AddSNSInfo", {oauth_id = "BIONIME_7", oauth_provider = "BIONIME", access_token = "a",
                                  refresh_token = "b"})
local ftp = call("MemberInfo", "Profile").member_FTP
call("WorkoutRide", "BeginBuiltIn", "lunch_sprints")
wait_for("UI/UI_LessonDetail", 120)

wait_for("UI_Start/btn_Start", 60)
wait_until(function() return not visible("UI_LoadingWarmup") end, 30)
run_for(1)
picture("start.png")
click("UI_Start/btn_Start")
wait_until(function() return now().IsRecording end, 5)
run_for(4)
picture("warm-up.png")
key("Escape")
check(text("UI_Popup/WindowPopup/Message"):find("the workout ends here"), "it doesn't go on later, and he's told so")
key("Escape")

-- The trainer's own word for what it holds, beside what the workout wants.
local function holds(watts, what)
  local told = device{}
  check(told.kind == "Power" and math.abs(told.value - watts) <= 1,
        what .. ": " .. told.kind .. " " .. told.value .. " for " .. watts)
end
local function ride_until(second)
  local left = second - now().RecordSeconds
  if left > 0 then run_for(left) end
end

-- Warm-up 8 minutes, then 15 s at 170 % and 105 s at 50 %, eight times.
for sprint = 0, 7 do
  local start = 480 + sprint * 120
  ride_until(start + 1.05)
  holds(ftp * 1.7, "sprint " .. sprint + 1)
  if sprint == 0 then picture("sprint.png") end
  ride_until(start + 16.05)
  holds(ftp * 0.5, "rest " .. sprint + 1)

  if sprint == 1 then  -- the legs give up for a minute
    device{power = 0}
    run_for(2)
    check(now().Status == "Pause", "whoever rests loses no time")
    local stood = now().RecordSeconds
    run_for(60)
    check(now().RecordSeconds == stood, "the clock waits")
    device{power = false}
    run_for(5)
    check(now().Status == "Riding", "and goes on with the legs")
    holds(ftp * 0.5, "after a rest")
  elseif sprint == 2 then
    click("UI_IntensityController/btn_IntensityControl")
    run_for(0.5)
    for _ = 1, 5 do click("UI_IntensityController/btn_IntensityControl/btn_AddIntensity") end
    picture("intensity.png")
    run_for(1.5)
    holds(ftp * 0.55, "five percent harder")
    for _ = 1, 5 do click("UI_IntensityController/btn_IntensityControl/btn_MinusIntensity") end
    run_for(1.5)
    holds(ftp * 0.5, "and back")
  elseif sprint == 3 then  -- out of reach in mid-interval, back in the next one
    ride_until(start + 118)
    device{lost = "Sim Trainer", seconds = 4}
    run_for(8)
    ride_until(start + 124)
    holds(ftp * 1.7, "after a drop-out")
  elseif sprint == 4 then
    service{path = "/bionime/cgm", code = 200,
            data = {result = 1001, data = {{MeasureData = {{Index = 100000, CgmGlucoseValue = 74}}}}}}
  elseif sprint == 5 then
    check(now().GlucoseMgPerDl == 74, "a reading each minute")
    picture("low-glucose.png")
  end
end
ride_until(1440 + 300)
picture("cool-down.png")
wait_for("UI_Popup/WindowPopup/ButtonRoot", 90)
run_for(1)
picture("end.png")
click("UI_Popup/WindowPopup/ButtonRoot/Button0")
wait_for("UI_RiderResult", 60)
run_for(1)
picture("result.png")
local saved = saved_ride()
check(math.abs(saved.activity_duration_sec - 1800) < 0.5, "half an hour, not " .. saved.activity_duration_sec)
