-- Two train together, and afterwards they see who has trained how hard: from the group's page, and later from the profile.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
local folder <const> = "app/System/Lesson/" .. call("MemberInfo", "ID") .. "/"
put(folder .. "noupload_four.xml",
    "<workout_file><author>Robin</author><name>Short and sharp</name><description/><sportType>BIKE</sportType><workout>" ..
    '<Warmup Duration="60" PowerLow="0.4" PowerHigh="0.7"/><IntervalsT Repeat="2" OnDuration="30" OffDuration="30" OnPower="1.2" OffPower="0.5"/>' ..
    '<Cooldown Duration="60" PowerLow="0.6" PowerHigh="0.4"/></workout></workout_file>')
call("VorlixSystem", "SyncLesson", nil, nil)
run_for(1)
plan_group_ride{title = "Four minutes", kind = "Workout", workout = "Short and sharp", meets = 1, starts = 4}
friend("trains_along")
run_for(61)
click("UI_GroupRideDetail/Panel/Btn_Start")
wait_until(function() return now().IsRecording end, 300)
watch(false)
wait_for("UI_Popup/WindowPopup", 400)
await_friend("trains_along", 120)
watch(true)
answer(0)
wait_for("UI_RiderResult", 60)
settle()
click("UI_RiderResult/BtnClose")
leave_group_rides()

local function check_ranking()
  wait_for("UI_GroupRideHistory", 10)
  settle()
  local lines = group_results()
  check(lines:match("^1 Mei Lin 2%.5%d\n2 Robin Rider 2%.%d%d$"), "who has trained how hard: " .. lines)
end
join_group_ride("Four minutes")
click("UI_GroupRideDetail/Panel/More/Btn_More")
wait_for("UI_PageList/obj_PageList", 5)
run_for(0.5)
click("UI_PageList/obj_PageList/Row#1")
check_ranking()
picture_everywhere("ranking")
click("UI_GroupRideHistory/BTN_LABEL_BACK")
run_for(0.5)
click("UI_GroupRideDetail/Btn_Back")
run_for(0.5)
click("UI_GroupRideHome/Btn_Back")

run_for(1)
click("UI_SimpleInfo/BtnHead")
wait_for("UI_PersonalProfile/UI_ProfilePage/UI_Profile", 5)
run_for(1)
click("UI_PersonalProfile/UI_ProfilePage/btn_Groupride")
run_for(1)
click("UI_GroupRide/GroupRideList/Scroll View/ViewPort/Content/Info")
check_ranking()
