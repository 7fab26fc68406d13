-- Somebody whose FTP says little rides the short tests, reads what they show, and gets the plans that fit.
enter_lobby()
call("TrainingTools", "SaveFTP", 130)
device{power = 150, cadence = 90}
pair_trainer()

local function recommended()
  open_plans()
  local titles = {}
  for i = 0, 2 do
    if visible(PlanList .. i .. "/img_Recommend") then titles[#titles + 1] = text(PlanList .. i .. "/text_Title") end
  end
  return table.concat(titles, ", ")
end
local before = recommended()
picture("before.png")
check(before == "Back in the Saddle", "for somebody with an FTP of " .. call("MemberInfo", "Profile").member_FTP .. ": " .. before)
click("UI_MyPlans/BTN_LABEL_BACK")
run_for(1)

call("WorkoutRide", "BeginBuiltIn", "power_profile")
begin_workout()
watch(false)
local function at(second) wait_until(function() return now().RecordSeconds >= second end, 700) end
-- Each test begins at a second of its own, and its result is told a moment after it.
for _, test in ipairs{{name = "sprint", from = 600, to = 606, watts = 560},
                      {name = "better sprint", from = 786, to = 792, watts = 760, says = "W/kg"},
                      {name = "half a minute", from = 1032, to = 1062, watts = 500, says = "W/kg"},
                      {name = "four minutes", from = 1422, to = 1662, watts = 310, says = "W/kg"}} do
  at(test.from - 1)
  device{power = test.watts}
  at(test.to + 1)
  device{power = 120}
  if test.says then
    watch(true)
    run_for(4)
    picture(test.name .. ".png")
    check(text("UI_TextMessage/text_Message"):find(test.says, 1, true), test.name .. " is told: " .. text("UI_TextMessage/text_Message"))
    watch(false)
  end
end
wait_for("UI_Popup/WindowPopup", 900)
watch(true)
answer(0)
wait_for("UI_RiderResult", 60)
settle()
if visible("UI_LevelUp") then click("UI_LevelUp/BtnOK") end
go_home()

local after = recommended()
picture("after.png")
check(after == "Stronger Uphill, Last to Brake", "and now: " .. after)
