-- Three weeks on a plan: a test on its first day, one day missed, a ride beside it, one rested. Weeks later it's over.
enter_lobby()
device{cadence = 88}
pair_trainer()

local function leave_plan()
  click(PlanPage .. "/BTN_LABEL_BACK")
  click("UI_MyPlans/BTN_LABEL_BACK")
  wait_for("UI_Menu", 10)
end
local function is_next(number)
  check(shown_workout() == "Workout " .. number, "the next one is " .. number .. ", not " .. shown_workout())
end
local function back_to_plan()
  if visible("UI_LevelUp") then click("UI_LevelUp/BtnOK") end
  go_home()
  open_plan()
end

open_plan()
begin_plan()
click(PlanPage .. "/BTN_LABEL_START")
begin_workout()
skip_until(function() return now().RecordSeconds > 2310 end, 2400)
click("UI_FunBtn/BtnExit")
answer(1)
wait_for("UI_TitlePopup/WindowPopup", 2)  -- who leaves out the cool-down has been tested all the same
minimize(true)
run_for(0.5)
minimize(false)
run_for(0.5)
check(not visible("UI_Popup/WindowPopup"), "the workout is over, whatever the window does")
click("UI_TitlePopup/WindowPopup/ButtonRoot/Right")
wait_for("UI_RiderResult", 60)
settle()
back_to_plan()
is_next(2)
local ftp <const> = call("MemberInfo", "Profile").member_FTP
check(text(PlanPage .. "/table_plan/DATA_HEAD_FTP/value") == tostring(ftp) and ftp < 230, "the plan follows the new FTP")
leave_plan()

sleep(72)  -- one was missed
restart()
wait_for("UI_Menu", 60)
device{cadence = 88}
run_for(10)
open_plan()
check(visible(PlanDays .. "2/icon_fail"), "nobody rode on 13 June")
is_next(3)
for _, path in ipairs{"/routes", "/files"} do service{path = path, absent = true} end
expect_error("/routes", true)  -- the road is here, whatever the network does
put("app/System/Plan/1.json.new/full", "There's no room for the plan.")
expect_error("System/Plan")
click(PlanPage .. "/BTN_LABEL_START")
begin_workout()
service{reset = true}
run_for(30)
local wanted <const> = (0.4 + 0.15 * 30 / 300) * ftp
check(math.abs(device{}.value - wanted) <= 1, "the trainer holds what follows from it: " .. device{}.value)
skip_until(function() return visible("UI_Popup/WindowPopup") end, 1900)
answer(0)
wait_for("UI_RiderResult", 60)
settle()
check(math.abs(saved_ride().activity_duration_sec - 1800) < 0.01, "half an hour is half an hour")
back_to_plan()
is_next(4)
local onTarget <const> = PlanPage .. "/table_plan/Btn_HEAD_PERF/DATA_HEAD_EFFECTIVE/value"
local before <const> = text(onTarget)
click(PlanDays .. "3")  -- once more for fun, but not to the end
click(PlanPage .. "/BTN_LABEL_START")
begin_workout()
skip_until(function() return now().RecordSeconds > 620 end, 700)
end_ride()
back_to_plan()
check(text(onTarget) == before, "the better ride counts: " .. before .. ", not " .. text(onTarget))
leave_plan()

sleep(24 * 4)  -- 18 June
run_for(1)
open_plan()
is_next(5)
click(PlanPage .. "/BTN_LABEL_REST_TODAY")
run_for(0.5)
is_next(6)
click(PlanPage .. "/table_workout/img_titleBg/btn_startDate")
run_for(0.5)
picture("calendar.png")
for cell, mark in pairs{[17] = "well", [19] = "fail", [20] = "well", [22] = "fail", [24] = "fail"} do
  check(visible("UI_Plans_Calendar/Bg/Area/Item" .. cell .. "/" .. mark), cell - 6 .. " June: " .. mark)
end
click("UI_Plans_Calendar/Bg/Close")
leave_plan()

sleep(24 * 60)
run_for(1)
click("UI_Menu/btn_ERG")
wait_for("UI_MyPlans/btn_plans", 10)
run_for(1)
click("UI_MyPlans/btn_plans")
wait_for("UI_Popup/WindowPopup", 5)
run_for(0.5)
picture("over.png")
check(text("UI_Popup/WindowPopup/Message"):find("2 of its 32 workouts"), "it's over")
