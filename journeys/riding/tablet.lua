-- The app runs on the tablet of a bike: that one needs no search, and tells how hard it brakes.
local TRAINER <const> = "UI_DeviceConnection/Type_Cycling/Device_SmartTrainer"
device{tablet = true}
enter_lobby()
device{power = 210, cadence = 85}
click("UI_FunBtn/BtnPair")
wait_for(TRAINER .. "/Select", 10)
wait_for_reading("UI_DeviceConnection/Type_Cycling/Device_Power", 210)
picture("devices.png")
click("UI_DevicePage/Btn_Back")
start_ride("FreeRide", "route_lagoon", {HasWarmUp = false})
wait_until(function() return now().IsRecording end, 120)
run_for(20)
picture("ride.png")
check(now().PowerWatts == 210 and now().CadenceRpm == 85, "the bike is heard")
check(device{}.kind == "Grade", "and feels the road")
