-- A member changes all that can be changed: it stands on the card at once, and is there after a restart.
enter_lobby("rider@example.test")

local rows <const> = "UI_PersonalInfo/ScrollInfoList/Viewport/Content/info_"
local function open_profile()
  click("UI_SimpleInfo/BtnHead")
  wait_for("UI_PersonalProfile/UI_ProfilePage/UI_Profile", 5)
  run_for(1)
end
local function edit_profile()
  click("UI_Profile/btn_ProfileEdit")
  wait_for("UI_PersonalInfo", 2)
end
open_profile()
picture("profile.png")
edit_profile()
picture("about.png")

local edits = {
  {"DisplayName", "UI_DisplayNameEdit", {input_DisplayName = "Robin <b>"}, nil},
  {"DisplayName", "UI_DisplayNameEdit", {input_DisplayName = "Robin the Rapid"}, "Robin the Rapid"},
  {"FTP", "UI_FTPEdit", {input_FTP = "0"}, "30w"},
  {"FTP", "UI_FTPEdit", {input_FTP = "251"}, "251w"},
  {"RunFTP", "UI_RunFTPEdit", {input_FTP = "05", input_FTP2 = "10"}, "5:10/km"},
  {"Height", "UI_HeightEdit", {input_Height_Metric = "99"}, nil},
  {"Height", "UI_HeightEdit", {input_Height_Metric = "181"}, "181.0cm"},
  {"Weight", "UI_WeightEdit", {input_Weight_Metric = "70.5"}, "70.5kg"},
  {"Birthday", "UI_Birthday", {["img_inputline_normal/input_Birthday_MM"] = "13"}, nil},
  {"Birthday", "UI_Birthday", {["img_inputline_normal/input_Birthday_MM"] = "07"}, "1990/07/17"},
}
for _, edit in ipairs(edits) do
  local row, dialog, fields, shown = table.unpack(edit, 1, 4)
  check(click(rows .. row), row .. " can be pressed")
  wait_for(dialog, 2)
  for field, typed in pairs(fields) do write(dialog .. "/" .. field, typed) end
  run_for(0.3)
  picture(dialog .. ".png")
  click(dialog .. "/BTN_LABEL_OK")
  run_for(1)
  check(visible(dialog) == not shown, dialog .. " takes what's sound, and nothing else")
  if shown then check(text(rows .. row .. "/value") == shown, row .. " is " .. text(rows .. row .. "/value")) end
  if not shown then click(dialog .. "/BTN_LABEL_CANCEL") end
end

-- What's there already can be confirmed as well.
click(rows .. "Weight")
wait_for("UI_WeightEdit", 2)
click("UI_WeightEdit/BTN_LABEL_OK")
run_for(1)
check(not visible("UI_WeightEdit"), "70.5 kg are fine a second time")

click(rows .. "Flag")
wait_for("UI_FlagEdit", 2)
write("UI_FlagEdit/Scroll View/img_splitLine/input_Filter", "Port")
key("Return")
run_for(0.3)
check(visible("UI_FlagEdit"), "Return looks for the country and confirms nothing")
click("UI_FlagEdit/Scroll View/Viewport/Content/UI_obj_Flag")
run_for(0.3)
picture("UI_FlagEdit.png")
-- A press ends the typing too, and is meant for what's seen then.
write("UI_FlagEdit/Scroll View/img_splitLine/input_Filter", "Japan")
click("UI_FlagEdit/Scroll View/Viewport/Content/UI_obj_Flag")
run_for(0.3)
check(text("UI_obj_Flag/text_flag") == "Japan", "the list has followed")
click("UI_FlagEdit/BTN_LABEL_OK")
run_for(1)
check(text(rows .. "Flag/value") == "Portugal", "the country is " .. text(rows .. "Flag/value"))

