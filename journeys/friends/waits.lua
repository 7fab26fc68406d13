-- Mei joins and stays on the ride's page: what its founder changes is seen there, and so is its end.
enter_lobby("mei")
join_group_ride("Round the lagoon")
local Page <const> = "UI_GroupRideDetail"
wait_until(function() return text(Page .. "/TitleMask/Title") == "Twice round the lagoon" end, 120)
picture("changed.png")
wait_until(function() return not visible(Page) end, 120)
check(visible("UI_Signal/Window/Message"), "she hears why")
check(visible("UI_GroupRideHome"), "and sees what else there is")
