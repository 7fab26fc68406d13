-- tool: route
-- A course from a map maker with heights becomes a route, and its first kilometre is ridden.
local function course()
  local latitude, longitude = 46.52, 11.78
  local points, east, north, height, way = {}, 0, 0, 1210, 0.6
  for i = 0, 259 do
    points[#points + 1] = string.format("[%.6f,%.6f,%.1f]", longitude + east / (111320 * math.cos(math.rad(latitude))),
      latitude + north / 111195, height)
    local step = 18 + 10 * math.sin(i * 1.7) ^ 2
    way = way + 0.16 * math.sin(i / 9) + 0.09 * math.sin(i / 4.1 + 1)
    east, north = east + step * math.sin(way), north + step * math.cos(way)
    height = height + step * (0.055 + 0.035 * math.sin(i / 17) - 0.09 * math.max(0, math.sin(i / 40 - 1.2)))
  end
  return '{"type":"FeatureCollection","features":[{"type":"Feature","properties":{},"geometry":{"type":"LineString",' ..
    '"coordinates":[' .. table.concat(points, ",") .. "]}}]}"
end

wait_for("RouteMaker", 10)
put("work/content/routes/high_meadows.geojson", course())
click("Side/Actions/btn_Open")
wait_for("Chooser", 2)
picture("files.png")
click("Chooser/Panel/List/Viewport/Content/File#2")  -- the first is a new route
run_for(2)
picture("course.png")
local length = call("RouteMaker", "GetLength")
check(math.abs(length / 5961.0 - 1) < 0.001, "it's as long as on the earth: " .. length)

click("Side/Actions/btn_Ride")
wait_for("RideHolder", 60)
run_for(5)
picture("start.png")
watch(false)
wait_until(function() return call("Ride", "GetFrame").DistanceMetres > 1000 end, 600)
watch(true)
local now = call("Ride", "GetFrame")
check(now.GradePercent > 4 and now.SpeedKmh < 20, now.GradePercent .. " % are felt: " .. now.SpeedKmh .. " km/h")
picture("ridden.png")
