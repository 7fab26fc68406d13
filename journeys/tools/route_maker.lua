-- tool: route
-- A route from eight clicks on a map: its road, slopes and land, and a first kilometre on it.
wait_for("RouteMaker", 10)
picture("new.png")
for _, place in ipairs{{-380, 20}, {-250, 190}, {-20, 230}, {210, 180}, {390, 40}, {260, -150}, {30, -90}, {-190, -170}} do
  click("RouteMaker/Map", place[1], place[2])
end
check(call("RouteMaker", "CountMarkers") == 8, "each click is a marker")
write("RouteMaker/Title", "Eight Clicks")
click("RouteMaker/Map/Markers/Marker#3")
write("Side/Road/Marker/StreetName/Field", "Long Bend")
write("Side/Road/Marker/EasyroadType/Field", "gravel")
run_for(2)
picture("markers.png")

click("RouteMaker/Side/Tabs/tab_Slopes")
write("SlopeChecker/slopeThresholdField", "1.5")
click("SlopeChecker/checkSlopeButton2")
run_for(0.2)
check(text("SlopeChecker/Result/List/Viewport/resultText"):match("Detected Points: [1-9]"), "steep places are found")
picture("slopes.png")

click("RouteMaker/Side/Tabs/tab_Land")
click("Side/Land/Kinds/Choice/moor")
run_for(2)
click("Side/Land/Place/btn_Place")
run_for(1)
picture("land.png")

click("RouteMaker/Side/Actions/btn_Ride")
wait_for("UI_OutputInfo", 60)
wait_for("RideHolder", 30)
check(text("RideHolder/Title") == "Eight Clicks", "the app knows the route by its name")
run_for(5)
picture("start.png")
wait_until(function() return call("Ride", "GetFrame").DistanceMetres > 1000 end, 300)
picture("ridden.png")
