-- A route's road is damaged on the disk. Whoever wants to ride there can fetch it again.
enter_lobby()
check(fetch_route("route_lagoon").outcome == "done", "the route is here")
expect_error("route_lagoon")
local road <const> = "app/RouteV3/route_lagoon/info_duz_route_lagoon_json.vorlixbundle"
local whole <const> = read(road)
put(road, whole:sub(1, #whole // 2))
kill()
wait_for("UI_Menu", 60)
run_for(2)
open_route()
wait_for("UI_Route_Map/obj_ResourceInfo", 10)
check(fetch_route("route_lagoon").outcome == "done" and read(road) == whole, "the road is whole again")
