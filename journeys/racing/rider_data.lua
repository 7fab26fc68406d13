-- Who's that, and what does he ride with? A press on a rider in the list tells, and a press elsewhere puts it away.
local Panel <const> = "UI_ShowPlayerData/UI_PlayerData/"
enter_lobby()
device{power = 200, cadence = 85}
pair_trainer()

local function look_at(row, picture_name)
  click(row)
  run_for(0.5)
  check(visible("UI_ShowPlayerData"), "the panel is there")
  local name = text(Panel .. "bg_Name/text_name")
  check(name == text((row:gsub("btn_row", "text_Name"))), "it's about whom was pressed: " .. name)
  check(tonumber(text(Panel .. "bg_Power/text_Power"):match("^%d+")) > 50, "he rides")
  picture(picture_name .. ".png")
  resize(1024, 768)
  run_for(0.2)
  picture(picture_name .. " 4x3.png")
  resize(1920, 1080)
  click("UI_TopInfo")
  run_for(0.1)
  check(not visible("UI_ShowPlayerData"), "and it's gone")
end

check(fetch_route("route_kestrel").outcome == "done", "the route is here")
click("UI_Menu/btn_Competition")
wait_for("UI_ArenaRoom", 10)
run_for(0.5)
click("UI_ArenaRoom")
wait_for("UI_Slider_CompetitionInfo", 5)
settle()
click("UI_Slider_CompetitionInfo/obj_btnMode/BTN_LABEL_GORIDE")
answer(1)
wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
bots{race = "kestrel_climb", count = 8}
run_for(5)
click("UI_LoadingWarmup/Btn_StartToRide")
wait_until(function() return now().IsRecording end, 60)
run_for(15)
look_at("UI_RiderListSlider/Scroll View/Viewport/Content/Row/btn_row", "climb")
