-- Two race, and one's app ends in the middle. When he comes back, the other has ridden on, he goes on where he was with
-- the time that everybody has, and both read the same result.
enter_lobby()
device{power = 230, cadence = 90}
pair_trainer()
friend("races")
enter_sprint()
watch(false)
wait_until(function() return now().MayMove end, 700)
run_for(60)
local function look()
  check(#others() == 1, "Mei alone rides with him, not " .. #others())
  local minutes, seconds = text("UI_TopInfo/text_Time"):match("00:(%d+):(%d+)")
  return {place = now().DistanceMetres, mei = others()[1].Distance, time = minutes * 60 + seconds}
end
local before <const> = look()
kill()
run_for(45)  -- while he's asked whether he wants to go on
watch(true)
answer(1)
wait_until(function() return now().IsRecording end, 60)
wait_until(function() return #others() == 1 end, 10)
run_for(2)
picture("back.png")
local after <const> = look()
check(math.abs(after.place - before.place) < 40, "he's where he was: " .. after.place)
check(after.time > before.time + 45, "his time has gone on: " .. after.time)
check(after.mei > before.mei + 300, "so has Mei: " .. after.mei)

device{power = 230, cadence = 90}
skip_until(function() return now().RemainingMetres < 60 end, 600)
wait_for("UI_ArenaFinishPopup", 60)
run_for(1)
picture("finish.png")
watch(false)
await_friend("races", 400)
watch(true)
click("UI_ArenaFinishPopup/WindowPopup/btn_Right")
local results <const> = race_results()
picture("results.png")
check(results == read("races/results.txt"), "both see the same:\n" .. results .. "\n\n" .. read("races/results.txt"))
check(results:find("Mei Lin.*Robin Rider"), "and both are there")
