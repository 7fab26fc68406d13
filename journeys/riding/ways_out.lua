-- Whoever changes his mind in the warm-up gets back, and who stops in the middle of an event sees his ride all the same.
enter_lobby()
device{power = 300, cadence = 90}
pair_trainer()
open_route()
warm_up()
picture("warm-up.png")
click("WarmupUI/BtnBack")
wait_for("UI_Menu", 30)
run_for(2)
check(not visible("UI_Popup/WindowPopup"), "there's nothing to say about it")

start_ride("Event", "route_lagoon", {HasWarmUp = false, RideID = "week"})
wait_until(function() return now().IsRecording end, 120)
skip_until(function() return now().DistanceMetres > 300 end, 200)
end_ride()
picture("result.png")
go_home()
