-- Where the rider has a time he wants to beat it, and the coach says how, and whether it was one.
local Rows <const> = "UI_SegmentRecord/AiScroll/"

enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
check(fetch_route("route_cypress").outcome == "done", "there's a road where he hasn't been")
start_ride("FreeRide", "route_cypress", {HasWarmUp = true})
wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
picture("first time here.png")
check(visible("WarmupUI/AI_COACH_DESC_NOT_COMPLETED_ROUTE"), "a first lap has to come first")
set_off()
run_for(30)
end_ride()
go_home()

local function ride_against_it(watts)
  device{power = 200, cadence = 90}
  start_ride("FreeRide", "route_lagoon", {HasWarmUp = true})
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
  click("WarmupUI/PrGroup/BreakPr")
  run_for(0.5)
  picture("warm-up.png")
  set_off()
  run_for(20)
  picture("coached.png")
  check(text(Rows .. "PrBar/Msg"):find("00:10:%d%d"), "a tenth less than before")
  local wanted = tonumber(text(Rows .. "Viewport/Content/ItemBase/Group/Power"):match("^%d+"))
  check(wanted > 220 and wanted < 400, "he has to push harder than 200 W: " .. wanted)
  device{power = watts, cadence = 80}
  skip_until(function() return now().Laps >= 1 end, 3000)
  run_for(2)
  picture("after " .. watts .. " W.png")
end

ride_against_it(90)
check(not visible(Rows .. "PrComple"), "the record was missed by minutes")
check(not visible("UI_SegmentRecord/AiScroll"), "advice for a record that's lost goes")
end_ride()
go_home()

ride_against_it(300)
check(visible(Rows .. "PrComple"), "that's the record")
run_for(20)
check(not visible("UI_SegmentRecord/AiScroll"), "the coach has said all")
