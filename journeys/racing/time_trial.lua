-- Against the clock up the pass: from the race's card to the result, with a dozen others on the same road.
enter_lobby()
device{power = 400, cadence = 85}
pair_trainer()
check(fetch_route("route_kestrel").outcome == "done", "the route is here")

-- Some have ridden it this week, and their times are on its card.
local Slider <const> = "UI_Slider_CompetitionInfo"
local Ranking <const> = Slider .. "/obj_Slider/Middle/UI_Route_Ranking/"
click("UI_Menu/btn_Competition")
wait_for("UI_ArenaRoom", 10)
run_for(0.5)
check(text("UI_ArenaRoom/img_main/text_Title") == "Kestrel Hill Climb", "the week's time trial is the first")
click("UI_ArenaRoom")
wait_for(Slider, 5)
settle()
picture("card.png")
check(visible(Ranking .. "obj_HasRanking/obj_1"), "the race's own times")
click(Slider .. "/obj_btnMode/BTN_LABEL_GORIDE")
answer(1)
wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
bots{race = "kestrel_climb", count = 12}
run_for(5)
click("UI_LoadingWarmup/Btn_StartToRide")

-- Nobody waits for a start: the time counts from the line.
wait_until(function() return now().IsRecording end, 60)
check(now().RecordSeconds < 2 and now().DistanceMetres < 20, "from the line on")
run_for(20)
picture("start.png")

-- Now nobody chooses what moves him.
local Cycling <const> = "UI_DeviceConnection/Type_Cycling/"
click("UI_FunBtn/BtnPair")
wait_for("UI_DeviceConnection", 5)
run_for(0.5)
check(not visible(Cycling .. "Device_Power/Btn_Switch"), "not another meter")
click(Cycling .. "Device_Cadence/Select")
run_for(0.5)
picture("locked.png")
check(not visible("UI_DeviceDetail/Device Info/Vorlix Speed/Speed Use/Btn_Use"), "nor his cadence")
click("UI_DeviceDetail/Btn_Back")
click("UI_DevicePage/Btn_Back")
skip_until(function() return now().DistanceMetres > 4000 end, 1500)
run_for(10)
picture("climb.png")
skip_until(function() return now().RemainingMetres < 80 end, 1500)
wait_for("UI_ArenaFinishPopup", 60)
run_for(1)
picture("result.png")

-- The time is on the list, and he may try again.
local Result <const> = "UI_ArenaFinishPopup/WindowPopup/obj_content/obj_ResultInfo/info_BestRanking/Value"
check(text(Result) == "1", "nobody climbs as fast")
click("UI_ArenaFinishPopup/WindowPopup/btn_Left")
wait_for("UI_ArenaRoom", 60)
settle()
click("UI_ArenaRoom")
wait_for(Slider, 5)
settle()
picture("again.png")
check(text(Ranking .. "obj_HasRanking/obj_1/text_Name") == "Robin Rider", "he leads")
click(Slider .. "/obj_btnMode/BTN_LABEL_GORIDE")
wait_for("UI_Popup/WindowPopup", 10)
