-- Jonas has to go after half a kilometre.
ride_along("jonas", {power = 160, cadence = 85})
wait_until(function() return now().DistanceMetres > 500 end, 300)
watch(true)
click("UI_FunBtn/BtnExit")
answer(1)
wait_for("UI_GroupRideHistory", 120)
