-- The FTP test from its page to the new value on the profile: 95 % of what was held for twenty minutes.
enter_lobby()

device{cadence = 90, heart_rate = 150}
pair_trainer()

click("UI_Menu/btn_FTP")
wait_for("FTP/FTP Setting/Setup", 5)
run_for(0.5)
picture("setup.png")
click("FTP/FTP Setting/Setup/Levels/Dedicated")
click("FTP/FTP Setting/Setup/StartButton")
wait_for("FTP/FTP Setting/Running", 120)
call("FTP", "EndSport")  -- there's nothing to end yet
wait_until(function() return now().IsRecording end, 60)
run_for(302)
local told = device{}
check(told.kind == "Power" and math.abs(told.value - 225) <= 1, "250 W times 0.9, not " .. told.value)
picture("warm-up.png")

local steps <const> = "FTP/FTP Setting/Running/g_SportStatus/G_Shorter/"
click(steps .. "7")
run_for(1)
check(device{}.value > 200, "only who tries the test out jumps")
call("FTP", "OpenTestAids")
click(steps .. "7")
run_for(60)
picture("jumped.png")
check(math.abs(device{}.value - 138) <= 1, "0.55 of 250 W, not " .. device{}.value)
call("FTP", "OpenWattSlider", true)
click("FTP/FTP Setting/Running/wattSlider")
run_for(1)
picture("slider.png")
check(now().PowerWatts == 300, "the slider's middle, not " .. now().PowerWatts)
call("FTP", "OpenWattSlider", false)

device{power = 280}
click(steps .. "8")
run_for(5)
told = device{}
check(told.kind == "Grade" and told.value == 3, "on a 3 % grade")
picture("test.png")
watch(false)
run_for(600)
device{lost = "Sim Trainer", seconds = 10}
wait_for("UI_BleToast", 9)
run_for(539)
watch(true)
run_for(1)
picture("last-minute.png")
wait_for("FTP/FTP Setting/Running/g_Finish", 90)
run_for(1)
picture("result.png")
local ftp = call("MemberInfo", "Profile").member_FTP
check(math.abs(ftp - 266) <= 1, "95 % of 280 W, whatever the radio missed, not " .. ftp)
skip_until(function() return visible("UI_Popup/WindowPopup") end, 320)
run_for(1)
picture("end.png")
check(service()["POST /cyclingability/add/"] == 1, "the cool-down is no test")
answer(0)
wait_until(function() return not visible("FTP") end, 30)
wait_for("UI_RiderResult", 60)
run_for(1)
picture("after.png")
