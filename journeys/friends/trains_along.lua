-- Mei trains with the group until it's over.
enter_lobby("mei")
device{power = 190, cadence = 92}
pair_trainer()
join_group_ride("Four minutes")
run_for(61)
click("UI_GroupRideDetail/Panel/Btn_Start")
wait_until(function() return now().IsRecording end, 300)
watch(false)
wait_for("UI_Popup/WindowPopup", 400)
answer(0)
wait_for("UI_RiderResult", 60)
