-- tool: route
-- Land from a height map: a valley between two ridges, with the road along it.
local function valley()
  local rows = {}
  for row = 0, 128 do
    local heights = {}
    for column = 0, 128 do
      local aside = (column - 64 - 10 * math.sin(row / 20)) / 64
      heights[#heights + 1] = string.pack("<I2", math.floor(65535 * math.min(1, 0.05 + aside * aside * 2.2)))
    end
    rows[#rows + 1] = table.concat(heights)
  end
  return table.concat(rows)
end

wait_for("RouteMaker", 10)
put("work/content/routes/valley.raw", valley())
write("RouteMaker/Title", "Two Ridges")
click("Side/Tabs/tab_Land")
click("Side/Land/Kinds/IsLoop")
click("Side/Land/Kinds/UseHeights")
wait_for("Chooser", 2)
write("Chooser/Panel/Measures/Width/Field", "6000")
picture("chooser.png")
click("Chooser/Panel/List/Viewport/Content/File")
for _, place in ipairs{{-20, -230}, {50, -100}, {70, 20}, {20, 140}, {-40, 230}} do click("RouteMaker/Map", place[1], place[2]) end
run_for(2)
check(value("Side/Land/Kinds/UseHeights", "on"), "heights come from the file")
picture("land.png")
click("Side/Actions/btn_Ride")
wait_for("RideHolder", 60)
run_for(20)
picture("ride.png")
