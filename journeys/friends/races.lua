-- Mei races along the harbour, and waits until the other one is there too.
enter_lobby("mei")
device{power = 215, cadence = 92}
pair_trainer()
enter_sprint()
watch(false)
wait_until(function() return now().MayMove end, 700)
wait_for("UI_ArenaFinishPopup", 600)
wait_until(function()
  local both = riders()
  return #both == 2 and both[1].Finish and both[2].Finish
end, 300)
run_for(10)
watch(true)
picture("finish.png")
click("UI_ArenaFinishPopup/WindowPopup/btn_Right")
put("results.txt", race_results())
