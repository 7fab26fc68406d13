-- The plans that come with the app can be looked at without a network. One of them begins as soon as there's one.
enter_lobby()
service{path = "/trainingplan", absent = true}
expect_error("/trainingplan/")
click("UI_Menu/btn_ERG")
wait_for("UI_MyPlans/btn_plans", 10)
run_for(1)

-- One's own workouts are none yet: the page says so, and how to make one.
click("UI_ERG_LessonList/ERG_FILTER_HEAD")
run_for(0.5)
click("UI_PageList/obj_PageList/Row#4")
run_for(0.5)
picture("no-workouts.png")
click("UI_ERG_LessonList/Nothing/Button")
wait_for("UI_ERG_SelectWorkout", 2)
click("UI_ERG_SelectWorkout/BTN_LABEL_CANCEL")
run_for(0.5)

click("UI_MyPlans/btn_plans")
wait_for(PlanList .. "2", 10)
run_for(1)
picture("plans.png")
click(PlanList .. "0")
run_for(1)
picture("plan.png")
check(visible(PlanDays .. "12"), "its workouts are there")
click(PlanPage .. "/BTN_LABEL_ENROLL")
run_for(0.5)
check(not visible("UI_Plans_Enrollment"), "the service has to know of it")
service{reset = true}
run_for(6)
begin_plan()
