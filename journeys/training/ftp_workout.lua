-- A workout that measures the FTP asks whether to train with what it found, be it more or less than before. The service
-- hears of both as soon as it can, even if the app has ended meanwhile.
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
wait_for("UI_LightLoading", 3000)
watch(true)
run_for(0.5)
picture("calculating.png")
wait_for("UI_TitlePopup/WindowPopup", 20)
run_for(1)
picture("question.png")
for _, path in ipairs{"/cyclingability/add", "/member/profile/ftp"} do service{path = path, code = 500} end
click("UI_TitlePopup/WindowPopup/ButtonRoot/Right")
answer(0)
wait_for("UI_RiderResult", 60)
local after = call("MemberInfo", "Profile").member_FTP
check(after >= 165 and after <= 172 and after < before, "95 % of 180 W: " .. after)
if visible("UI_LevelUp") then click("UI_LevelUp/BtnOK") end
go_home()
check(call("MemberInfo", "Profile").member_FTP == after, "he trains with it, though the service still tells the old one")

service{reset = true}
kill()
wait_for("UI_Menu", 60)
run_for(2)
click("UI_SimpleInfo/BtnHead")
wait_for("UI_Profile", 5)
run_for(1)
check(call("MemberInfo", "Profile").member_FTP == after, "the profile knows it")
click("UI_Profile/img_Exp/DATA_HEAD_FTP_CYCLING/group_ftp/value/unit/btn_ftpHistory")
wait_for("UI_FtpRecord", 2)
settle()
check(text("UI_ftpRecord_1/text_ftp") == after .. "w", "and so does the list of results")
