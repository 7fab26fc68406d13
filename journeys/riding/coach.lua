-- A lap is the rider's best time here. Before the next ride he wants to beat it, and the coach says how, and whether it
-- was one.
local Route <const>, Rows <const> = "route_cypress", "UI_SegmentRecord/AiScroll/"

enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
check(fetch_route(Route).outcome == "done", "the route is here")
start_ride("FreeRide", Route, {HasWarmUp = true})
wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
picture("first time here.png")
check(visible("WarmupUI/AI_COACH_DESC_NOT_COMPLETED_ROUTE"), "a first lap has to come first")
set_off()
skip_until(function() return now().Laps >= 1 end, 2000)
end_ride()
go_home()

-- Each stretch of the road has a row with the power that it wants. The one that's ridden also says how long still.
local function row(i) return Rows .. "Viewport/Content/ItemBase" .. (i > 1 and "#" .. i or "") .. "/Group/" end
local function wanted(i) return tonumber(text(row(i) .. "Power"):match("^%d+")) end
-- The app dies on the way, and the rider goes on.
local function die()
  local goal <const>, watts <const> = text(Rows .. "PrBar/Msg"), wanted(1)
  kill()
  answer(1)
  wait_until(function() return now().IsRecording end, 60)
  run_for(2)
  check(text(Rows .. "PrBar/Msg") == goal and wanted(1) == watts, "the coach wants the same as before")
end
local function ride_against_it(name, power)
  device{power = 200, cadence = 90}
  start_ride("FreeRide", Route, {HasWarmUp = true})
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
  click("WarmupUI/PrGroup/BreakPr")
  run_for(0.5)
  picture("warm-up.png")
  set_off()
  run_for(2)
  picture("coached.png")
  check(text(Rows .. "PrBar/Msg"):find("00:20:%d%d"), "a tenth less than before")
  check(wanted(1) > 205 and wanted(1) < 400, "he has to push harder than 200 W: " .. wanted(1))
  if not power then die() end
  local i = 1
  watch(false)
  while now().Laps < 1 do
    if visible(row(i + 1) .. "Dur") then i = i + 1 end
    device{power = power or wanted(i), cadence = 80}
    run_for(1)
  end
  watch(true)
  run_for(2)
  picture(name)
end

ride_against_it("at 90 W.png", 90)
check(not visible(Rows .. "PrComple"), "the record was missed by minutes")
check(not visible("UI_SegmentRecord/AiScroll"), "advice for a record that's lost goes")
end_ride()
go_home()

ride_against_it("as the coach says.png")
check(visible(Rows .. "PrComple"), "who does what the coach says has the record, on cobbles too")
run_for(20)
check(not visible("UI_SegmentRecord/AiScroll"), "the coach has said all")
