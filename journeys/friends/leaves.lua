-- Jonas has to go after half a kilometre.
ride_along("jonas", {power = 160, cadence = 85})
wait_until(function() return now().DistanceMetres > 500 end, 300)
watch(true)
click("UI_FunBtn/BtnExit")
answer(1)
wait_for("UI_GroupRideHistory", 120)

-- At home he sees how far the others have come.
settle()
click("UI_GroupRideHistory/BTN_LABEL_BACK")
run_for(1)
click("UI_GroupRideHome/Btn_Back")
run_for(1)
join_group_ride("Around the harbour")
local row <const> = "UI_GroupRideDetail/RideList/Viewport/Content/Item_Member#2"
wait_for(row .. "/Way", 120)  -- the rooms are just gone for a minute
picture("watched.png")
local way = tonumber(text(row .. "/Way"):match("^[%d.]+"))
run_for(20)
check(tonumber(text(row .. "/Way"):match("^[%d.]+")) > way, "they ride on")
