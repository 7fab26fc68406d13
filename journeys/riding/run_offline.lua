-- The network is gone before the rider has chosen a route. What's on the computer can be run all the same.
enter_lobby()
check(fetch_route("route_lagoon").outcome == "done", "the route is here")
pair_trainer()
restart()
wait_for("UI_Menu", 60)
service{path = "/", absent = true}
expect_error("")
pair_treadmill()
check((service()["GET /equipment/Sim Trainer/1.0.0"] or 0) <= 2, "nobody is asked again and again")
open_route()
warm_up("Running")
set_off()
skip_until(function() return now().DistanceMetres > 250 end, 200)
end_ride()
check(text("UI_RiderResult/DATA_HEAD_CALORIES/Value") == "18", "what it burned")
send_fit()
wait_until(function() return text("UI_Signal/Window/Message"):find("couldn't be sent") end, 10)
check(#files("app/Fit") == 1, "the FIT file is here all the same")

-- When it's back, the run goes out by itself.
go_home()
run_for(60)
check(#files("app/Activity") == 1, "it's still here")
service{reset = true}
wait_until(function() return #files("app/Activity") == 0 end, 20)
