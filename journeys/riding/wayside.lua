-- What lives beside the road: sheep, a village at night, people who cheer, and dust behind those who ride by.
enter_lobby()

tour("route_heather", 0.83, 10)
call("RouteTour", "Look", -40, 2)
run_for(1)
picture("sheep.png")
for name, hour in pairs{dusk = 18.4, night = 21} do
  call("RouteTour", "SetHour", hour)
  run_for(3)
  picture("sheep at " .. name .. ".png")
end
tour("route_orchard", 2.33, 18.5)
picture("village at dusk.png")
call("RouteTour", "SetHour", 21.5)
run_for(3)
picture("village at night.png")

-- A tractor comes along the field, and a village walks off, once the rider is near.
tour("route_orchard", 3.9, 10)
call("RouteTour", "SetSpeed", 25)
call("RouteTour", "Look", -25, 2)
run_for(29)
check(call("Tractor", "IsMoving"), "the tractor is under way")
picture("tractor.png")
tour("route_gannet", 7.55, 10)
call("RouteTour", "SetSpeed", 25)
run_for(16)
picture("village walks off.png")
call("RouteTour", "End")

-- Gravel raises dust. The ring is there for whoever gives more than his threshold for a while.
device{power = 330, cadence = 95}
pair_trainer()
ride_at_once("route_heather")
skip_until(function() return now().DistanceMetres > 650 end, 300)
run_for(14)
check(call("Robin Rider/Model", "IsEarned"), "the ring is earned")
picture("dust and ring.png")
key("4")
run_for(2)
picture("from the side.png")
device{power = 90, cadence = 80}
run_for(20)
check(not call("Robin Rider/Model", "IsEarned"), "and goes out")
