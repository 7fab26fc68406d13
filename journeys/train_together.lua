-- Workouts ridden together: one where everybody may make it harder, and a smart training, where nobody can. Both lead
-- back to the group rides.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()

local function now()
  local isThere, frame = pcall(call, "Ride", "GetFrame")
  return isThere and frame or {}
end
local function ride(title, kind)
  plan_group_ride{title = title, kind = kind, meets = 1, starts = 3}
  picture(kind .. "-planned.png")
  run_for(61)  -- until they meet
  click("UI_GroupRideDetail/Panel/Btn_Start")
  wait_until(function() return visible("SubUI_Info/img_StartIn") end, 120)
  run_for(2)
  picture(kind .. "-waiting.png")
  check(not now().IsRecording and not visible("UI_IntensityController"), "all wait for the start")
  watch(false)
  wait_until(function() return now().IsRecording end, 200)
  run_for(30)
  watch(true)
  run_for(1)
  picture(kind .. ".png")
  check(now().TargetWatts > 0, "the trainer holds the power")
end
local function leave(title)
  click("UI_FunBtn/BtnExit")
  answer(1)
  wait_for("UI_GroupRideHome", 60)
  run_for(1)
  picture("back.png")
  check(not visible("UI_GroupRideHistory"), title .. " has no ranking")
  click("UI_GroupRideHome/Btn_Back")
  wait_for("UI_Menu", 10)
  run_for(1)
end

ride("Intervals at seven", "Workout")
check(visible("UI_IntensityController"), "it can be made harder")
leave("the workout")
ride("Smart Sunday", "SmartTrain")
check(not visible("UI_IntensityController"), "here it can't")
leave("the training")
