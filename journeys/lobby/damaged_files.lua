-- Files are damaged on the disk. A page's comes again at once, a route's road when somebody wants to ride there.
enter_lobby()
local page <const> = "app/System/Resource/ui_ui_erg.vorlixbundle"
local good <const> = read(page)
for _, text in ipairs{"ui_ui_erg", "there's no page UI_ERG"} do expect_error(text) end
put(page, good:sub(1, #good // 2))
click("UI_Menu/btn_ERG")
answer(0)
wait_for("UI_Menu", 60)
run_for(2)
check(read(page) == good, "the page is whole again")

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