-- Three choices, and the one that was made stays.
for _, toggle in ipairs{"Other", "Other"} do
  click(rows .. "Gender")
  wait_for("UI_GenderEdit", 2)
  if text(rows .. "Gender/value") ~= "Other" then click("UI_GenderEdit/ToggleGroup_Gender/Toggle_" .. toggle) end
  run_for(0.3)
  picture("UI_GenderEdit.png")
  click("UI_GenderEdit/BTN_LABEL_OK")
  run_for(1)
  check(text(rows .. "Gender/value") == "Other", "it's " .. text(rows .. "Gender/value"))
end

click(rows .. "Password")
wait_for("UI_PasswordEdit", 2)
write("UI_PasswordEdit/input_currentPassword", "ride1234")
write("UI_PasswordEdit/input_newPassword", "faster1234")
write("UI_PasswordEdit/input_confirmPassword", "faster1234")
run_for(0.2)
picture("UI_PasswordEdit.png")
click("UI_PasswordEdit/BTN_LABEL_OK")
run_for(1)
check(not visible("UI_PasswordEdit"), "the password is changed")

click(rows .. "Email")
click("UI_EmailEdit_Check/BTN_LABEL_CHG")
write("UI_EmailEdit_Change/PROFILE_HEAD_NEWEML/input_newemail", "robin@example.test")
click("UI_EmailEdit_Change/BTN_LABEL_OK")
run_for(1)
check(not visible("UI_EmailEdit_Change"), "so is the address with which he signed in")

restart()
wait_for("UI_Menu", 60)
run_for(1)
check(text("UI_SimpleInfo/img_Mask/Name") == "Robin the Rapid", "the new name lasts")
open_profile()
check(text("UI_Profile/img_Exp/DATA_HEAD_FTP_CYCLING/group_ftp/value") == "251", "so does the power")

-- In feet and pounds.
click("UI_PersonalProfile/UI_ProfilePage/BTN_LABEL_HOME")
wait_for("UI_Menu", 5)
click("UI_FunBtn/BtnSetting")
wait_for("UI_Settings", 5)
run_for(0.5)
click("UI_Settings/Scroll View/Viewport/Content/DisplayUnits/btn")
run_for(0.5)
click("UI_MenuList/Window/Viewport/Content/1")
run_for(0.5)
click("UI_Settings/BTN_LABEL_HOME")
wait_for("UI_Menu", 5)
open_profile()
picture("imperial.png")
local height <const> = "UI_Profile/img_Exp/PROFILE_HEAD_HEIGHT/Imperial/value_ft"
check(text(height) == "5" and text(height .. "/value_in") == "11.26", "five feet and eleven inches")
edit_profile()
click(rows .. "Weight")
wait_for("UI_WeightEdit", 2)
write("UI_WeightEdit/input_Weight_Imperial", "60")
click("UI_WeightEdit/BTN_LABEL_OK")
run_for(0.3)
picture("too light.png")
check(visible("UI_WeightEdit") and seen():find("66.2 and 440.9 lb"), "what may be typed is told in pounds")
write("UI_WeightEdit/input_Weight_Imperial", "160")
run_for(0.3)
picture("pounds.png")
click("UI_WeightEdit/BTN_LABEL_OK")
run_for(1)
check(text(rows .. "Weight/value") == "160.00lb", "pounds stay what they were: " .. text(rows .. "Weight/value"))
check(math.abs(call("MemberInfo", "Profile").member_weight - 72.57) < 0.01, "the service counts in kilograms")
picture("about imperial.png")
click("UI_PersonalInfo/BTN_LABEL_BACK")

local history <const> = "UI_Profile/img_Exp/DATA_HEAD_FTP_CYCLING/group_ftp/value/unit/btn_ftpHistory"
service{path = "/cyclingability/get", body = '{"response_code":200,"response_data":[]}'}
click(history)
wait_for("UI_FtpRecord/btn_noFtpData", 2)
service{reset = true}
click("UI_FtpRecord/BTN_LABEL_BACK")
call("VorlixDomain", "AddCyclingAbility", {ability_type = 0, ability_value = 251, ability_create_time = "2025-06-10 08:00:00"})
run_for(1)
click(history)
run_for(1)
picture("records.png")
check(text("UI_ftpRecord_1/text_ftp") == "251w", "what was measured is listed")
click("UI_FtpRecord/BTN_LABEL_BACK")

