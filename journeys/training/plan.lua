-- A training plan: begun today and ridden while the service is away, which hears of it later; then left, begun anew and
-- rested.
enter_lobby()
pair_trainer()

put("app/System/Lesson/BuildinLesson/twenty_minutes.xml", "")  -- the service has one that the app hasn't
open_plan()
picture("plan.png")
click(PlanPage .. "/table_workout/btn_rightPage")
run_for(1)
check(shown_workout() == "Workout 2", "one can look at the next one")
call(PlanPage, "SelectLessonUIShow", 99)
check(shown_workout() == "Workout 32", "there's none behind the last one")
begin_plan()
check(shown_workout() == "Workout 1", "today's")
picture("followed.png")

click(PlanPage .. "/BTN_LABEL_START")
wait_for("UI_Start/btn_Start", 120)
wait_until(function() return not visible("UI_LoadingWarmup") end, 30)
run_for(1)
service{path = "/trainingplan/result", code = 500}
click("UI_Start/btn_Start")
run_for(620)  -- its first block
end_ride()
go_home()
open_plan()
check(visible(PlanDays .. "1/icon_Well") and shown_workout() == "Workout 2", "the plan moves on")
picture("ridden.png")
click(PlanPage .. "/table_plan/Btn_HEAD_PERF")
wait_for("UI_Popup/WindowPopup", 2)
picture("on target.png")
answer(0)
service{reset = true}
click(PlanPage .. "/BTN_LABEL_BACK")
click("UI_MyPlans/btn_plans")
run_for(1)
put("app/System/Plan/" .. call("MemberInfo", "ID") .. ".json", "{}")  -- as on another device
click("UI_MyPlans/btn_plans")
run_for(1)
click(PlanList .. "0")
wait_for(PlanDays .. "1/icon_Well", 5)
click(PlanPage .. "/table_workout/img_titleBg/btn_startDate")
run_for(0.5)
picture("calendar.png")
check(visible("UI_Plans_Calendar/Bg/Area/Item17/well"), "11 June is done")
click("UI_Plans_Calendar/Bg/Close")

click(PlanPage .. "/BTN_Other_Menu")
run_for(0.3)
click("UI_PageList/obj_PageList/Row#2")
answer(1)
wait_for(PlanPage .. "/BTN_LABEL_ENROLL", 5)
begin_plan()
click(PlanPage .. "/BTN_LABEL_REST_TODAY")
run_for(1)
check(visible(PlanDays .. "1/icon_fail") and shown_workout() == "Workout 2", "a rest day is a day too")
picture("rested.png")

-- Weeks later all of its days are over.
for day = 33, 64 do
  call("VorlixDomain", "UpdateTrainResult", {plan_result_id = day, workout_state = 1, workout_completion_rate = 0.9})
end
run_for(1)
click(PlanPage .. "/BTN_LABEL_BACK")
click("UI_MyPlans/btn_plans")
wait_for("UI_Popup/WindowPopup", 5)
run_for(0.5)
picture("finished.png")
check(text("UI_Popup/WindowPopup/Message"):find("Stronger Uphill"), "it's finished")
