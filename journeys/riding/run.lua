-- A run: steps move the runner, and it's on the service afterwards.
enter_lobby()
device{cadence = 85}
click("UI_FunBtn/BtnPair")
wait_for("UI_DeviceConnection", 5)
click("SportType/BtnRunning")
click("UI_DeviceConnection/Type_Running/Device_FootPod/Btn_Scan")
wait_for("UI_DeviceList/Scroll View/Viewport/Content/Sim Foot Pod/btn", 5)
click("UI_DeviceList/Scroll View/Viewport/Content/Sim Foot Pod/btn")
wait_until(function() return visible("UI_DeviceConnection/Type_Running/Device_FootPod/Device_Data") end, 30)
picture("devices.png")
click("UI_DevicePage/Btn_Back")

open_route()
warm_up("Running")
picture("warm-up.png")
set_off()
wait_until(function() return now().DistanceMetres > 400 end, 400)
picture("run.png")
end_ride()
picture("result.png")
check(text("UI_RiderResult/DATA_HEAD_DISTANCE/Value") == "0.4", "all of it is there")
check(text("UI_RiderResult/DATA_HEAD_CALORIES/Value") == "29", "what it burned")
check(text("Content/Pace/Calculate/Avg/Value") == "5:33", "how fast it was")
for _, unknown in ipairs {"Speed", "BottomBlock", "MoreInfo"} do
  check(not visible("UI_RiderResult/ScrollRoot/Viewport/Content/" .. unknown), "nothing but a run's figures: " .. unknown)
end
check(not visible("UI_RiderResult/Head"), "nobody knows how hard it was")
go_home()

-- Who only runs sees his runs first, with their pace.
service{path = "/activities/cycling", code = 404}
click("UI_SimpleInfo")
wait_for("UI_PersonalProfile", 10)
click("UI_PersonalProfile/UI_ProfilePage/btn_Activity")
run_for(1)
picture("runs.png")
check(text("obj_running_list/Scroll View/Viewport/Content/UI_ActivityRecord/DATA_HEAD_TSS/value") == "5:33", "the run's pace")
