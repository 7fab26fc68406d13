-- tool: route
-- A route from clicks on a map, until it's ridden.
wait_for("RouteMaker", 10)
picture("markers.png")
