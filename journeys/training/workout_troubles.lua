-- No road for workouts on this computer: its download is offered, and then the ride begins. Later the app ends in the
-- middle of a workout, and what was ridden is on the service once it's back.
local Popup <const>, List <const> = "UI_Popup/WindowPopup", "UI_ERG_LessonList/pbp_LessonList/ViewPort/Content/UI_Page_ERG_LessonList/"
enter_lobby()
device{power = 180, cadence = 90, heart_rate = 140}
pair_trainer()
remove_route("route_lagoon")

click("UI_Menu/btn_FTP")
wait_for("FTP/FTP Setting/Setup", 5)
run_for(0.5)
click("FTP/FTP Setting/Setup/StartButton")
answer(0)
run_for(0.5)
check(visible("FTP/FTP Setting/Setup"), "whoever doesn't want to wait is still there")
click("FTP/FTP Setting/Exit")
run_for(0.5)

click("UI_Menu/btn_ERG")
wait_for(List .. "0", 10)
run_for(1)
click(List .. "0")
wait_for("UI_ERG_DetailPage", 2)
run_for(0.3)
service{path = "/files/routes", delay = 0.5}
click("UI_ERG_DetailPage/BTN_LABEL_START")
wait_for(Popup, 20)
run_for(0.5)
picture("offer.png")
click(Popup .. "/ButtonRoot/Button1")
run_for(1)
picture("download.png")
service{reset = true}
begin_workout()
run_for(301)

local recording = files("app/Activity")[1]
kill()
wait_for("UI_Menu", 60)
wait_until(function() return #files("app/Activity") == 0 end, 30)
local saved = saved_ride(math.tointeger(recording:match("/20(%d+)") .. call("MemberInfo", "ID")))
check(math.abs(saved.activity_duration_sec - 300) <= 2, "five minutes, not " .. saved.activity_duration_sec)
check(#files("app/Fit") == 1, "as a FIT file too")

-- A block on a level road is a grade, and no power of 0 W.
start_ride("Workout", "route_lagoon", {HasWarmUp = false, InitialData = {Inputs = {{EndTime = 60, IsSlope = true}}}})
begin_workout()
run_for(5)
local held = device{}
check(held.kind == "Grade" and held.value == 0, "the trainer holds " .. held.kind .. " " .. held.value)
