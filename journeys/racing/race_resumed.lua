-- The app ends in the middle of a race. The race has gone on meanwhile, and so does the rider: from where he was, with
-- the time that everybody has.
enter_lobby()
device{power = 230, cadence = 90}
pair_trainer()
enter_sprint()
watch(false)
wait_until(function() return now().MayMove end, 330)
run_for(60)
local before = now()
kill()

answer(1)
wait_until(function() return now().IsRecording end, 60)
check(math.abs(now().DistanceMetres - before.DistanceMetres) < 40, "he's where he was: " .. now().DistanceMetres)
skip_until(function() return now().RemainingMetres < 60 end, 300)
wait_for("UI_ArenaFinishPopup", 60)
run_for(1)
picture("result.png")
local Result <const> = "UI_ArenaFinishPopup/WindowPopup/obj_content/obj_ResultInfo/info_Result/Value"
local minutes, seconds = text(Result):match("00:(%d+):(%d+)")
check(minutes * 60 + seconds > before.RecordSeconds + 100, "the time counts from the common start: " .. text(Result))
check(saved_ride().activity_distance_km > 1.9, "one ride, from the start to the finish")
