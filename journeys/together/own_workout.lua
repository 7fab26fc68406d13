-- A workout that a member made is ridden by a group, also after it was deleted; and who rides one alone sees who else is
-- on the road.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
local folder <const> = "app/System/Lesson/" .. call("MemberInfo", "ID") .. "/"
put(folder .. "noupload_hills.xml",
    "<workout_file><author>Robin</author><name>Robin's little hills</name><description/><sportType>BIKE</sportType><workout>" ..
    '<Warmup Duration="300" PowerLow="0.4" PowerHigh="0.7"/><IntervalsT Repeat="4" OnDuration="30" OffDuration="60" OnPower="1.4" OffPower="0.5"/>' ..
    '<SteadyState Duration="600" Power="0.85"/><Cooldown Duration="300" PowerLow="0.6" PowerHigh="0.4"/></workout></workout_file>')
call("VorlixSystem", "SyncLesson", nil, nil)
run_for(1)
plan_group_ride{title = "Robin's own", kind = "SmartTrain", workout = "Robin's little hills", meets = 1, starts = 3}
run_for(1)
picture("badges.png")
check(text("UI_GroupRideDetail/Scroll View/Viewport/Content/Intervals/Interval#1/LevelName") == "Warm up", "each interval has its badge")
call("VorlixDomain", "RemoveLesson", 1)
run_for(61)
click("UI_GroupRideDetail/Panel/Btn_Start")
wait_until(function() return visible("SubUI_Info/img_StartIn") end, 120)
run_for(1)
picture("on the road.png")
click("UI_FunBtn/BtnExit")
answer(1)
leave_group_rides()

call("WorkoutRide", "BeginBuiltIn", "quick_twenty")
begin_workout()
friend("trains")
wait_until(function() return #riders() == 2 end, 60)
run_for(3)
picture("alone.png")
check(text("UI_RiderListSlider/Scroll View/Viewport/Content/Row/text_Name") == "Mei Lin", "whoever else trains here is seen")
