-- A training plan: begun today and ridden while the service is away, which hears of it later; then left, begun anew and
-- rested.
enter_lobby()
pair_trainer()
local plans <const>, plan <const> = "UI_Plans_PlanList/pbp_PlanList/ViewPort/Content/UI_Page_Plans_PlanList/", "UI_Plans_DetailPage"
local days <const> = plan .. "/table_workout/pageNumbers/pbp_PlanList/ViewPort/Content/btnNumberGroup/"

local function open_plan()
  click("UI_Menu/btn_ERG")
  wait_for("UI_MyPlans/btn_plans", 10)
  run_for(1)
  click("UI_MyPlans/btn_plans")
  wait_for(plans .. "0", 10)
  run_for(1)
  picture("plans.png")
  click(plans .. "0")
  wait_for(days .. "1", 10)
  run_for(0.5)
end
local function begin()
  click(plan .. "/BTN_LABEL_ENROLL")
  wait_for("UI_Plans_Enrollment", 2)
  click("UI_Plans_Enrollment/Bg/btn_schedule")
  wait_for(plan .. "/BTN_LABEL_START", 10)
  run_for(0.5)
end
local function title() return text(plan .. "/table_workout/img_titleBg/text_IndexTitle") end

put("app/System/Lesson/BuildinLesson/twenty_minutes.xml", "")  -- the service has one that the app hasn't
open_plan()
picture("plan.png")
click(plan .. "/table_workout/btn_rightPage")
run_for(1)
check(title() == "Workout 2", "one can look at the next one")
begin()
check(title() == "Workout 1", "today's")
picture("followed.png")

click(plan .. "/BTN_LABEL_START")
wait_for("UI_Start/btn_Start", 120)
run_for(1)
service{path = "/trainingplan/result", code = 500}
click("UI_Start/btn_Start")
run_for(620)  -- its first block
end_ride()
click("UI_RiderResult/BtnClose")
wait_for(days .. "1", 30)
run_for(1)
check(visible(days .. "1/icon_Well") and title() == "Workout 2", "the plan moves on")
picture("ridden.png")
click(plan .. "/table_plan/Btn_HEAD_PERF")
wait_for("UI_Popup/WindowPopup", 2)
picture("on target.png")
answer(0)
service{reset = true}
click(plan .. "/BTN_LABEL_BACK")
click("UI_MyPlans/btn_plans")
run_for(1)
put("app/System/Plan/" .. call("MemberInfo", "ID") .. ".json", "{}")  -- as on another device
click("UI_MyPlans/btn_plans")
run_for(1)
click(plans .. "0")
wait_for(days .. "1/icon_Well", 5)
click(plan .. "/table_workout/img_titleBg/btn_startDate")
run_for(0.5)
picture("calendar.png")
check(visible("UI_Plans_Calendar/Bg/Area/Item17/well"), "11 June is done")
click("UI_Plans_Calendar/Bg/Close")

click(plan .. "/BTN_Other_Menu")
run_for(0.3)
click("UI_PageList/obj_PageList/Row#2")
answer(1)
wait_for(plan .. "/BTN_LABEL_ENROLL", 5)
begin()
click(plan .. "/BTN_LABEL_REST_TODAY")
run_for(1)
check(visible(days .. "1/icon_fail") and title() == "Workout 2", "a rest day is a day too")
picture("rested.png")

-- Weeks later all of its days are over.
for day = 33, 64 do
  call("VorlixDomain", "UpdateTrainResult", {plan_result_id = day, workout_state = 1, workout_completion_rate = 0.9})
end
run_for(1)
click(plan .. "/BTN_LABEL_BACK")
click("UI_MyPlans/btn_plans")
wait_for("UI_Popup/WindowPopup", 5)
run_for(0.5)
picture("finished.png")
check(text("UI_Popup/WindowPopup/Message"):find("Stronger Uphill"), "it's finished")
