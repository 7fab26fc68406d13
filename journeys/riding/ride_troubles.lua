-- What may go wrong with a ride: its road is broken, or the rider is signed out from elsewhere. There's always a way back.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
local function wait_for_road()
  wait_until(function() return visible("UI_TopInfo") and now().IsRecording end, 60)
end
local function when_free(button)  -- a popup may come while something still loads
  wait_for("UI_Popup/WindowPopup", 20)
  wait_until(function() return not visible("UI_LightLoading") end, 20)
  answer(button)
end

-- A road that can't be read leads back to the lobby, with a word about it.
local road <const> = "app/RouteV3/route_lagoon/info_duz_route_lagoon_json.vorlixbundle"
local whole = read(road)
put(road, "not what it should be")
expect_error("the road of route_lagoon")
expect_error("info_duz_route_lagoon_json")
start_ride("FreeRide", "route_lagoon", {HasWarmUp = false})
wait_for("UI_Popup/WindowPopup", 60)
check(text("UI_Popup/WindowPopup/Message"):find("couldn't start"), "the rider is told")
picture("can't begin.png")
answer(0)
wait_for("UI_Menu", 10)
put(road, whole)

-- Who puts the window away leaves the ride, and finds it as it was.
ride_at_once("route_lagoon")
run_for(30)
minimize(true)
run_for(1)
local left = now()
run_for(600)
check(now().DistanceMetres == left.DistanceMetres and now().RecordSeconds == left.RecordSeconds, "it waits")
minimize(false)
picture("back again.png")
answer(0)
run_for(10)
check(now().DistanceMetres > left.DistanceMetres + 20, "and goes on")
check(math.abs(now().RecordSeconds - left.RecordSeconds - 10) < 1, "without the time in between")

-- Signed out in the middle: after the next sign-in the ride goes on.
service{path = "/ping/check", code = 401, times = 1}
wait_for("UI_Popup/WindowPopup", 15)
local before = now()
when_free(0)
wait_for("Page_SignIn/Input_Acc", 20)
write("Page_SignIn/Input_Acc", "rider")
write("Page_SignIn/Input_Pw", "ride1234")
click("Page_SignIn/Btn_SignIn")
wait_for("Page_SelectServer/Btn_Ready", 20)
click("Page_SelectServer/Btn_Ready")
when_free(1)
wait_for_road()
run_for(1)
check(math.abs(now().PathIndex - before.PathIndex) <= 3, "it goes on where it was")
