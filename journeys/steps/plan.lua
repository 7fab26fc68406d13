-- Training plans, from the lobby on.

-- The list, where the first plan is row 0.
PlanList = "UI_Plans_PlanList/pbp_PlanList/ViewPort/Content/UI_Page_Plans_PlanList/"
function open_plans()
  click("UI_Menu/btn_ERG")
  wait_for("UI_MyPlans/btn_plans", 10)
  run_for(1)
  click("UI_MyPlans/btn_plans")
  wait_for(PlanList .. "0", 10)
  run_for(1)
end

-- Its first plan, and the buttons of that plan's days.
PlanPage = "UI_Plans_DetailPage"
PlanDays = PlanPage .. "/table_workout/pageNumbers/pbp_PlanList/ViewPort/Content/btnNumberGroup/"
function open_plan()
  open_plans()
  click(PlanList .. "0")
  wait_for(PlanDays .. "1", 10)
  run_for(0.5)
end

-- Today is its first day.
function begin_plan()
  click(PlanPage .. "/BTN_LABEL_ENROLL")
  wait_for("UI_Plans_Enrollment", 2)
  click("UI_Plans_Enrollment/Bg/btn_schedule")
  wait_for(PlanPage .. "/BTN_LABEL_START", 10)
  run_for(0.5)
end
function shown_workout() return text(PlanPage .. "/table_workout/img_titleBg/text_IndexTitle") end
