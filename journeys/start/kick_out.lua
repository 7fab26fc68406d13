-- Somebody else signs in with the rider's account in mid-ride: the ride is kept, its road is left, and the service gets
-- the recording once the rider is back.
local Popup <const> = "UI_Popup/WindowPopup"
local function recordings()
  local count = 0
  for _, file in ipairs(files("app/Activity")) do
    if file:find("%.activty$") then count = count + 1 end
  end
  return count
end

enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
call("WorkoutRide", "BeginBuiltIn", "quick_twenty")
wait_for("UI_Start/btn_Start", 60)
wait_until(function() return not visible("UI_LoadingWarmup") end, 30)
run_for(1)
click("UI_Start/btn_Start")
run_for(90)
check(recordings() == 1, "it's being recorded")

service{code = 401, path = "/member/", times = 1}
call("VorlixDomain", "GetMemberProfile", nil, nil)
wait_for(Popup, 20)
run_for(2)
picture("kicked-out.png")
click(Popup .. "/ButtonRoot/Button0")
wait_for("Page_SignIn/Input_Acc", 20)
run_for(1)
picture("signed-out.png")
check(not visible("UI/UI_LessonDetail"), "the ride is over")
check(recordings() == 1, "and kept")
enter_lobby()
wait_until(function() return recordings() == 0 end, 30)

-- Whoever signs out while a ride is still being loaded is out.
call("WorkoutRide", "BeginBuiltIn", "quick_twenty")
call("VorlixSystem", "LogoutBackToLogin")
run_for(10)
check(visible("Page_SignIn/Input_Acc"), "no ride begins without a rider")

-- The same on the way back from one.
enter_lobby()
call("WorkoutRide", "BeginBuiltIn", "quick_twenty")
begin_workout()
run_for(5)
click("UI_FunBtn/BtnExit")
answer(1)
call("VorlixSystem", "LogoutBackToLogin")
run_for(10)
check(visible("Page_SignIn/Input_Acc") and not visible("UI_Menu"), "no lobby opens without one")

-- Nor does the ride that he wanted to take once more, and he can read why.
enter_lobby()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
ride_at_once("route_harbour", {Mode = "General", SegmentEndIndex = 1, TargetLoopCount = 0})
skip_until(function() return now().RemainingMetres < 60 end, 600)
answer(0)
service{code = 401, path = "/member/", times = 1}
call("VorlixDomain", "GetMemberProfile", nil, nil)
run_for(10)
picture("no second ride.png")
answer(0)
wait_for("Page_SignIn/Input_Acc", 20)
