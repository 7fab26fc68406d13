-- Who looks at somebody's result goes on seeing it while others finish.
enter_lobby()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
local ride <const> = plan_group_ride{title = "Along the quay", route = "Lantern Harbour", ends = 2, meets = 1, starts = 3}
run_for(61)  -- until they meet
bots{group_ride = ride, count = 6, record = true}
local function results() return service()["PUT /sportrecord/"] or 0 end
wait_until(function() return results() >= 2 end, 400)

click("UI_GroupRideDetail/Panel/More/Btn_More")
wait_for("UI_PageList/obj_PageList", 5)
run_for(0.5)
click("UI_PageList/obj_PageList/Row#1")
wait_for("UI_GroupRideHistory", 10)
settle()
local function shown() return text("UI_GroupRideHistory/img_PlayerStage/text_StageName") end
local first = shown()
click("UI_GroupRideHistory/Scroll View/Viewport/Content/2/info_simple")
run_for(0.5)
local chosen, before = shown(), results()
check(chosen ~= first, "another rider is on the podium")
wait_until(function() return results() > before end, 100)
run_for(12)
check(shown() == chosen, "and stays there: " .. shown())
