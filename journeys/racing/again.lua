-- A hundred bots race twice in a row with the rider, started once. Each time all wait for the same start, and each time
-- the result is that of the road.
local Others <const> = 100
bots{race = "harbour_sprint", count = Others, record = true, again = true}
enter_lobby()
device{power = 230, cadence = 95}
pair_trainer()

local function race(round)
  enter_sprint()
  watch(false)
  wait_until(function() return #others() == Others end, 60)
  wait_until(function() return not now().MayMove end, 1)
  for _, bot in ipairs(others()) do
    check(bot.Distance < 1 and not bot.Finish, "nobody rides before the start: " .. bot.Distance)
  end
  wait_until(function() return now().MayMove end, 700)
  run_for(5)
  for _, bot in ipairs(others()) do check(bot.Duration < 7, "a new race has a new time: " .. bot.Duration) end
  skip_until(function() return now().RemainingMetres < 60 end, 600)
  wait_for("UI_ArenaFinishPopup", 60)
  local slowest, fastest, count = 0, 1e9, 0
  for _, bot in ipairs(others()) do
    if bot.Finish then slowest, fastest, count = math.max(slowest, bot.Duration), math.min(fastest, bot.Duration), count + 1 end
  end
  watch(true)
  run_for(2)
  picture("result " .. round .. ".png")
  local said <const> = text("UI_ArenaFinishPopup/WindowPopup/obj_content/text_Msg")
  check(not said:find("best"), "each is a race of its own: " .. said)
  check(count > 10, "others are there too: " .. count)
  check(fastest > 120 and slowest < 400, "their times are those of riders: " .. fastest .. " to " .. slowest)
  click("UI_ArenaFinishPopup/WindowPopup/btn_Right")
  wait_for("UI_Rank", 60)
  run_for(0.5)
  picture("ranking " .. round .. ".png")
  click("UI_Rank/BTN_LABEL_BACK")
  run_for(1)
  return fastest
end

local first = race(1)
click("UI_Competition/BTN_LABEL_BACK")
wait_for("UI_Menu", 10)
watch(false)
run_for(120)  -- until the next one's doors are open
watch(true)
local second = race(2)
check(math.abs(first - second) < 40, "both races are as fast: " .. first .. ", " .. second)
