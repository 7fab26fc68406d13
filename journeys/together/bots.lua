-- Bots come along when a group runs against the clock: they're as fast as runners, each one's time counts from the line,
-- and once somebody has called them back nobody starts again, not even those who have just finished.
enter_lobby()
device{cadence = 85}
pair_treadmill()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
local ride <const> = plan_group_ride{title = "Quay against the clock", route = "Lantern Harbour", ends = 2, meets = 1, starts = 3}
run_for(61)  -- until they meet
local Others <const> = 6
bots{group_ride = ride, count = Others, record = true, again = true}
start_group_ride()
watch(false)

local function finished()
  local count = 0
  for _, bot in ipairs(others()) do count = count + (bot.Finish and 1 or 0) end
  return count
end

wait_until(function() return now().MayMove end, 200)
check(#others() == Others, "all are there: " .. #others())
for _, bot in ipairs(others()) do check(bot.Distance < 0 and bot.Duration == 0, "they wait behind the line") end
run_for(60)
for _, bot in ipairs(others()) do
  check(bot.Speed > 4 and bot.Speed < 16, "a runner's speed: " .. bot.Speed)
  check(bot.Duration > 40 and bot.Duration < 60, "time counts from the line: " .. bot.Duration)
end

wait_until(function() return finished() > 0 end, 400)
run_for(4)  -- he has rolled out, and would soon go back to the start
for _, bot in ipairs(others()) do
  if bot.Finish then check(bot.Duration > 200 and bot.Duration < 300, "the first one's time: " .. bot.Duration) end
end
check(call_back_bots() == Others, "all were in the room")
run_for(30)
check(call_back_bots() == 0, "nobody has gone back")
check(#others() == finished() and finished() < Others, "only results are left of them: " .. #others())
wait_until(function() return service()["PUT /sportrecord/"] == finished() end, 10)
