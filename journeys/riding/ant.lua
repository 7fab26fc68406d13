-- A trainer and a strap that speak ANT+: chosen by taps, there when the stick has been out in mid-ride, and after a restart.
local CYCLING, HEALTH = "UI_DeviceConnection/Type_Cycling/", "UI_DeviceConnection/Type_Health/"
enter_lobby()
device{ant_stick = true, power = 200, cadence = 90, heart_rate = 72}
run_for(2)
click("UI_FunBtn/BtnPair")
wait_for("UI_DeviceConnection", 5)
choose(CYCLING .. "Device_SmartTrainer/Btn_Scan", "FE-C 12345")
wait_for_reading(CYCLING .. "Device_Power", 200)
picture("paired.png")
click("SportType/BtnHealth")
choose(HEALTH .. "Device_HeartRate/Btn_Scan", "HR-Strap 25170")
wait_for_reading(HEALTH .. "Device_HeartRate", 72)
click("UI_DevicePage/Btn_Back")

start_ride("FreeRide", "route_lagoon", {HasWarmUp = false})
wait_until(function() return now().IsRecording end, 120)
run_for(5)
check(now().PowerWatts == 200 and now().HeartRateBpm == 72, "both are heard")
click("UI_FunBtn/BtnExit")
device{heart_rate = 60}
run_for(3)
check(now().HeartRateBpm == 60, "the heart calms down in a pause")
answer(0)
device{heart_rate = 72}
device{ant_stick = false}
run_for(5)
device{ant_stick = true}
wait_until(function()
  for _, value in ipairs{"Layout/UI_Cadence", "Layout/UI_HeartRate"} do
    check(text("UI_OutputInfo/" .. value .. "/Value") ~= "0", value .. ": what isn't heard isn't 0")
  end
  return now().PowerWatts == 200 and now().HeartRateBpm == 72
end, 20)
picture("ride.png")

restart()
device{ant_stick = true, power = 200, cadence = 90, heart_rate = 72}
wait_for("UI_Popup/WindowPopup", 60)
answer(0)  -- the ride isn't taken up again: really
answer(1)
wait_for("UI_Menu", 60)
run_for(10)
click("UI_FunBtn/BtnPair")
wait_for("UI_DeviceConnection", 5)
wait_for_reading(CYCLING .. "Device_Power", 200)
