-- A route that isn't on the computer: found by a swipe, fetched, ridden to its end, and taken home as a FIT file, to
-- Strava and into the route's ranking.
local Slider <const>, Result <const> = "UI_Slider_RouteInfo", "UI_RiderResult"
local Harbour <const> = Slider .. "/obj_Slider/Left/"  -- the carousel's page after two swipes

enter_lobby()
device{power = 420, cadence = 95, heart_rate = 168}
pair_trainer()

-- Behind the one for workouts and the one with an event.
local function open_harbour()
  open_route()
  for _ = 1, 2 do
    drag(Slider, -900, 0)
    run_for(1.5)
  end
end
open_harbour()
picture("to download.png")

-- It can't be ridden yet, and says why.
click(Slider .. "/obj_btnMode/Challenge")
run_for(0.5)
check(visible("UI_Signal"), "it says what's missing")
run_for(3)
local button = Harbour .. "UI_Route_Map/obj_ResourceInfo/btn"
click(button)
pcall(click, button)  -- the second of two quick taps would hit "Cancel", or nothing any more
run_for(0.1)
check(not visible("UI_Popup/WindowPopup"), "nobody wants to stop it")
wait_until(function() return not visible(Harbour .. "UI_Route_Map/obj_ResourceInfo") end, 60)
run_for(0.5)
picture("ready.png")

-- All of it at racing speed, with the clock of the journey.
warm_up()
set_off()
wait_until(function() return now().DistanceMetres > 4300 end, 900)
end_ride()
picture("result.png")
local saved = saved_ride()

-- To an e-mail.
send_fit()
run_for(1)
check(#files("app/Fit") == 1, "a FIT file")
run_for(3)

-- To Strava: the first time a rider signs in there.
click(Result .. "/BtnMore")
run_for(0.5)
click("UI_MenuList/Window/Viewport/Content/0")
run_for(0.5)
write("UI_SravaUpload/Window/input_Desc", "Laps before dinner")
click("UI_SravaUpload/Window/Buttons/btn_Upload")
run_for(0.5)
sign_in_elsewhere("robin")
run_for(1)
check(text("UI_Signal/Window/Message") == "It's on Strava.", "it's there: " .. text("UI_Signal/Window/Message"))
picture("shared.png")
run_for(3)
click(Result .. "/BtnClose")

-- And the rider is in the ranking.
wait_for("UI_Menu", 10)
open_harbour()
picture("ranked.png")
check(text(Harbour .. "UI_Route_Ranking/obj_HasRanking/obj_1/text_Name") == "Robin Rider", "the fastest lap is this one")
