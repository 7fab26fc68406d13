-- A workout that measures the FTP asks whether to train with what it found, be it more or less than before.
enter_lobby()
device{power = 180, cadence = 90}
pair_trainer()
local before = call("MemberInfo", "Profile").member_FTP
call("WorkoutRide", "BeginBuiltIn", "twenty_minutes")
begin_workout()
watch(false)
wait_until(function() return now().RecordSeconds > 1000 end, 1100)
watch(true)
run_for(1)
picture("test.png")
watch(false)
wait_for("UI_TitlePopup/WindowPopup", 3000)
watch(true)
run_for(1)
picture("question.png")
click("UI_TitlePopup/WindowPopup/ButtonRoot/Right")
answer(0)
wait_for("UI_RiderResult", 60)
local after = call("MemberInfo", "Profile").member_FTP
check(after >= 165 and after <= 172 and after < before, "95 % of 180 W: " .. after)
