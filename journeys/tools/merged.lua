-- tool: merged route_orchard route_heather
-- Two lands lie side by side, and both of their roads can be ridden.
local function await_land()
  run_for(3)
  wait_until(function() return call("Player", "IsReady") end, 60)
  run_for(3)
end
local function ride_from(point)
  wait_for("RouteRider", 30)
  write("RouteRider/Values/Fields/Point/Field", point)
  key("Return")
  await_land()
end

ride_from("1311")
picture("orchards.png")
click("RouteRider/Merged/btn_Above")
await_land()
for _, tile in ipairs { "Terrain_3_0", "Terrain_16_0" } do check(call(tile, "IsActive"), tile .. " is there") end
picture("both.png")
click("RouteRider/Merged/btn_Above")
await_land()
picture("back_on_the_road.png")
click("RouteRider/Merged/btn_Other")
ride_from("138")
check(call("Terrain_15_5", "IsActive"), "the ground lies where the second road does")
picture("moor.png")
