-- A library that prepares a ride itself and changes to its scene. Anybody may ask which ride that is.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
local FreeRide <const>, FreeMap <const>, Lobby <const> = 1, 2, 1
local function system(question, ...) return call("VorlixSystem", question, ...) end
local function kind() return call("GameData", "NowActivityType") end
check(not system("CurrentRideSetting") and kind() == 0, "nobody rides yet")

ride_at_once("route_lagoon")
local ride = system("CurrentRideSetting")
check(ride.Route == "route_lagoon" and kind() == FreeRide, "it's the ride on the road")
run_for(40)
end_ride()
go_home()
check(not system("CurrentRideSetting") and kind() == 0, "over")

ride.Title = "Prepared elsewhere"
system("SetRideSetting", ride)
check(system("CurrentRideSetting").Title == ride.Title and kind() == FreeRide, "it's prepared")
check(system("ChangeScene", FreeMap, false, nil), "off it goes")
check(system("GetCurrentState") == FreeMap, "the free map stands for free rides")
wait_until(function() return now().IsRecording end, 60)
check(system("CurrentRideSetting").Title == ride.Title, "it's the one that was prepared")
run_for(40)
end_ride()
go_home()
check(system("GetCurrentState") == Lobby, "home again")
