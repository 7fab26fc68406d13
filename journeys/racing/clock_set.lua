-- Somebody sets the computer's clock, by hours and by days: in the lobby, on the road, at the line and in a race. Nothing
-- but the time of day shows it. Riders meet by the service's time.
bots{race = "harbour_sprint", count = 3, record = true}
enter_lobby()
device{power = 230, cadence = 95}
pair_trainer()

local Jumps <const> = {3, -3, 24, -48, 24}  -- hours; after all of them it's right again
local function each_jump(seconds, look)
  for _, hours in ipairs(Jumps) do
    local before = now()
    set_clock(hours)
    run_for(seconds)
    check(not visible("UI_Popup/WindowPopup"), "nobody is asked anything")
    look(before, now(), hours)
  end
end
local function same_ride(before, after, hours)
  local where = (" when the clock is set by %d h"):format(hours)
  check(math.abs(after.RecordSeconds - before.RecordSeconds - 5) < 0.1, "the ride's time goes on" .. where)
  check(after.DistanceMetres > before.DistanceMetres + 10 and after.PowerWatts == 230, "and the rider" .. where)
end

each_jump(5, function() check(visible("UI_Menu"), "the lobby stays") end)
ride_at_once("route_lagoon")
run_for(10)
each_jump(5, same_ride)
set_clock(-3)
run_for(10)
end_ride()
local saved = saved_ride()
check(math.abs(saved.activity_duration_sec - 45) < 1.5, "the ride is as long as it was: " .. saved.activity_duration_sec)
set_clock(27)
go_home()

-- Now it's a day fast, and he still comes to the next race.
enter_sprint()
local function left()
  local minutes, seconds = text("SubUI_Info/img_StartIn/text_StartIn_Value"):match("00:(%d+):(%d+)")
  return minutes * 60 + seconds
end
wait_until(function() return visible("SubUI_Info/img_StartIn") end, 20)
run_for(2)
local start = left()
each_jump(2, function(_, after) check(not after.MayMove, "the start stays where it was") end)
check(start - left() == 10, "and so does what's left until then")
skip_until(function() return now().MayMove end, 700)
run_for(5)
each_jump(5, same_ride)
set_clock(24)
watch(false)
wait_for("UI_ArenaFinishPopup", 400)
watch(true)
run_for(2)
picture("result.png")
