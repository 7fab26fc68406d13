-- Somebody else signs in with the rider's account in mid-ride: the ride is kept, its road is left, and the service gets
-- the recording once the rider is back.
local Popup <const> = "UI_Popup/WindowPopup"
local function sign_in()
  wait_for("Page_SignIn/Input_Acc", 60)
  write("Page_SignIn/Input_Acc", "rider")
  write("Page_SignIn/Input_Pw", "ride1234")
  click("Page_SignIn/Btn_SignIn")
  wait_for("Page_SelectServer/Btn_Ready", 20)
  click("Page_SelectServer/Btn_Ready")
  wait_for("UI_FunBtn/BtnPair", 60)
end
local function recordings()
  local count = 0
  for _, file in ipairs(files("app/Activity")) do
    if file:find("%.activty$") then count = count + 1 end
  end
  return count
end

sign_in()
device{power = 200, cadence = 90}
click("UI_FunBtn/BtnPair")
wait_for("UI_DeviceConnection", 5)
click("UI_DeviceConnection/Type_Cycling/Device_SmartTrainer/Btn_Scan")
wait_for("UI_DeviceList/Scroll View/Viewport/Content/Sim Trainer/btn", 5)
click("UI_DeviceList/Scroll View/Viewport/Content/Sim Trainer/btn")
wait_for("UI_DeviceConnection", 15)
click("UI_DevicePage/Btn_Back")
call("WorkoutRide", "BeginBuiltIn", "quick_twenty")
wait_for("UI_Start/btn_Start", 60)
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
sign_in()
wait_until(function() return recordings() == 0 end, 30)
