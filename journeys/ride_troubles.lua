-- What may go wrong with a ride: its road is broken, the rider is signed out from elsewhere, the service is away at the
-- end. Nothing that was ridden is lost, and there's always a way back.
local Popup <const> = "UI_Popup/WindowPopup"
local function sign_in()
  wait_for("Page_SignIn/Input_Acc", 120)
  write("Page_SignIn/Input_Acc", "rider")
  write("Page_SignIn/Input_Pw", "ride1234")
  click("Page_SignIn/Btn_SignIn")
  wait_for("Page_SelectServer/Btn_Ready", 20)
  click("Page_SelectServer/Btn_Ready")
end
local function answer(button)
  wait_for(Popup, 20)
  wait_until(function() return not visible("UI_LightLoading") end, 20)
  run_for(0.5)
  click(Popup .. "/ButtonRoot/Button" .. button)
end
local function now() return call("Ride", "GetFrame") end
local function wait_for_road()
  wait_until(function() return visible("UI_TopInfo") and now().IsRecording end, 60)
end

sign_in()
wait_for("UI_FunBtn/BtnPair", 60)
click("UI_FunBtn/BtnPair")
wait_for("UI_DeviceConnection", 5)
click("SportType/BtnRunning")
run_for(0.5)
click("Type_Running/Device_FootPod/Btn_Scan")
wait_for("UI_DeviceList/Scroll View/Viewport/Content/Sim Foot Pod/btn", 5)
click("UI_DeviceList/Scroll View/Viewport/Content/Sim Foot Pod/btn")
wait_for("UI_DeviceConnection", 15)
run_for(2)
click("UI_DevicePage/Btn_Back")

-- A road that can't be read leads back to the lobby, with a word about it.
local road <const> = "app/RouteV3/route_lagoon/info_duz_route_lagoon_json.vorlixbundle"
local whole = read(road)
put(road, "not what it should be")
expect_error("the road of route_lagoon")
expect_error("info_duz_route_lagoon_json")
start_ride("FreeRide", "route_lagoon", {HasWarmUp = false, Sport = "Running"})
wait_for(Popup, 60)
check(text(Popup .. "/Message"):find("couldn't begin"), "the rider is told")
run_for(1)
picture("can't begin.png")
answer(0)
wait_for("UI_Menu", 10)
put(road, whole)

-- Signed out from elsewhere in mid-run: after the next sign-in it goes on.
start_ride("FreeRide", "route_lagoon", {HasWarmUp = false, Sport = "Running"})
wait_for_road()
run_for(60)
check(math.abs(now().SpeedKmh - 10.8) < 0.1 and now().StepsPerMinute == 160, "the foot pod moves the runner")
picture("run.png")
service{path = "/ping/check", code = 401, times = 1}
wait_for(Popup, 15)
local before = now()
answer(0)
sign_in()
answer(1)
wait_for_road()
run_for(1)
check(math.abs(now().PathIndex - before.PathIndex) <= 2, "it goes on where it was")
run_for(30)

-- The service is away when the rider stops: the ride waits on the disk, and follows later.
service{path = "/sportrecord", absent = true}
expect_error("sportrecord")
click("UI_FunBtn/BtnExit")
answer(1)
wait_for("UI_Menu", 90)
wait_for("UI_Signal/Window/Message", 60)
local function recordings()
  local count = 0
  for _, file in ipairs(files("app/Activity")) do
    if file:find("%.activty$") then count = count + 1 end
  end
  return count
end
check(recordings() == 1 and text("UI_Signal/Window/Message"):find("safe on this computer"), "it's kept")
picture("kept.png")
service{reset = true}
wait_until(function() return recordings() == 0 end, 120)