-- Who opens that list before the card has its best powers finds both.
call("VorlixDomain", "AddCyclingAbility", {ability_type = 4, ability_value = 1012, ability_create_time = "2025-06-10 08:10:00"})
run_for(1)
service{path = "/cyclingability", delay = 1}
click("UI_PersonalProfile/UI_ProfilePage/btn_Activity")
click("UI_PersonalProfile/UI_ProfilePage/btn_Profile")
click(history)
run_for(1)
check(text("UI_ftpRecord_1/text_ftp") == "251w", "the list is there")
click("UI_FtpRecord/BTN_LABEL_BACK")
local best = text("UI_Profile/img_Exp/PROFILE_HEAD_ABILITY_6S/Metric/value")
check(best == "1012", "the card has its powers: " .. best)
service{reset = true}
for _, tab in ipairs {"Activity", "Achievement", "Groupride"} do
  click("UI_PersonalProfile/UI_ProfilePage/btn_" .. tab)
  run_for(1)
  picture(tab .. ".png")
end

-- A ride is as hard on its own page as in the list.
click("UI_PersonalProfile/UI_ProfilePage/btn_Activity")
run_for(1)
local activities = text("UI_Activity/obj_ActivityInfo/img_activity_BG/PROFILE_TAB_RIDES/value")
check(tonumber(activities) >= 2, "all activities are counted: " .. activities)
-- Who has no connection at the end of the list can try again there.
expect_error("/activities/cycling")
service{path = "/activities/cycling", absent = true}
for _ = 1, 2 do
  scroll("UI_Activity/obj_ActivityInfo/obj_activity_list/Scroll View", -20)
  wait_for("UI_Signal/Window", 10)
  wait_until(function() return not visible("UI_Signal/Window") end, 10)
end
service{reset = true}
local stress = text("UI_ActivityRecord#2/DATA_HEAD_TSS/value")
click("UI_ActivityRecord#2")
wait_for("UI_RiderResult", 10)
settle()
check(math.abs(tonumber(text("UI_RiderResult/Head/TSS/Value")) - stress) <= 1, "the list says " .. stress)
click("UI_RiderResult/BtnClose")
run_for(1)
click("UI_PersonalProfile/UI_ProfilePage/btn_Groupride")
run_for(1)

-- Who was how fast when the group last rode.
click("UI_GroupRide/GroupRideList/Scroll View/ViewPort/Content/Info")
wait_for("UI_GroupRideHistory", 10)
run_for(2)
picture("group results.png")
check(visible("UI_GroupRideHistory/Scroll View/Viewport/Content/1"), "somebody is ranked")
click("UI_GroupRideHistory/BTN_LABEL_BACK")
run_for(0.5)

click("UI_PersonalProfile/UI_ProfilePage/btn_Achievement")
run_for(0.3)
click("BADGE_RIDE_DISTANCE")
wait_for("UI_BadgeDetail", 2)
run_for(1)
picture("badge.png")
click("UI_BadgeDetail/bg/btn_close")
click("UI_PersonalProfile/UI_ProfilePage/BTN_LABEL_HOME")
wait_for("UI_Menu", 5)
check(not visible("UI_PersonalProfile"), "back in the lobby")

-- Another figure.
local function figure() return call("MemberInfo", "Profile").avatar_race end
open_profile()
click("UI_Profile/btnGroup/PROFILE_HEAD_APPEARANCE")
wait_for("Page_SelectAvatar", 5)
run_for(1)
picture("figure.png")
click("Page_SelectAvatar/SelectGroup/item_3_1")
run_for(0.5)
click("Page_SelectAvatar/BtnDone")
wait_for("UI_Menu", 10)
run_for(1)
picture("another figure.png")
check(figure() == 3 and not visible("Page_SelectAvatar"), "the member has changed")
