-- Trainers and sensors as a rider meets them: paired by taps, there again after a restart, lost and found.
local CYCLING, HEALTH = "UI_DeviceConnection/Type_Cycling/", "UI_DeviceConnection/Type_Health/"

local function open_devices()
  wait_for("UI_FunBtn/BtnPair", 60)
  click("UI_FunBtn/BtnPair")
  wait_for("UI_DeviceConnection", 5)
end

enter_lobby()

-- Who sets off without a trainer stands still: the reminder says why, above the road, until it's closed.
check(visible("UI_BleToast"), "at home he is")
start_ride("FreeRide", "route_lagoon", {HasWarmUp = false})
wait_until(function() return now().MayMove end, 120)
wait_for("UI_BleToast", 5)
picture("reminder.png")
click("UI_BleToast/btnClose")
check(not visible("UI_BleToast"), "nothing covers the road")

-- A tap each, and the values are there.
device{power = 200, cadence = 90, heart_rate = 72}
open_devices()
picture("nothing-yet.png")
choose(CYCLING .. "Device_SmartTrainer/Btn_Scan", "Sim Trainer")
wait_for_reading(CYCLING .. "Device_Power", 200)
wait_for_reading(CYCLING .. "Device_Cadence", 90)
wait_for(CYCLING .. "Device_SmartTrainer/SmartGradeSetup Group", 5)  -- its scale is known
choose(CYCLING .. "Device_Power/Btn_Switch", "Sim Power")
wait_for_reading(CYCLING .. "Device_Power", 200)
picture("paired.png")
click("SportType/BtnHealth")
choose(HEALTH .. "Device_HeartRate/Btn_Scan", "Sim HR")
wait_for_reading(HEALTH .. "Device_HeartRate", 72)
picture("heart-rate.png")
click("UI_DevicePage/Btn_Back")
wait_until(function() return now().IsRecording end, 10)

-- Who loses everything on the road rolls on. He's told when it isn't back at once, and for as long as it's away.
local function lose_all(seconds)
  for _, name in ipairs{"Sim Trainer", "Sim Power"} do device{lost = name, seconds = seconds} end
end
lose_all(2)
for _ = 1, 10 do
  run_for(1)
  check(not visible("UI_BleToast"), "a short drop-out is no matter")
end
device{heart_rate = 250}
run_for(2)
check(text("UI_OutputInfo/Layout/UI_HeartRate/Value") == "–", "no heart beats like that")
device{heart_rate = 72}
device{lost = "Sim Trainer", seconds = 15}
wait_for("UI_BleToast", 10)
check(text("UI_BleToast/LOBBY_PAIR_DEVICE") == "The trainer isn't connected", "he's told, though the meter drives him")
run_for(2)
device{lost = "Sim Power", seconds = 8}
run_for(7)
check(text("UI_BleToast/LOBBY_PAIR_DEVICE") == "Connect a trainer or bike sensor", "now nothing does")
wait_until(function() return not visible("UI_BleToast") end, 30)
lose_all(20)
wait_for("UI_BleToast", 10)
picture("lost.png")
wait_until(function() return not visible("UI_BleToast") end, 30)
end_ride()
go_home()
check(not visible("UI_BleToast"), "the avatar can move")

-- Who only rides reads nothing of running, even while his devices are away.
click("UI_Menu/btn_FreeRide")
wait_for("Page00/RoutesItem", 10)
run_for(0.5)
check(text("Page00/RoutesItem/img_Info_Mask/ModeHint/FREERIDE/BTN_LABEL_RIDE_OR_RUN") == "Free ride", "on the cards")
click("PageIndoor/BtnHome")
wait_for("UI_Menu", 10)
for _, name in ipairs{"Sim Trainer", "Sim Power"} do device{lost = name, seconds = 4} end
wait_for("UI_BleToast", 10)
check(text("UI_BleToast/LOBBY_PAIR_DEVICE") == "Connect a trainer or bike sensor", "in the reminder")
check(text("UI_Menu/btn_FreeRide/BTN_LABEL_GORIDE") == "Go ride", "on the button")
picture("away.png")

-- The next time nobody has to tap: all three are there within seconds of each other.
restart()
device{power = 200, cadence = 90, heart_rate = 72}
open_devices()
wait_for_reading(CYCLING .. "Device_Power", 200)
wait_for_reading(CYCLING .. "Device_Cadence", 90)
check(text(CYCLING .. "Device_Power/Device_Name") == "Sim Power", "the choice counts, though the trainer has power too")
run_for(10)
check(text(CYCLING .. "Device_Power/Device_Name") == "Sim Power", "and no newcomer takes it away")
click("SportType/BtnHealth")
wait_for_reading(HEALTH .. "Device_HeartRate", 72)
click("SportType/BtnCycling")

-- A drop-out: the trainer stands in, and the meter gets its place back.
device{lost = "Sim Power", seconds = 10}
wait_until(function() return text(CYCLING .. "Device_Power/Device_Name") == "Sim Trainer" end, 5)
wait_for_reading(CYCLING .. "Device_Power", 200)
wait_until(function() return text(CYCLING .. "Device_Power/Device_Name") == "Sim Power" end, 30)
wait_for_reading(CYCLING .. "Device_Power", 200)
picture("back-again.png")

-- In the middle of a ride nobody looks at the page: power never stops.
click("UI_DevicePage/Btn_Back")
call("Devices", "StartSport")
device{lost = "Sim Power", seconds = 10}
local missing = 0
for _ = 1, 40 do
  run_for(0.5)
  if call("Devices", "GetBleData").Watt < 190 then missing = missing + 0.5 end
end
check(missing <= 5, "there was no power for " .. missing .. " s")
call("Devices", "StopSport")
open_devices()
check(text(CYCLING .. "Device_Power/Device_Name") == "Sim Power", "the meter is back")

-- Sent away they stay away.
for _, row in ipairs{CYCLING .. "Device_Power", HEALTH .. "Device_HeartRate"} do
  click(row:find("Cycling") and "SportType/BtnCycling" or "SportType/BtnHealth")
  click(row .. "/Select")
  picture("detail.png")
  click("UI_DeviceDetail/Btn_Disconnect")
end
run_for(5)
check(visible(HEALTH .. "Device_HeartRate/Btn_Scan"), "the strap is gone")

-- Two that are tapped within a second: the second one while the first is still on its way.
click(HEALTH .. "Device_HeartRate/Btn_Scan")
wait_for("UI_DeviceList/Scroll View/Viewport/Content/Sim HR/btn", 5)
click("UI_DeviceList/Scroll View/Viewport/Content/Sim HR/btn")
click("UI_DevicePage/Btn_Back")
click("SportType/BtnCycling")
choose(CYCLING .. "Device_Power/Btn_Switch", "Sim Power")
run_for(10)  -- longer than a connection may take
wait_for_reading(CYCLING .. "Device_Power", 200)
check(text(CYCLING .. "Device_Power/Device_Name") == "Sim Power", "the meter is there")
click("SportType/BtnHealth")
wait_for_reading(HEALTH .. "Device_HeartRate", 72)
