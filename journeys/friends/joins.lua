-- Mei comes along to the end.
ride_along("mei", {power = 205, cadence = 92})
wait_until(function() return now().RemainingMetres < 50 end, 900)
wait_for("UI_ArenaFinishPopup", 120)
run_for(90)  -- until the others are there
watch(true)
click("UI_ArenaFinishPopup/WindowPopup/btn_Right")
put("results.txt", group_results())
