-- A rider leaves a race in its middle, and another time the app ends. The race has gone on meanwhile, and so does he:
-- from where he was, among the others, with the time that everybody has.
local Others <const> = 8
bots{race = "harbour_sprint", count = Others, record = true}
enter_lobby()
device{power = 230, cadence = 90}
pair_trainer()
ride_sprint()
key("Escape")
check(text("UI_Popup/WindowPopup/Message"):find("back soon"), "others don't wait for an hour")
key("Escape")
run_for(0.5)

-- Its page leads back.
local Start <const> = "UI_Slider_CompetitionInfo/obj_btnMode/BTN_LABEL_GORIDE"
local before = now()
leave_sprint()
picture("left.png")
check(text(Start .. "/Text") == "Go on", "he may go back: " .. text(Start .. "/Text"))

-- It still does when he has looked at another ride, and thought better of it.
key("Escape")
run_for(0.5)
key("Escape")
wait_for("UI_Menu", 10)
run_for(1)
open_route()
warm_up()
click("WarmupUI/BtnBack")
wait_for("UI_Menu", 30)
run_for(1)
click("UI_Menu/btn_Competition")
wait_for("UI_ArenaRoom#2", 10)
run_for(1)
click("UI_ArenaRoom#2")
wait_for(Start, 5)
settle()
check(text(Start .. "/Text") == "Go on", "the race is still his")
click(Start)
answer(1)
wait_until(function() return now().IsRecording end, 60)
check(math.abs(now().DistanceMetres - before.DistanceMetres) < 40, "he's where he was: " .. now().DistanceMetres)
device{power = 60}
set_clock(-5)  -- it's right again when the computer comes back
run_for(10)
before = now()
kill()

local function go_on()
  answer(1)
  wait_until(function() return now().IsRecording end, 60)
  check(math.abs(now().DistanceMetres - before.DistanceMetres) < 40, "he's where he was: " .. now().DistanceMetres)
  wait_until(function() return #others() == Others end, 10)
  run_for(1)
end
go_on()
picture("back.png")

-- He's the last, and the others have gone home when it happens again.
device{power = 60, cadence = 60}
watch(false)
local function have_finished()
  for _, bot in ipairs(others()) do if not bot.Finish then return false end end
  return true
end
wait_until(have_finished, 400)
run_for(10)
before = now()
kill()
go_on()
picture("last.png")
check(text(("UI_CompetitionRiderList/obj_Top10/Row %d/text_Name"):format(Others + 1)) == "Robin Rider", "he doesn't lead")
device{power = 230, cadence = 90}
skip_until(function() return now().RemainingMetres < 60 end, 300)
wait_for("UI_ArenaFinishPopup", 60)
run_for(1)
picture("result.png")
local Result <const> = "UI_ArenaFinishPopup/WindowPopup/obj_content/obj_ResultInfo/"
check(text(Result .. "info_BestRanking/Value") == tostring(Others + 1), "he's the last")
local minutes, seconds = text(Result .. "info_Result/Value"):match("00:(%d+):(%d+)")
check(minutes * 60 + seconds > before.RecordSeconds, "the time counts from the common start: " .. minutes .. ":" .. seconds)
check(saved_ride().activity_distance_km > 1.9, "one ride, from the start to the finish")
