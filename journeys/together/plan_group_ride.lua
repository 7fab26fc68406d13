-- A group ride is found, planned, changed and called off.
local page = "UI_GroupRideSetting/Scroll View/Viewport/Content/"
local function pick(number)
  wait_for("UI_PageList/obj_PageList", 5)
  run_for(0.3)
  click("UI_PageList/obj_PageList/Row#" .. number)
  run_for(0.5)
end

enter_lobby()
click("UI_Menu/btn_GroupRide")
wait_for("UI_GroupRideHome", 5)
settle()
picture("list.png")
check(visible("Item_GroupRide#4"), "there are rides to join")

-- One that others have planned. Without a network it isn't gone.
service{path = "/groupride/challenge", absent = true}
expect_error("groupride/challenge")
click("Item_GroupRide")
wait_for("UI_Signal", 20)
check(text("UI_Signal/Window/Message"):find("connection"), "it says why: " .. text("UI_Signal/Window/Message"))
service{reset = true}
run_for(4)
click("Item_GroupRide")
wait_for("UI_GroupRideDetail", 5)
settle()
picture("detail.png")
check(text("UI_GroupRideDetail/TitleMask/Title") ~= "", "it has a name")
if visible("UI_GroupRideDetail/Panel/Btn_Join") then
  click("UI_GroupRideDetail/Panel/Btn_Join")
  settle()
end
check(visible("UI_GroupRideDetail/JoineTag"), "the rider takes part")
click("UI_GroupRideDetail/Btn_Back")
run_for(0.5)

-- Another one, further down the list: whoever has joined it comes back there.
local function first_ride()
  for _, path in ipairs(pressable()) do
    if path:find("Item_GroupRide") then return path, text(path .. "/Mask/Title") end
  end
end
drag("UI_GroupRideHome/RoomList", -900, 0)
run_for(1.5)
local card, title = first_ride()
click(card)
wait_for("UI_GroupRideDetail/Panel/Btn_Join", 10)
settle()
click("UI_GroupRideDetail/Panel/Btn_Join")
wait_for("UI_GroupRideDetail/JoineTag", 10)
settle()
click("UI_GroupRideDetail/Btn_Back")
run_for(0.5)
check(select(2, first_ride()) == title, "the same page is there again")

-- One's own.
click("UI_GroupRideHome/Btn_Create")
wait_for("UI_GroupRideMode", 5)
run_for(0.5)
picture("kind.png")
click("UI_GroupRideMode/Window/Cover/Cover3")
click("UI_GroupRideMode/Window/Btn_OK")
wait_for("UI_GroupRideSetting", 5)
settle()
picture("form.png")
write(page .. "Head/Title_TMP", "Hills <3")
scroll("UI_GroupRideSetting/Scroll View", -20)
click("UI_GroupRideSetting/Btn_OK")
run_for(0.5)
check(visible(page .. "TitleMessage/Text"), "not every name will do")
picture("name.png")
write(page .. "Head/Title_TMP", "Wednesday hills")
local ends = text(page .. "group3/LimitTime/Hour")
write(page .. "group1/Btn_Lap/InputField", "20")
click(page .. "group2/StartTime/Hour")
run_for(0.3)
check(text(page .. "group3/LimitTime/Hour") > ends, "there's time for a long ride")
write(page .. "group1/Btn_Lap/InputField", "3")
check(not visible(page .. "TitleMessage/Text"), "this one does")

-- To another kind and back: what was typed stays, and each field has its place.
for _, kind in ipairs{"Workout", "FreeRide"} do
  click(page .. "group5/Btn_Mode")
  wait_for("UI_GroupRideMode", 5)
  run_for(0.5)
  click("UI_GroupRideMode/Window/Mode/" .. kind)
  click("UI_GroupRideMode/Window/Btn_OK")
  settle()
end
check(text(page .. "Head/Title_TMP") == "Wednesday hills", "the name stays")
check(text(page .. "group1/Btn_Lap/InputField") == "3", "and the laps")
picture("kind again.png")

click(page .. "group1/StartingP")
pick(2)
check(text(page .. "group1/StartingP/P") == text(page .. "group1/EndingP/P"), "a lap ends where it began")

-- A day of next month, number by number: the end goes along.
write(page .. "group2/Date/Day", "09")
write(page .. "group2/Date/Month", "07")
run_for(0.3)
click(page .. "group2/StartTime/Hour")
run_for(0.3)
check(text(page .. "group3/Date/Month") == "07" and text(page .. "group3/Date/Day") == "09", "it ends on that day")

click(page .. "Where/Btn_Route")
wait_for("UI_GroupRideRoute", 5)
run_for(0.5)
picture("routes.png")
click("UI_GroupRideRoute/RouteList/Viewport/Content/Item_Route#2")
run_for(0.5)
check(not visible("UI_GroupRideRoute"), "the list closes")

-- A time that can't be is told below its field, and nothing is saved.
write(page .. "group2/StartTime/Hour", "31")
click("UI_GroupRideSetting/Btn_OK")
run_for(0.5)
check(text(page .. "group2/StartTime/Text") ~= "", "there's no hour 31")
write(page .. "group2/StartTime/Hour", "19")
write(page .. "group2/StartTime/Min", "30")
click("UI_GroupRideSetting/Btn_OK")
wait_for("UI_GroupRideDetail", 10)
settle()
picture("planned.png")
check(text("UI_GroupRideDetail/TitleMask/Title") == "Wednesday hills", "the service has it")
check(text("UI_GroupRideDetail/Date/Text"):find("19:30"), "at the time that was typed")
check(text("UI_GroupRideDetail/Panel/Btn_Start"):find("Download"), "it says what's still missing")

-- Changed, and called off.
click("UI_GroupRideDetail/Panel/More/Btn_More")
pick(1)
wait_for("UI_GroupRideSetting", 5)
settle()
check(text(page .. "Head/Title_TMP") == "Wednesday hills", "the form knows it")
click("UI_GroupRideSetting/Btn_Back")
wait_for("UI_GroupRideDetail", 5)
settle()
click("UI_GroupRideDetail/Panel/More/Btn_More")
pick(1)
wait_for("UI_GroupRideSetting", 5)
settle()
write(page .. "Head/Title_TMP", "Thursday hills")
click("UI_GroupRideSetting/Btn_OK")
wait_for("UI_GroupRideDetail", 10)
settle()
check(text("UI_GroupRideDetail/TitleMask/Title") == "Thursday hills", "and keeps the change")
click("UI_GroupRideDetail/Panel/More/Btn_More")
pick(2)
answer(1)
settle()
check(not visible("UI_GroupRideDetail"), "it's gone")
check(not visible("Thursday hills"), "from the list too")

-- Without a network the list says so.
service{path = "/grouprides", absent = true}
expect_error("grouprides")
click("UI_GroupRideHome/Btn_Back")
run_for(0.5)
click("UI_Menu/btn_GroupRide")
settle()
check(visible("UI_GroupRideHome/Btn_Retry"), "it can be tried again")
picture("offline.png")
service{reset = true}
click("UI_GroupRideHome/Btn_Retry")
settle()
check(visible("Item_GroupRide"), "and then they're there")
