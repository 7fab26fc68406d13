-- Films a part of a route. tools/film/film starts one of these for each part, all at once.
local wish <const> = { route = "ROUTE", part = PART, parts = PARTS }

wait_for("Page_SignIn", 120)
check(fetch_route(wish.route).outcome == "done", "the route is here")
while film(wish) do end
