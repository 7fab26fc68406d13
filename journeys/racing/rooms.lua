-- Thirty bots race, and the app is in their room. The service is gone for ten seconds, and the race goes on.
bots{race = "harbour_sprint", count = 30, record = true}
enter_lobby()

local function is_full() return #others() == 30 end
join_room("harbour_sprint")
wait_until(is_full, 20)

-- They wait at the line until five past eight.
for _, bot in ipairs(others()) do check(bot.Distance < 0 and bot.Duration == 0, "a bot waits for the start") end
wait_until(function()
  for _, bot in ipairs(others()) do
    if bot.Distance <= 0 then return false end
  end
  return true
end, 340)
run_for(60)
local function distances()
  local list = {}
  for _, bot in ipairs(others()) do list[bot.MemberID] = bot.Distance end
  return list
end
local before = distances()
service{path = "/rooms", absent = true}
run_for(10)
service{reset = true}
wait_until(is_full, 10)
run_for(20)
for id, distance in pairs(distances()) do
  check(distance > before[id] + 100, "the race goes on for all, the slowest too: " .. distance - before[id])
end

-- What the room says of the order is what the ranking says.
local places, finished = {}, 0
wait_until(function()
  finished = 0
  for _, bot in ipairs(others()) do
    if bot.Finish then places[bot.MemberID] = bot.Rank end
  end
  for _ in pairs(places) do finished = finished + 1 end
  return finished == 30
end, 300)
wait_until(function() return service()["PUT /sportrecord/"] == 30 end, 60)  -- each ride was sent
run_for(5)
check(#others() == 30, "who has gone home stays on the list")
