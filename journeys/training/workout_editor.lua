-- Somebody builds "ten minutes easy, four times four minutes at 110 %, cool down", saves it, rides its first minute and
-- changes it. On the way an interval is moved by hand.
enter_lobby()
pair_trainer()
local list <const> = "UI_ERG_LessonList/pbp_LessonList/ViewPort/Content/UI_Page_ERG_LessonList/"
local strip <const> = "UI_ERG_CreateLesson/obj_IntervalArea/IntervalEditScrollList/Viewport/Content/"
local fields <const> = "UI_ERG_IntervalEdit/UI_EditPage/scroll_field_IntervalInfo/Viewport/content_field_IntervalInfo/"

local function pick(row)
  wait_for("UI_PageList/obj_PageList", 2)
  run_for(0.2)
  click("UI_PageList/obj_PageList/" .. row)
  run_for(0.2)
end
local function add(button, kind, values, before)
  click(button)
  wait_for("UI_ERG_IntervalEdit", 2)
  for field, value in pairs(before or {}) do write(fields .. field, value) end
  click(fields .. "obj_Type_Power/btn_Type")
  pick(kind)
  for field, value in pairs(values) do write(fields .. field, value) end
end
local function ok()
  click("UI_ERG_IntervalEdit/BTN_LABEL_OK")
  wait_until(function() return not visible("UI_ERG_IntervalEdit") end, 2)
end

click("UI_Menu/btn_ERG")
wait_for(list .. "0", 10)
run_for(1)
picture("workouts.png")
local first = text(list .. "0/Mask/text_Title")

click("UI_ERG_LessonList/BTN_LABEL_CREATE_WORKOUT")
run_for(0.2)
picture("new.png")
click("UI_ERG_SelectWorkout/btn_Blank")
run_for(0.2)
local Cadence <const> = "obj_InstructionSetting/input_Cadence"
add("UI_ERG_CreateLesson/obj_IntervalArea/btn_AddInterval", "Row#2", {["obj_Type_Power/input_TargetPower"] = "130"},
    {[Cadence] = "95"})
check(text(fields .. Cadence) == "95", "what was typed before the kind stays")
ok()
add("UI_ERG_CreateLesson/btn_NewInterval", "Row#6", {})
ok()
add("UI_ERG_CreateLesson/btn_NewInterval", "Row#3", {
  ["obj_Repeat/input_Repeat"] = "4", ["obj_PowerOn/input_PowerOn"] = "253", ["obj_PowerOn/input_Minute"] = "4",
})
picture("interval.png")
ok()
run_for(0.5)
drag(strip .. "2", -324, 0)
run_for(1)
picture("editor.png")
check(text("UI_ERG_CreateLesson/DATA_HEAD_DURATION/value") == "44:00", "10 + 4 × (4 + 2) + 10 minutes")

click("UI_ERG_CreateLesson/BTN_LABEL_CREATE")
wait_for("UI_ERG_DescriptionEdit", 2)
write("UI_ERG_DescriptionEdit/img_BG/input_Title", "Four by Four")
picture("name.png")
click("UI_ERG_DescriptionEdit/img_BG/btn_OK")
wait_until(function() return text(list .. "0/Mask/text_Title") == "Four by Four" end, 10)
run_for(1)
local folder <const> = "app/System/Lesson/" .. call("MemberInfo", "ID") .. "/"
local saved = read(folder .. "1.xml")
check(saved:find("SteadyState.-IntervalsT.-Cooldown"), "in the order that it was given by hand")

click(list .. "0")
wait_for("UI_ERG_DetailPage", 2)
run_for(0.3)
picture("workout.png")
click("UI_ERG_DetailPage/BTN_LABEL_START")
begin_workout()
run_for(62)
local told = device{}
check(told.kind == "Power" and math.abs(told.value - 130) <= 1, "130 W, not " .. told.value)
picture("ride.png")

end_ride()
go_home()

-- A word for the first interval. Whoever leaves without saving has changed nothing.
local texts <const> = "UI_ERG_IntervalEdit/UI_EditPage/field_TextEventEdit/"
local function change()
  click(list .. "0")
  wait_for("UI_ERG_DetailPage", 2)
  click("UI_ERG_DetailPage/btn_more")
  pick("Row#1")
  wait_for(strip .. "0", 2)
end
click("UI_Menu/btn_ERG")
wait_for(list .. "0", 10)
run_for(1)
change()
click(strip .. "1/btn_Copy")
run_for(0.5)
check(text("UI_ERG_CreateLesson/DATA_HEAD_DURATION/value") == "01:08:00", "twice the intervals")
picture("copied.png")
key("Escape")  -- as its cross does: what was changed isn't lost unasked
answer(1)
run_for(0.5)
click("UI_ERG_DetailPage/BTN_LABEL_BACK")
check(read(folder .. "1.xml") == saved, "nothing has changed")

change()
click(strip .. "0")
wait_for("UI_ERG_IntervalEdit", 2)
click(texts .. "obj_AddText/btn_AddText")
wait_for("UI_ERG_TextEventEdit", 2)
write("UI_ERG_TextEventEdit/img_BG/obj_TimeEdit/obj_area_TimeEdit/input_Second", "90")
write("UI_ERG_TextEventEdit/img_BG/obj_DescriptionEdit/input_Message", "Smooth circles.")
run_for(0.2)
picture("text.png")
click("UI_ERG_TextEventEdit/img_BG/btn_Save")
run_for(0.3)
picture("texts.png")
ok()
click("UI_ERG_CreateLesson/BTN_LABEL_CREATE")
wait_until(function() return read(folder .. "1.xml"):find('timeoffset="90" message="Smooth circles."', 1, true) end, 10)
check(#files(folder) == 1, "the service has it, and it's still one workout")

-- On another device it comes from there.
change_device()
enter_lobby()
click("UI_Menu/btn_ERG")
wait_until(function() return visible(list .. "0") and text(list .. "0/Mask/text_Title") == "Four by Four" end, 20)
run_for(1)
picture("second device.png")

-- There the disk is full: it's said, and what was changed is still there.
put(folder .. "1_noupdate.xml.new/full", "There's no room for it.")
change()
click(strip .. "1/btn_Copy")
run_for(0.5)
click("UI_ERG_CreateLesson/BTN_LABEL_CREATE")
run_for(0.5)
picture("full.png")
check(visible("UI_Signal") and visible(strip .. "3"), "who can't save hears so, and loses nothing")
key("Escape")
answer(1)
run_for(0.5)
click("UI_ERG_DetailPage/BTN_LABEL_BACK")

-- One of the app's own as a pattern: its powers aren't whole watts, and who only looks at an interval changes none.
click(list .. "1")
wait_for("UI_ERG_DetailPage", 2)
click("UI_ERG_DetailPage/btn_more")
pick("Row#1")
wait_for(strip .. "0", 2)
click(strip .. "0")
wait_for("UI_ERG_IntervalEdit", 2)
ok()
click("UI_ERG_CreateLesson/BTN_LABEL_CREATE")
wait_until(function() return text(list .. "0/Mask/text_Title") == "Cadence Play" end, 10)
run_for(2)  -- until it has its number
check(read(folder .. "2.xml"):find('PowerLow="0.45" PowerHigh="0.7"', 1, true), "its first interval is as it was")
