-- A ride on a filmed road: chosen on the route's page, streamed from the service, and wherever the rider is, the film is
-- there too.
local Popup <const> = "UI_Popup/WindowPopup"

enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
click("UI_Menu/btn_FreeRide")
wait_for("Page00/RoutesItem", 10)
run_for(1)

-- The one card that offers a film.
local card <const> = find_card(function(card) return visible(card .. "/DisplayMode/Video") end)
check(card, "a route is filmed")
click(card)
wait_for("UI_Slider_RouteInfo/obj_btnMode/Challenge", 10)
settle()
click("UI_Slider_RouteInfo/obj_btnMode/obj_btnDisplayMode /VIDEOGroup")
run_for(3)
picture("route.png")
warm_up()
set_off()
run_for(20)
picture("ride.png")

-- Mei passes. Nothing on a film hides riders, so only those who are near are drawn.
friend("passes")
device{power = 120, cadence = 80}
watch(false)
local nearest, farthest, ahead = 1000, 0, -1000
wait_until(function()
  for _, rider in ipairs(riders()) do
    if rider.MemberID ~= 1 then
      ahead = rider.Distance - now().DistanceMetres
      if pcall(call, "Rider " .. rider.MemberID, "GetMoveDistance") then
        nearest, farthest = math.min(nearest, math.abs(ahead)), math.max(farthest, math.abs(ahead))
      end
    end
  end
  return ahead > 60
end, 300)
watch(true)
check(nearest < 5 and farthest < 30, "she's seen where she is near, from " .. nearest .. " to " .. farthest .. " m")
await_friend("passes", 300)

-- Ten minutes of standing, rolling and sprinting. Nobody pedals downhill at more than 50 km/h.
local function most_off(seconds, power)
  local most, top = 0, 0
  for _ = 1, seconds do
    local pedals = power > 0 and now().SpeedKmh < 50
    device{power = pedals and power or 0, cadence = pedals and 90 or 0}
    run_for(1)
    most = math.max(most, math.abs(call("Ride", "GetFilmLead")))
    top = math.max(top, now().SpeedKmh)
  end
  return most, top
end
watch(false)
local fastest = 0
for _, power in ipairs { 0, 120, 260, 600, 60, 400, 800, 0, 180, 500 } do
  local off, top = most_off(60, power)
  fastest = math.max(fastest, top)
  print(string.format("%4d W  up to %4.1f km/h  %.2f s off", power, top, off))
  check(off < 0.8, "the film is where the rider is")
end
check(fastest > 50, "that was fast: " .. fastest)
watch(true)
run_for(5)
picture("later.png")

-- The network is gone: the last picture stays, and the film catches up by itself.
device{power = 200, cadence = 90}
service{path = "/films", absent = true}
run_for(60)
picture("without network.png")
check(now().SpeedKmh > 20 and math.abs(call("Ride", "GetFilmLead")) > 5, "the ride goes on, and the film waits")
service{reset = true}
run_for(25)
check(most_off(10, 200) < 0.5, "the film is back")

-- A pause holds it.
click("UI_FunBtn/BtnExit")
wait_for(Popup, 5)
local before = call("VideoManager", "GetVideoFrameToTime")
run_for(10)
check(call("VideoManager", "GetVideoFrameToTime") == before, "it stands still in a pause")
answer(0)
run_for(3)
end_ride()
