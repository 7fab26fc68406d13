-- An event that the service recommends is there when the lobby is entered, and leads to its road. Who rides a partner's
-- trainer gets presents.
service{path = "/event/pushing", code = 200, times = 1, data = {
  event_id = "gannet_week", event_section = 1, event_ispush = true, event_route_id = "route_gannet",
  event_start_segment = 0, event_end_segment = -1, event_loop_count = 1,
}}
enter_lobby()
wait_for("UI_EventPopup/Bg", 10)
run_for(1)
picture("event.png")
check(text("UI_EventPopup/Bg/ActivityDetail/Viewport/Content/ActivityName") == "Island Week", "it's the event")
click("UI_EventPopup/Bg/ActivityDetail/Viewport/Content/btn_Left")
wait_for("UI_Slider_RouteInfo", 10)
run_for(2)
picture("its road.png")
check(not visible("UI_EventPopup"), "the popup is gone")
restart()
wait_for("UI_Menu", 60)
run_for(2)
check(not visible("UI_EventPopup"), "nothing is recommended any more")

-- A jersey and shorts, whatever the trainer's maker is called otherwise.
local function owned() return #call("MemberInfo", "EqptDatas") end
local function look()
  click("UI_Lobby/btnAvatar")
  wait_for("Page_Avatar", 5)
  run_for(1)
  local count = owned()
  picture("wardrobe.png")
  click("Page_Avatar/Btn_Back")
  wait_for("UI_Menu", 5)
  return count
end
local before = look()
call("Devices", "SetFitnessCompany", "Zorvet", "T1")
run_for(1)
check(look() == before, "only the partner counts")
for _ = 1, 2 do call("Devices", "SetFitnessCompany", "zorvet", "T1") end
run_for(1)
check(look() == before + 2, "two presents, once")
