-- A running race of a group, on a treadmill. The app ends on the way and goes on where it stopped; the time counts from
-- the common start, and the results show what runners want to know.
enter_lobby()
device{cadence = 85}
pair_treadmill()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
plan_group_ride{title = "Along the quay", route = "Lantern Harbour", is_race = true, ends = 2, meets = 1, starts = 3}
picture("planned.png")
check(text("UI_GroupRideDetail/Scroll View/Viewport/Content/Facts/Event/Text") == "Running", "whoever has a treadmill plans a run")
check(text("UI_GroupRideDetail/Panel/Btn_Start"):find("^Meet at %d+:%d+$"), "the button says from when on it works")
local climb = text("UI_GroupRideDetail/Scroll View/Viewport/Content/Facts/Ele/Text"):match("^%d+")
run_for(61)  -- until they meet
check(start_group_ride():find("start together at 08:%d%d"), "nobody warms up for too long")
run_for(2)
picture("line.png")
check(text("SubUI_Info/img_Info/group_eleGain/value") == climb, "it climbs as much as the plan said: " .. climb)
watch(false)
wait_until(function() return now().MayMove end, 200)
run_for(60)
watch(true)
run_for(1)
picture("run.png")
local before = now()
check(before.IsRecording and before.DistanceMetres > 100, "the runner is on his way")
kill()

answer(1)
wait_until(function() return now().IsRecording end, 60)
run_for(2)
picture("resumed.png")
check(text("UI_RouteInfo/gradeInfo/DATA_HEAD_ROUTE/img_Mask/value") == "Lantern Harbour", "it's still that road")
check(math.abs(now().DistanceMetres - before.DistanceMetres) < 40, "he's where he was: " .. now().DistanceMetres)
skip_until(function() return now().RemainingMetres < 30 end, 1200)
wait_for("UI_ArenaFinishPopup", 120)
run_for(1)
picture("finish.png")
click("UI_ArenaFinishPopup/WindowPopup/btn_Right")
local results = group_results()
run_for(1)
picture("results.png")
check(results:find("1 Robin Rider"), "he's first: " .. results)
local Row <const> = "UI_GroupRideHistory/Scroll View/Viewport/Content/1/info_simple/"
check(text(Row .. "text_AvgWKG"):find("%d+:%d%d"), "the pace")
click("UI_GroupRideHistory/BTN_LABEL_BACK")
run_for(1)
check(visible("UI_GroupRideHome"), "and back to the group rides")

-- Among one's runs it has its name.
click("UI_GroupRideHome/Btn_Back")
wait_for("UI_Menu", 10)

-- And among one's groups, with its results, though others may still be on the road.
click("UI_SimpleInfo/BtnHead")
wait_for("UI_PersonalProfile", 5)
click("UI_PersonalProfile/UI_ProfilePage/btn_Groupride")
run_for(1)
picture("group rides.png")
check(text("UI_GroupRide/GroupRideList/Scroll View/ViewPort/Content/Info/text_title") == "Along the quay", "today's run is there")
