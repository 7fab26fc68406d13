-- Workouts ridden together, begun by the clock for everybody: one where each may make it harder, and a smart training,
-- where nobody can and whose road is fetched on the way. Both lead back to the group rides.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()

local function plan(wish)
  wish.meets, wish.starts = 1, 3
  local number = plan_group_ride(wish)
  picture(wish.kind .. "-planned.png")
  run_for(61)  -- until they meet
  return number
end
local function ride(kind)
  wait_until(function() return visible("SubUI_Info/img_StartIn") end, 120)
  run_for(2)
  picture(kind .. "-waiting.png")
  check(not now().IsRecording and not visible("UI_IntensityController"), "all wait for the start")
  click("UI_FunBtn/BtnExit")
  watch(false)
  wait_until(function() return now().IsRecording end, 200)
  run_for(30)
  check(not visible("UI_Popup/WindowPopup"), "whoever was still asked whether he leaves is on his way with the others")
  watch(true)
  run_for(1)
  picture(kind .. ".png")
  check(now().TargetWatts > 0 and device{}.kind == "Power", "the trainer holds the power")
end
local function leave()
  click("UI_FunBtn/BtnExit")
  answer(1)
  wait_for("UI_GroupRideHome", 60)
  run_for(1)
  picture("back.png")
  check(not visible("UI_GroupRideHistory"), "a ranking is only shown when somebody asks")
  click("UI_GroupRideHome/Btn_Back")
  wait_for("UI_Menu", 10)
  run_for(1)
end

plan{title = "Intervals at seven", kind = "Workout"}
click("UI_GroupRideDetail/Panel/Btn_Start")
ride("Workout")
check(visible("UI_IntensityController"), "it can be made harder")
leave()

plan{title = "Legs of steel", kind = "SmartTrain", workout = 2}
remove_route("route_lagoon")
click("UI_GroupRideDetail/Panel/Btn_Start")
answer(1)
ride("SmartTrain")
check(not visible("UI_IntensityController"), "here it can't")
leave()

-- Called off while all wait for the start: nobody goes off alone.
local group <const> = plan{title = "Not today", kind = "Workout"}
click("UI_GroupRideDetail/Panel/Btn_Start")
wait_until(function() return visible("SubUI_Info/img_StartIn") end, 120)
call("VorlixDomain", "RemoveGroupRide", group)
wait_for("UI_Popup/WindowPopup", 10)
run_for(120)
picture("called off.png")
check(not now().IsRecording, "it's off")
answer(0)
leave_group_rides()

-- A group that runs is nothing for a trainer, and its owner hears so before.
plan{title = "On foot", kind = "FreeRide", is_run = true}
click("UI_GroupRideDetail/Panel/Btn_Start")
wait_for("UI_Popup/WindowPopup", 5)
picture("on foot.png")
check(text("UI_Popup/WindowPopup/Message"):find("treadmill"), "a bike moves no runner")
answer(0)
