-- The app ends in the middle of a group's road race. It goes on with the same panels: the leaderboard, not the laps.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
fetch_route("route_harbour")
plan_group_ride{title = "Quay race", route = "Lantern Harbour", is_race = true, ends = 2, meets = 1, starts = 3}
run_for(61)
start_group_ride()
skip_until(function() return now().MayMove end, 200)
run_for(20)
click("UI_CompetitionRiderList/obj_Top10/Row 1/btn_row")
run_for(0.5)
check(visible("UI_ShowPlayerData") and not visible("UI_ShowPlayerData/btn_Remove"), "nobody removes himself")
local function panels()
  local shown = {}
  for _, panel in ipairs{"UI_CompetitionRiderList", "UI_GRTTRiderList", "UI_SegmentRecord"} do
    if visible(panel) then shown[#shown + 1] = panel end
  end
  return table.concat(shown, ", ")
end
local before <const> = panels()
kill()
answer(1)
wait_until(function() return now().IsRecording end, 60)
run_for(5)
picture("again.png")
check(before ~= "" and panels() == before, "it had " .. before .. " and has " .. panels())
